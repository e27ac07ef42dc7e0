/*
 * Compares README.md with the source tree in both directions: each feature folder needs a table
 * cell that starts with its name, and each file name in backticks has to exist.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

const readme = readFileSync('README.md', 'utf8')

test('the README names every feature, and only files that exist', () => {
  expect(readdirSync('src/features').filter((folder) => !readme.includes(`| \`${folder}\``))).toEqual([])
  const files = [...readme.matchAll(/`([\w/.-]+\.(?:ts|vue|css))`/g)].map(([, file]) => file!)
  const folders = ['', 'src/kit/', 'src/shared/', 'src/core/']
  const isThere = (file: string) => folders.some((folder) => existsSync(folder + file))
  // These names only illustrate how a file could be called, so they need not exist.
  const isExample = (file: string) => /recall|scan\.journey/i.test(file)
  expect(files.filter((file) => !isThere(file) && !isExample(file))).toEqual([])
})
