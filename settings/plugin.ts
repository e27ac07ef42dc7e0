import { readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const DEVELOPMENT = fileURLToPath(new URL('./development.json', import.meta.url))
const MODULE = 'virtual:settings'

/** Builds a settings file into the app. SETTINGS names it. Without SETTINGS, the app runs against the simulator. */
export function deploymentSettings(file = process.env.SETTINGS): Plugin {
  const path = file ? resolve(file) : DEVELOPMENT
  return {
    name: 'settings',
    configResolved({ command, mode, logger }) {
      if (command === 'build' && mode === 'production' && !file)
        logger.warn(
          'This package holds the development settings. SETTINGS=settings/<deployment>.json names others.',
        )
    },
    resolveId: (id) => (id === MODULE ? `\0${MODULE}` : undefined),
    load(id) {
      if (id !== `\0${MODULE}`) return
      this.addWatchFile(path)
      const [model, settings] = [read(DEVELOPMENT), read(path)]
      const faults = faultsOf(model, settings)
      if (faults.length) throw new Error(`${path} can't be used:\n${faults.join('\n')}`)
      return `export default ${JSON.stringify(filled(model, settings))}`
    },
  }
}

function read(path: string): unknown {
  const content = readFileSync(path, 'utf8')
  try {
    return JSON.parse(content)
  } catch (error) {
    throw new Error(`${path} can't be read: ${error}`)
  }
}

/** The names that end in "int" stand for the internal network. Without a name, "certint" is meant. */
export const environments = ['dev', 'test', 'testint', 'cert', 'certint', 'prod', 'prodint'] as const

/** Finds what is wrong with a deployment's settings. The development file has all of them, in the right shape. */
export function faultsOf(model: unknown, settings: unknown): string[] {
  const { environment } = isRecord(settings) ? settings : {}
  const isKnown = !environment || environments.some((known) => known === environment)
  const unknown = isKnown ? [] : [`environment must be one of ${environments.join(', ')}`]
  return [...wrongShapes(model, settings, 'the file'), ...unknown]
}

/** A deployment without a value for a setting has to say null or "", and [] for a list. */
function wrongShapes(model: unknown, value: unknown, name: string): string[] {
  if (value === undefined) return [`${name} is missing`]
  if (Array.isArray(model)) {
    if (!Array.isArray(value)) return [`${name} must be a list`]
    return value.flatMap((row, index) => wrongShapes(model[0], row, `${name}[${index}]`))
  }
  if (value === null || value === '') return []
  if (!isRecord(model)) {
    if (typeof value !== typeof model) return [`${name} must be a ${typeof model}`]
    return isAddress(model) && !isEncrypted(value) && value !== model
      ? [`${name} must begin with https://`]
      : []
  }
  if (!isRecord(value)) return [`${name} must be an object`]
  const ofStores = isTable(model)
  return Object.keys(ofStores ? value : model).flatMap((key) =>
    wrongShapes(ofStores ? 0 : model[key], value[key], name === 'the file' ? key : `${name}.${key}`),
  )
}

/** The app finds every setting in its right shape: what has no value is an empty text, or an object of such. */
export function filled(model: unknown, value: unknown): unknown {
  if (typeof model === 'string') return value ?? ''
  if (Array.isArray(model)) return ((value ?? []) as unknown[]).map((row) => filled(model[0], row))
  if (!isRecord(model)) return value
  const given = isRecord(value) ? value : {}
  if (isTable(model)) return given
  return Object.fromEntries(Object.keys(model).map((key) => [key, filled(model[key], given[key])]))
}

/** The simulator serves some pages itself. The development file has their paths in place of whole addresses. */
const isAddress = (model: unknown) => /^(https:\/|\/simulator)\//.test(String(model))
const isEncrypted = (value: unknown) => String(value).startsWith('https://')

/** An object of numbers is a table with one row for each store. Every deployment has other stores. */
const isTable = (model: Record<string, unknown>) =>
  Object.values(model).every((row) => typeof row === 'number')

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
