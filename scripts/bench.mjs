#!/usr/bin/env node
/** Measures the app's speed and size, and prints the results. */
import { installChromium, installPackages, root } from './install.mjs'

installPackages()
process.env.CHROMIUM_PATH = installChromium()
// The app must be built for production, although Vite loads the bench itself as in development.
process.env.NODE_ENV = 'production'
process.chdir(root)
const { runnerImport } = await import('vite')
const { module } = await runnerImport('/e2e/bench/bench.ts')
await module.bench()
process.exit()
