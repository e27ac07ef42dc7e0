#!/usr/bin/env node
/** Prints how fast and how small the app is. */
import { installChromium, installPackages, root } from './install.mjs'

installPackages()
process.env.CHROMIUM_PATH = installChromium()
// The app is packaged as for devices, though the bench itself is loaded as one does while developing.
process.env.NODE_ENV = 'production'
process.chdir(root)
const { runnerImport } = await import('vite')
const { module } = await runnerImport('/e2e/bench/bench.ts')
await module.bench()
process.exit()
