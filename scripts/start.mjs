#!/usr/bin/env node
/**
 * Serves the app with a simulated store behind it. With --preview, it serves the packaged app instead of the sources.
 */
import { installPackages, root } from './install.mjs'

installPackages()
const { build, createServer, preview } = await import('vite')
process.chdir(root)
const where = { port: Number(process.env.PORT ?? 5173), strictPort: true }

try {
  printAddresses(process.argv.includes('--preview') ? await servePackage() : await serveSources())
} catch ({ message }) {
  console.error(`\n  ${message}\n`)
  process.exit(1)
}

async function serveSources() {
  const server = await createServer({ server: where })
  return server.listen()
}

async function servePackage() {
  await build({ logLevel: 'warn' })
  return preview({ preview: where })
}

function printAddresses({ resolvedUrls }) {
  const [app] = resolvedUrls.local
  console.log(`\n  The app:    ${app}\n  The bench:  ${app}simulator/\n`)
}
