#!/usr/bin/env node
/** Prints how fast and how small the app is, on a processor slowed six times. */
import { installChromium, installPackages, root } from './install.mjs'

installPackages()
process.env.CHROMIUM_PATH = installChromium()
process.chdir(root)
const { runnerImport } = await import('vite')
const { module } = await runnerImport('/e2e/bench/bench.ts')
await module.bench()
process.exit()
