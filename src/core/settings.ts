import values from 'virtual:settings'
import type development from '../../settings/development.json'
import type { environments } from '../../settings/plugin'

type EnvironmentType = (typeof environments)[number]

/**
 * The settings of a deployment. To add a setting, add a line to each file in the folder "settings". What has no value
 * there is an empty text here, or an object of empty texts.
 */
export const settings: Settings = { ...values, environment: values.environment || 'certint' }

type Development = typeof development

export interface Settings extends Omit<Development, keyof Narrowed>, Narrowed {}

interface Narrowed {
  environment: EnvironmentType
  /** In a browser, this is put before each back-end address. On a device it is empty. */
  relay: string
  /** The address of the file that holds the signed-in user. Only builds for development have one. */
  developmentUser: string
  gateway: Record<GatewayApplication, GatewaySettings>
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
