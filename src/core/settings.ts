import values from 'virtual:settings'
import type development from '../../settings/development.json'

/** The names that end in "int" stand for the internal network. */
const environments = ['dev', 'test', 'testint', 'cert', 'certint', 'prod', 'prodint'] as const

type EnvironmentType = (typeof environments)[number]

/**
 * The settings of a deployment. To add a setting, add a line to each file in the folder "settings". What has no value
 * there, null or "", is "" here.
 */
export const settings: Settings = {
  ...JSON.parse(JSON.stringify(values), (_, value) => value ?? ''),
  environment: environments.includes(values.environment) ? values.environment : 'certint',
}

type Development = typeof development

export interface Settings extends Omit<Development, keyof Narrowed>, Narrowed {}

interface Narrowed {
  environment: EnvironmentType
  /** In a browser, this is put before each back-end address. On a device it is empty. */
  relay: string
  /** The address of the file that holds the signed-in user. Only builds for development have one. */
  developmentUser: string
  gateway: Record<GatewayApplication, GatewaySettings | ''>
  testStores: { alignment: readonly number[]; marketStores: Readonly<Record<string, number>> }
}

export type GatewayApplication = keyof Development['gateway']

export interface GatewaySettings {
  url: string
  tokenUrl: string
  clientId: string
  authorization: string
  scope: string
}
