/*
 * Checks the locale files, and then how `text.ts` loads, switches and finds texts. The first three
 * tests read files through `import.meta.glob`, so they cover new folders without a change here.
 * The others share the state of one module: loaded tables stay from test to test, and only the
 * language is set back to English.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { LangSettings } from './formats/markets'
import { addTexts, currentLanguage, text, textOrWords, useLanguage } from './text'

const files = import.meta.glob<Record<string, string>>('/src/**/locale-*.json', {
  eager: true,
  import: 'default',
})

beforeEach(() => useLanguage('en'))

test('every folder has the same texts in every language, with the same markers', () => {
  // The markers are sorted because a translation may need them in another order. The keys are not,
  // so each file must list them in the order of the English one.
  const markers = (texts: Record<string, string>) =>
    Object.entries(texts).map(([key, words]) => [key, ...(words.match(/\^{3}|#{3}/g) ?? []).sort()])
  const parts = new Set(Object.keys(files).map((path) => path.slice(0, path.lastIndexOf('/'))))
  for (const part of parts) {
    const english = markers(files[`${part}/locale-en.json`]!)
    for (const language of LangSettings.all) {
      const texts = files[`${part}/locale-${language}.json`] ?? {}
      expect(markers(texts), `${part}, ${language}`).toEqual(english)
      expect(Object.values(texts), `${part}, ${language}`).not.toContain('')
    }
  }
})

test('each key is in one folder only', () => {
  const keys = Object.keys(files)
    .filter((path) => path.endsWith('/locale-en.json'))
    .flatMap((path) => Object.keys(files[path]!))
  // Keeps the second and later places of a key: in `save, own, save`, the last one has the index 0
  // but the place 2.
  expect(keys.filter((key, place) => keys.indexOf(key) !== place)).toEqual([])
})

test('no screen uses the texts of another feature, which may not have been loaded', () => {
  const sources = import.meta.glob<string>(['/src/**/*.{ts,vue}', '!/src/**/*.test.ts'], {
    eager: true,
    query: '?raw',
    import: 'default',
  })
  const isHad = (key: string, folder: string) =>
    [`${folder}/translate`, '/src/core'].some((place) =>
      Object.keys(files).some((path) => path.startsWith(place) && key in files[path]!),
    )
  for (const [path, source] of Object.entries(sources)) {
    // For example, `/src/a/ORU_b/c.vue` gives `/src/a/ORU_b`, and `/src/a/c.vue` gives `/src/a`.
    const folder = path
      .split('/')
      .slice(0, /\/ORU_/.test(path) ? 4 : 3)
      .join('/')
    // Finds only keys written as a literal in single quotes. A key in a variable goes unnoticed.
    const keys = [...source.matchAll(/\btext\(\s*'(\w+)'/g)].map(([, key]) => key!)
    expect(
      keys.filter((key) => !isHad(key, folder)),
      path,
    ).toEqual([])
  }
})

test('a marker is replaced by exactly the value', async () => {
  // In a plain replacement string, `$&` would insert the marker again.
  expect(text('errAppNotInstalled', { '^^^': '$& <b>' })).toBe('$& <b> is not installed')
  expect(textOrWords('noSuchText')).toBe('noSuchText')
})

test('the language stays as it was if the new one cannot be loaded', async () => {
  await useLanguage('fr')
  await expect(useLanguage('xx')).rejects.toThrow()
  expect(currentLanguage()).toBe('fr')
  expect(text('save')).toBe('Enregistrer')
})

/** The texts of a feature. Each text names its language. */
const feature = Object.fromEntries(
  ['en', 'fr'].map((name) => [
    `./locale-${name}.json`,
    async () => ({ default: { save: `Keep (${name})`, own: `Own (${name})` } }),
  ]),
)

test('a feature that is loaded while the language changes has its texts in the new language', async () => {
  await Promise.all([addTexts(feature), useLanguage('fr')])
  // `own` is looked up because the core has `save`, too, and its table is searched first.
  expect(textOrWords('own')).toBe('Own (fr)')
})

test('texts that could not be loaded are fetched again at the next try', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error('no network'))
    .mockResolvedValue({ default: { late: '1' } })
  // These texts exist in English only and stay loaded, so a later test in this file could not
  // change to another language.
  const files = { './locale-en.json': load }
  await expect(addTexts(files)).rejects.toThrow()
  await addTexts(files)
  expect(textOrWords('late')).toBe('1')
})
