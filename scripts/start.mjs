#!/usr/bin/env node
/** Serves the app with a simulated store behind it; with --preview the packaged build instead of the sources. */
import { installPackages, root } from './install.mjs'

installPackages()
const { build, createServer, preview } = await import('vite')
process.chdir(root)
const where = { port: Number(process.env.PORT ?? 5173), strictPort: true }

if (process.argv.includes('--preview')) {
  await build({ logLevel: 'warn' })
  printAddresses(await preview({ preview: where }))
} else {
  const server = await createServer({ server: where })
  printAddresses(await server.listen())
}

function printAddresses({ resolvedUrls }) {
  const [app] = resolvedUrls.local
  console.log(`\n  The app:    ${app}\n  The bench:  ${app}simulator/\n`)
}
