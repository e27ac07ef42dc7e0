import { shallowReactive, ref } from 'vue'

/**
 * The texts of the app, in parts: the shell's own and one or more for each feature.
 * A part is a folder that holds one flat file for each language.
 */
export const CORE_PART = 'ORU_Mobile/core/translate/locale'

type Table = Record<string, string>

const files = import.meta.glob<Table>('/src/**/locale-*.json', { import: 'default' })

const language = ref('en')
/** The tables of the current language, by part. */
const tables = shallowReactive(new Map<string, Table>())
const parts = new Set<string>([CORE_PART])
let newest: string
let partsInFront: readonly string[] = []

export const currentLanguage = () => language.value

/** Looks a text up: in the feature in front, then in the shell, then anywhere. Without one, the key shows. */
export function text(key: string, values: Record<string, string | number> = {}): string {
  let found = lookUp(key) ?? key
  for (const marker in values) found = found.replace(marker, () => String(values[marker]))
  return found
}

export const hasText = (key: string) => lookUp(key) !== undefined

/** Adds a feature's texts. It fails when they cannot be loaded, and the next call tries again. */
export async function addParts(added: readonly string[]) {
  await Promise.all(added.map((part) => loadPart(part, language.value)))
}

/** Tells whose texts come first. */
export function putPartsInFront(front: readonly string[]) {
  partsInFront = front
}

/** Changes the language once its tables are there; when they cannot be had, nothing changes. */
export async function useLanguage(wanted: string) {
  newest = wanted
  const loaded = new Map<string, Table>()
  const missing = () => [...parts].filter((part) => !loaded.has(part))
  // A feature may arrive meanwhile.
  while (missing().length) {
    await Promise.all(missing().map(async (part) => loaded.set(part, await fetchTable(part, wanted))))
  }
  if (wanted !== newest) return
  for (const [part, table] of loaded) tables.set(part, table)
  language.value = wanted
  document.documentElement.lang = wanted
}

function lookUp(key: string): string | undefined {
  for (const part of partsInFront) {
    const found = tables.get(part)?.[key]
    if (found !== undefined) return found
  }
  const core = tables.get(CORE_PART)?.[key]
  if (core !== undefined) return core
  for (const table of tables.values()) if (table[key] !== undefined) return table[key]
}

async function loadPart(part: string, wanted: string) {
  if (parts.has(part) && tables.has(part)) return
  const table = await fetchTable(part, wanted)
  parts.add(part)
  // The language may have changed meanwhile.
  if (wanted === language.value) tables.set(part, table)
  else await loadPart(part, language.value)
}

async function fetchTable(part: string, wanted: string): Promise<Table> {
  const load = files[`/src/${part}/locale-${wanted}.json`]
  if (!load) throw new Error(`no texts of ${part} in ${wanted}`)
  return load()
}
