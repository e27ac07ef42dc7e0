import { shallowReactive, ref } from 'vue'
import english from './translate/locale/locale-en.json'

type Table = Record<string, string>

/** The keys by folder, each in one folder only. Every folder of texts adds its own in the file `keys.ts` beside them. */
export interface Keys {
  'core/translate/locale': keyof typeof english
}

/** The key of a text that the app has. */
export type TextKey = Keys[keyof Keys]

/** The texts of a feature: a file for each language, as `import.meta.glob` finds them. */
export type TextFiles = Record<string, () => Promise<unknown>>

/** English comes with the app: most devices start with it, and the others have words until theirs arrive. */
const ofCore: TextFiles = {
  ...import.meta.glob(['./translate/locale/locale-*.json', '!./translate/locale/locale-en.json']),
  './translate/locale/locale-en.json': async () => ({ default: english }),
}

const language = ref('en')
/** Whose texts have arrived, and what they are in the current language. */
const arrived = new Set([ofCore])
const tables = shallowReactive(new Map<TextFiles, Table>([[ofCore, english]]))
let newest: string

export const currentLanguage = () => language.value

/** Looks a text up among those that have arrived. Without one, the key shows. */
export function text(key: TextKey, values: Record<string, string | number> = {}): string {
  let found = lookUp(key) ?? key
  for (const marker in values) found = found.replace(marker, () => String(values[marker]))
  return found
}

/** For what comes from outside: the text behind a key, and words that are no key as they came. */
export const textOrWords = (value: string) => lookUp(value) ?? value

/** Adds a feature's texts. It fails when they cannot be loaded, and the next call tries again. */
export async function addTexts(files: TextFiles) {
  if (tables.has(files)) return
  const wanted = language.value
  const table = await fetchTable(files, wanted)
  arrived.add(files)
  // The language may have changed meanwhile.
  if (wanted === language.value) tables.set(files, table)
  else await addTexts(files)
}

/** Changes the language once its tables are there; when they cannot be had, nothing changes. */
export async function useLanguage(wanted: string) {
  newest = wanted
  if (wanted === language.value) return
  const loaded = new Map<TextFiles, Table>()
  const missing = () => [...arrived].filter((files) => !loaded.has(files))
  // A feature may arrive meanwhile.
  while (missing().length) {
    await Promise.all(missing().map(async (files) => loaded.set(files, await fetchTable(files, wanted))))
  }
  if (wanted !== newest) return
  for (const [files, table] of loaded) tables.set(files, table)
  language.value = wanted
  document.documentElement.lang = wanted
}

function lookUp(key: string): string | undefined {
  for (const table of tables.values()) if (table[key] !== undefined) return table[key]
}

/** A feature may keep its texts in several folders. */
async function fetchTable(files: TextFiles, wanted: string): Promise<Table> {
  const paths = Object.keys(files).filter((path) => path.endsWith(`/locale-${wanted}.json`))
  if (!paths.length) throw new Error(`no texts in ${wanted}`)
  const loaded = await Promise.all(paths.map((path) => files[path]!() as Promise<{ default: Table }>))
  return Object.assign({}, ...loaded.map((file) => file.default))
}
