/*
 * Serves the pages of the bench, and the app's page with an extra script in it. `benchFile`
 * chooses by path and returns undefined for an address that isn't its own, which leaves the
 * request to the caller. Files come from the folder beside this module, wherever the process was
 * started.
 */
import { readFile } from 'node:fs/promises'
import type { IncomingMessage } from 'node:http'
import { extname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Refusal, type SimulatedResponse } from './types.ts'

const folder = fileURLToPath(new URL('./bench', import.meta.url))
const types: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' }

/** Serves the bench under /simulator/, and the app's page with a stand-in for the device's container. */
export async function benchFile(
  address: string,
  request: IncomingMessage,
): Promise<SimulatedResponse | undefined> {
  // The address has no host, and `URL` needs one to parse it. This one is never used.
  const { pathname, searchParams } = new URL(address, 'http://bench')
  const standIn = searchParams.get('stand-in')
  if (pathname === '/' && standIn) return appPageWith(standIn, request.headers.host!)
  // The closing slash matters: the bench asks for relative addresses such as "stores", which would
  // otherwise miss "/simulator/".
  if (pathname === '/simulator') return { status: 302, headers: { location: '/simulator/' }, body: '' }
  if (pathname.startsWith('/simulator/')) return file(pathname.slice('/simulator/'.length))
  return undefined
}

async function file(path: string) {
  // Anything below "videos/" or "intranet/" gets the same page: "videos/12/3" becomes
  // "videos.html".
  const name = /^(videos|intranet)\//.test(path) ? path.replace(/\/.*/, '.html') : path || 'index.html'
  const found = await readFile(join(folder, name), 'utf8').catch(() => {
    throw new Refusal(`The simulator has no ${name}`, 404)
  })
  return page(found, types[extname(name)])
}

/** The stand-in's script must run before all others, as a device prepares its web view before the page loads. */
async function appPageWith(standIn: string, host: string) {
  if (!/^\w+$/.test(standIn)) throw new Refusal(`There is no stand-in ${standIn}`, 404)
  // Asks without the query, so that this request doesn't lead here again.
  const app = await fetch(`http://${host}/`, { headers: { accept: 'text/html' } })
  const script = `<script src="/simulator/stand-ins/${standIn}.js"></script>`
  // "$&" puts the found head tag back, with the script right behind it.
  return page((await app.text()).replace(/<head[^>]*>/, `$&${script}`))
}

const page = (body: string, type = 'text/html'): SimulatedResponse => ({
  status: 200,
  headers: { 'content-type': `${type}; charset=utf-8` },
  body,
})
