import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Connect, Plugin } from 'vite'
import { answer } from './back-end/index.ts'
import { newStore, type Store } from './store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from './types.ts'

/** A simulated store beside the app, in the dev server and in the preview of the packaged build. */
export function simulator(): Plugin {
  const serve = simulatorRequests()
  return {
    name: 'simulator',
    configureServer: (server) => void server.middlewares.use(serve),
    configurePreviewServer: (server) => void server.middlewares.use(serve),
  }
}

function simulatorRequests(): Connect.NextHandleFunction {
  const store = newStore()
  return async (request, response, next) => {
    if (!request.url?.startsWith('/relay/')) return next()
    const received = await read(request, request.url.slice('/relay/'.length))
    send(response, await answered(received, store))
  }
}

async function answered(request: SimulatedRequest, store: Store): Promise<SimulatedResponse> {
  try {
    return await answer(request, store)
  } catch (error) {
    const status = error instanceof Refusal ? error.status : 500
    return { status, headers: { 'content-type': 'text/plain' }, body: String((error as Error).message) }
  }
}

async function read(request: IncomingMessage, url: string): Promise<SimulatedRequest> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return {
    method: request.method ?? 'GET',
    url,
    headers: Object.fromEntries(
      Object.entries(request.headers).map(([name, value]) => [name, String(value)]),
    ),
    body: Buffer.concat(parts).toString('utf8'),
  }
}

function send(response: ServerResponse, { status, headers, body }: SimulatedResponse) {
  response.writeHead(status, headers)
  response.end(body)
}
