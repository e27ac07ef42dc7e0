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
      const settings = read(path)
      const missing = missingNames(read(DEVELOPMENT), settings)
      if (missing.length) throw new Error(`${path} lacks the settings ${missing.join(', ')}`)
      return `export default ${JSON.stringify(settings)}`
    },
  }
}

const read = (path: string): unknown => JSON.parse(readFileSync(path, 'utf8'))

/**
 * Finds the settings that a file lacks. The development file has all of them. A deployment without a value for a
 * setting has to say null.
 */
export function missingNames(model: unknown, settings: unknown, path = ''): string[] {
  if (settings === undefined) return [path]
  if (!isRecord(model) || !isRecord(settings)) return []
  return Object.keys(model).flatMap((name) =>
    missingNames(model[name], settings[name], path ? `${path}.${name}` : name),
  )
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)
