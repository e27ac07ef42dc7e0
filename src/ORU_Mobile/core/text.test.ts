/*
 * Checks the locale files against each other, then how texts are looked up while parts and
 * languages load. The language, the tables and the parts in front belong to the text module and
 * outlive a test; a part once added is loaded again with every later change of language.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { LangSettings } from '../settings/language-settings.constant'
import { addParts, currentLanguage, putPartsInFront, text, useLanguage } from './text'

const files = import.meta.glob<Record<string, string>>('/src/**/locale-*.json', {
  eager: true,
  import: 'default',
})

// Returns the promise, so each test waits for the English tables; before the first call not even
// the shell's are loaded.
beforeEach(() => useLanguage('en'))

test('every part has the same texts in every language', () => {
  const parts = new Set(Object.keys(files).map((path) => path.slice(0, path.lastIndexOf('/'))))
  for (const part of parts) {
    const english = Object.keys(files[`${part}/locale-en.json`]!)
    for (const language of LangSettings.all) {
      const texts = files[`${part}/locale-${language}.json`] ?? {}
      // Compares lists, so the order of the keys counts too; a missing file stands as an empty
      // table.
      expect(Object.keys(texts), `${part}, ${language}`).toEqual(english)
      expect(Object.values(texts), `${part}, ${language}`).not.toContain('')
    }
  }
})

test('markers are replaced once, by exactly the value', async () => {
  // As a plain replacement string, '$&' would put the marker '^^^' back in.
  expect(text('errAppNotInstalled', { '^^^': '$& <b>' })).toBe('$& <b> is not installed')
  expect(text('noSuchText')).toBe('noSuchText')
})

test('a language that cannot be had changes nothing', async () => {
  await useLanguage('fr')
  await expect(useLanguage('xx')).rejects.toThrow()
  expect(currentLanguage()).toBe('fr')
  expect(text('save')).toBe('Enregistrer')
})

test('a feature that arrives while the language changes speaks the new one', async () => {
  // Whichever ends first, French wins: loadPart loads again when the language has changed, and
  // useLanguage fetches parts that were added meanwhile.
  await Promise.all([addParts(['ORU_Sales_Floor_Tool/translate/sf-tool']), useLanguage('fr')])
  expect(text('errItemLookup')).toContain('erreur')
})

test('the feature in front comes first, the shell before all others', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  await expect(addParts(['no/such/part'])).rejects.toThrow()
  // A part without a table is passed over, and the lookup falls through to the shell.
  putPartsInFront(['no/such/part'])
  expect(text('save')).toBe('Save')
})
