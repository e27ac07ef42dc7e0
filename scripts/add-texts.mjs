#!/usr/bin/env node
/**
 * Adds or changes texts in all seven languages at once:
 *   node scripts/add-texts.mjs core/translate/locale texts.json
 * Keys after the file's name, as in "texts.json recallItem", add only those texts.
 * texts.json holds {"key": {"en": "…", "en-uk": "…", "es": "…", "es-cl": "…", "fr": "…", "ja": "…", "zh": "…"}}.
 * British English may be left out if it is the same as "en", and Chilean Spanish if it is the same as "es".
 * Each key may be in one folder only, because one of two texts with the same key would hide the other.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join, resolve } from 'node:path'

const languages = ['en', 'en-uk', 'es', 'es-cl', 'fr', 'ja', 'zh']
const [part, source, ...chosen] = process.argv.slice(2)
const all = JSON.parse(readFileSync(source, 'utf8'))
const added = chosen.length ? Object.fromEntries(chosen.map((key) => [key, all[key]])) : all

const taken = readdirSync('src', { recursive: true })
  .filter((file) => file.endsWith('locale-en.json') && resolve('src', dirname(file)) !== resolve('src', part))
  .flatMap((file) => {
    const texts = JSON.parse(readFileSync(join('src', file), 'utf8'))
    return Object.keys(added)
      .filter((key) => key in texts)
      .map((key) => `${key} exists in ${dirname(file)}: "${texts[key]}"`)
  })
if (taken.length) {
  console.error(taken.join('\n'))
  console.error('Choose other keys, or move what several features need to core/translate/locale.')
  process.exit(1)
}

for (const key in added) {
  const own = (added[key] ??= {})
  own['en-uk'] ??= own.en
  own['es-cl'] ??= own.es
  const missing = languages.filter((language) => typeof own[language] !== 'string')
  if (missing.length) throw new Error(`${key} lacks ${missing.join(', ')}`)
}

/** French puts a blank before some punctuation marks. A non-breaking blank keeps the mark on the line of its word. */
const keptTogether = (french) => french.replace(/(?<=«) | (?=[»:;?!%$]|h\b)/g, '\u00a0')

for (const key in added) added[key].fr = keptTogether(added[key].fr)

for (const language of languages) {
  const file = `src/${part}/locale-${language}.json`
  const texts = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : {}
  for (const key in added) texts[key] = added[key][language]
  const sorted = Object.fromEntries(
    Object.keys(texts)
      .sort()
      .map((key) => [key, texts[key]]),
  )
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, JSON.stringify(sorted, null, 2) + '\n')
}

// This file tells the compiler which keys exist.
const keys = `src/${part}/keys.ts`
if (part !== 'core/translate/locale' && !existsSync(keys)) {
  writeFileSync(
    keys,
    `import type texts from './locale-en.json'

declare module '@/core/text' {
  interface Keys {
    '${part}': keyof typeof texts
  }
}
`,
  )
}
