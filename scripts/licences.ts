/*
 * Collects the licences of the libraries that end up in the build and emits them as one file,
 * licences.md. The bundle's module paths show which libraries were used, and a fixed list adds
 * those that no import reveals. Each folder then yields a section with name, version and licence
 * text.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

/** Libraries that the page and the polyfills bring along, beside those that the app imports. */
const NOT_IMPORTED = ['core-js', 'systemjs'].map((name) =>
  fileURLToPath(new URL(`../node_modules/${name}`, import.meta.url)),
)

/** Writes the licence of each library in the package into it, as those licences ask for. */
export const licences = (): Plugin => ({
  name: 'licences',
  apply: 'build',
  generateBundle(_, bundle) {
    const modules = Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? file.moduleIds : []))
    const libraries = modules.flatMap(
      (id) => /^\0?(.*\/node_modules\/(?:@[^/]+\/)?[^/]+)/.exec(id)?.[1] ?? [],
    )
    // A library has many modules, so the set keeps its folder once. Sorting makes the file
    // independent of the bundle's order.
    const all = [...new Set([...libraries, ...NOT_IMPORTED])].map(licenceOf).sort()
    this.emitFile({ type: 'asset', fileName: 'licences.md', source: all.join('\n') })
  },
})

/**
 * Takes the text from the library's folder, else from the table below. With neither, the error
 * stops the build rather than leaving a library out.
 */
function licenceOf(folder: string) {
  const { name, version } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'))
  const file = readdirSync(folder).find((file) => /^(licen[cs]e|copying)/i.test(file))
  const words = file ? readFileSync(`${folder}/${file}`, 'utf8') : WITHOUT_FILE[name]
  if (!words) throw new Error(`${name} comes without its licence: add the text to scripts/licences.ts`)
  return `## ${name} ${version}\n\n${words.trim()}\n`
}

/** The licences of libraries that are published without the file. */
const WITHOUT_FILE: Record<string, string | undefined> = {
  saxes: `The ISC License

Copyright (c) Isaac Z. Schlueter, Louis-Dominique Dubeau and Contributors

Permission to use, copy, modify, and/or distribute this software for any
purpose with or without fee is hereby granted, provided that the above
copyright notice and this permission notice appear in all copies.

THE SOFTWARE IS PROVIDED "AS IS" AND THE AUTHOR DISCLAIMS ALL WARRANTIES
WITH REGARD TO THIS SOFTWARE INCLUDING ALL IMPLIED WARRANTIES OF
MERCHANTABILITY AND FITNESS. IN NO EVENT SHALL THE AUTHOR BE LIABLE FOR
ANY SPECIAL, DIRECT, INDIRECT, OR CONSEQUENTIAL DAMAGES OR ANY DAMAGES
WHATSOEVER RESULTING FROM LOSS OF USE, DATA OR PROFITS, WHETHER IN AN
ACTION OF CONTRACT, NEGLIGENCE OR OTHER TORTIOUS ACTION, ARISING OUT OF OR
IN CONNECTION WITH THE USE OR PERFORMANCE OF THIS SOFTWARE.`,
}
