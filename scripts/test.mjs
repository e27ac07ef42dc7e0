#!/usr/bin/env node
/**
 * Runs all checks that must pass before a change is handed in, and installs what they need. Given words, as in `npm
 * test price`, it only runs the unit tests and journeys that have one of the words in their path.
 */
import { spawn } from 'node:child_process'
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installChromium, installPackages, root } from './install.mjs'

installPackages()
const words = process.argv.slice(2)
const notes = mkdtempSync(join(tmpdir(), 'store-inventory-'))
const env = {
  ...process.env,
  CHROMIUM_PATH: installChromium(),
  PLAYWRIGHT_JSON_OUTPUT_NAME: join(notes, 'journeys.json'),
}
const failed = []

// The quick checks run first, and the journeys only if all others have passed. Unit tests and journeys don't run at
// the same time, because their waits could time out on a busy machine.
if (!words.length) {
  env.BUILT = join(notes, 'app')
  await Promise.all([
    check('format', 'prettier', '--check', '.'),
    check('lint', 'eslint', '.', '--max-warnings=0'),
    check('types', 'vue-tsc', '--noEmit'),
    check('package', 'vite', 'build', '--outDir', env.BUILT),
  ])
}
const unitReport = ['--reporter=default', '--reporter=json', `--outputFile=${notes}/units.json`]
const meantUnits = words.length ? [...words, '--passWithNoTests'] : []
await check('unit tests', 'vitest', 'run', ...unitReport, ...meantUnits)
const meantJourneys = words.length ? journeysNamed() : ['e2e']
if (failed.length) console.log('- journeys: not before all else holds')
else if (meantJourneys.length)
  await check('journeys', 'playwright', 'test', ...meantJourneys, '--max-failures=10', '--reporter=list,json')

const units = counted('units.json', (report) => [report.numPassedTests, report.numFailedTests])
const journeys = counted('journeys.json', ({ stats }) => [stats.expected + stats.flaky, stats.unexpected])
rmSync(notes, { recursive: true })
const passed = units[0] + journeys[0]
if (!passed && !failed.length) failed.push(`no test is called ${words.join(' or ')}`)
console.log(failed.length ? `\nFailed: ${failed.join(', ')}` : '\nAll checks hold')
console.log(`${passed} passed, ${units[1] + journeys[1]} failed`)
process.exitCode = failed.length ? 1 : 0

function journeysNamed() {
  const paths = readdirSync(join(root, 'e2e')).map((file) => `e2e/${file}`)
  return paths.filter(
    (path) => path.endsWith('.journey.ts') && words.some((word) => path.includes(word.toLowerCase())),
  )
}

/** Runs a tool of the project, and prints its output if it fails. */
async function check(name, tool, ...values) {
  const start = Date.now()
  const { status, output } = await run(join(root, 'node_modules/.bin', tool), values)
  if (status !== 0) {
    failed.push(name)
    console.log(`\n${output.trimEnd()}\n`)
  }
  console.log(`${status === 0 ? '✓' : '✗'} ${name} (${Math.round((Date.now() - start) / 1000)} s)`)
}

function run(program, values) {
  return new Promise((resolve) => {
    const tool = spawn(program, values, { cwd: root, env, stdio: ['ignore', 'pipe', 'pipe'] })
    let output = ''
    for (const stream of [tool.stdout, tool.stderr]) stream.on('data', (text) => (output += text))
    tool.on('close', (status) => resolve({ status, output }))
  })
}

function counted(file, read) {
  try {
    return read(JSON.parse(readFileSync(join(notes, file), 'utf8')))
  } catch {
    return [0, 0]
  }
}
