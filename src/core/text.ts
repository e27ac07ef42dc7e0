import { shallowReactive, ref } from 'vue'
import { loadPart } from './load-part'
import english from './translate/locale/locale-en.json'

type Table = Record<string, string>

/** The text keys of each folder. Every folder of texts adds its keys in its own `keys.ts`. No key is in two folders. */
export interface Keys {
  'core/translate/locale': keyof typeof english
}

/** The key of a text that the app has. */
export type TextKey = Keys[keyof Keys]

/** The texts of a feature: a file for each language, as `import.meta.glob` finds them. */
export type TextFiles = Record<string, () => Promise<unknown>>

/** English is loaded with the app. Other languages arrive later, and until then the screens are in English. */
const ofCore: TextFiles = {
  ...import.meta.glob(['./translate/locale/locale-*.json', '!./translate/locale/locale-en.json']),
  './translate/locale/locale-en.json': async () => ({ default: english }),
}

const language = ref('en')
/** The core and the features whose texts have been loaded. `tables` has their texts in the current language. */
const arrived = new Set([ofCore])
const tables = shallowReactive(new Map<TextFiles, Table>([[ofCore, english]]))
let newest: string

export const currentLanguage = () => language.value

/** Finds a text among those that have been loaded. Returns the key if there is none. */
export function text(key: TextKey, values: Record<string, string | number> = {}): string {
  let found = lookUp(key)
  if (found === undefined) {
    console.error(`there is no text ${key} here`)
    found = key
  }
  for (const marker in values) found = found.replace(marker, () => String(values[marker]))
  return found
}

/** For a value that may be a key or not: returns the text of the key, or else the value itself. */
export const textOrWords = (value: string) => lookUp(value) ?? value

/** Adds a feature's texts. If they can't be loaded, the promise rejects and the next call tries again. */
export async function addTexts(files: TextFiles) {
  if (tables.has(files)) return
  const wanted = language.value
  const table = await fetchTable(files, wanted)
  arrived.add(files)
  // The language may have changed meanwhile.
  if (wanted === language.value) tables.set(files, table)
  else await addTexts(files)
}

/** Changes the language once its texts have been loaded. If that fails, the language stays as it was. */
export async function useLanguage(wanted: string) {
  newest = wanted
  if (wanted === language.value) return
  const loaded = await loadLanguage(wanted)
  if (wanted !== newest) return
  for (const [files, table] of loaded) tables.set(files, table)
  language.value = wanted
  document.documentElement.lang = wanted
}

/** Loads the texts of a language without changing to it. `useLanguage` then no longer has to wait for them. */
export async function loadLanguage(wanted: string) {
  const loaded = new Map<TextFiles, Table>()
  const missing = () => [...arrived].filter((files) => !loaded.has(files))
  // Another feature may have been opened meanwhile, and its texts are needed, too.
  while (missing().length) {
    await loadPart(() =>
      Promise.all(missing().map(async (files) => loaded.set(files, await fetchTable(files, wanted)))),
    )
  }
  return loaded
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
