/*
 * Reads the body of a request, builds replies as plain records and writes them to a connection.
 * Errors become replies too.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { Refusal, type SimulatedResponse } from './types.ts'

export async function bodyOf(request: IncomingMessage) {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  // Joins the bytes before decoding, because a character may be split between two parts.
  return Buffer.concat(parts).toString('utf8')
}

export function send(response: ServerResponse, { status, headers, body }: SimulatedResponse) {
  // The client may have left while the reply was being made.
  if (response.destroyed) return
  // The reply's own headers come last, so they can replace "no-store".
  response.writeHead(status, { 'cache-control': 'no-store', ...headers })
  response.end(body)
}

export const json = (value: unknown): SimulatedResponse => ({
  status: 200,
  headers: { 'content-type': 'application/json; charset=utf-8' },
  body: JSON.stringify(value),
})

export const plain = (status: number, body: string): SimulatedResponse => ({
  status,
  headers: { 'content-type': 'text/plain; charset=utf-8' },
  body,
})

/** Replies to an error. A refusal gives its reason; any other error is a fault of the simulator itself. */
export function refused(error: unknown): SimulatedResponse {
  if (error instanceof Refusal) return plain(error.status, error.message)
  console.error(error)
  return plain(500, `The simulator failed: ${error instanceof Error ? error.stack : error}`)
}
