import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'

/** Builds the app for the journeys, unless BUILT names a folder with a finished build. */
export default async function () {
  if (process.env.BUILT) return
  const outDir = mkdtempSync(join(tmpdir(), 'journeys-'))
  await build({ logLevel: 'error', build: { outDir } })
  process.env.BUILT = outDir
  return () => rmSync(outDir, { recursive: true })
}
