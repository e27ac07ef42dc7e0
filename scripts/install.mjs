/*
 * Prepares what the other scripts need to run: the npm packages of the lock file and a Chromium
 * browser. Both installers look first at what is there and return early if that will do, so they
 * can be called on each run. Commands run in the project's root folder, and a failed one ends the
 * whole process with exit code 1.
 */
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Installs the packages of the lock file, unless they are there. */
export function installPackages() {
  if (arePackagesInstalled()) return
  console.log('Installing the packages that the app needs …')
  run(['npm', 'ci', '--include=dev', '--no-audit', '--no-fund'])
}

/** Returns the path of Chromium: from CHROMIUM_PATH, else from PATH. If there is none, it installs Debian's. */
export function installChromium() {
  const found = process.env.CHROMIUM_PATH || onPath('chromium') || onPath('google-chrome')
  if (found) return found
  // Root needs no sudo. Where getuid doesn't exist, as on Windows, sudo is expected too, and the
  // check below gives up without it.
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo']
  if (!onPath('apt-get') || asRoot.some((program) => !onPath(program)))
    giveUp('Chromium is missing. Install it, or name its path in CHROMIUM_PATH.')
  console.log('Installing Chromium …')
  run([...asRoot, 'apt-get', 'update', '-q'])
  run([...asRoot, 'apt-get', 'install', '-qy', '--no-install-recommends', 'chromium', 'fonts-noto-cjk'])
  return onPath('chromium')
}

function arePackagesInstalled() {
  const installed = readPackages('node_modules/.package-lock.json')
  // The empty path is the project itself. Optional packages may be absent on this platform, so
  // they don't count. A locked 1.2.0 with 1.1.0 installed makes this false.
  return Object.entries(readPackages('package-lock.json')).every(
    ([path, { version, optional }]) => path === '' || optional || installed[path]?.version === version,
  )
}

function readPackages(file) {
  return existsSync(join(root, file)) ? JSON.parse(readFileSync(join(root, file), 'utf8')).packages : {}
}

function onPath(program) {
  const folder = (process.env.PATH ?? '').split(delimiter).find((path) => existsSync(join(path, program)))
  return folder && join(folder, program)
}

function run([program, ...values]) {
  const { status } = spawnSync(program, values, { cwd: root, stdio: 'inherit' })
  // The status is null if the program could not be started or a signal ended it, so that counts as
  // failure too.
  if (status !== 0) giveUp(`${[program, ...values].join(' ')} failed`)
}

function giveUp(reason) {
  console.error(reason)
  process.exit(1)
}
