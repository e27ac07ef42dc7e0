import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { takeEvent } from './event-stream.ts'
import { giveToken } from './gateway.ts'
import { collectLog } from './logs.ts'
import { inStoreServer, silence, type Operation } from './operation.ts'

/** Operations that match the same request stand in one file, and the first one answers. */
const files = import.meta.glob<{ operations?: Operation[] }>(['./operations/*.ts', '../features/**/*.ts'], {
  eager: true,
})
const found = Object.values(files).flatMap(({ operations = [] }) => operations)
const operations: readonly Operation[] = [giveToken, collectLog, takeEvent, ...found]

/** Answers every request to the simulated back end. */
export async function answer(request: SimulatedRequest, store: Store): Promise<SimulatedResponse> {
  const isInStore = new URL(request.url).port === '60402'
  if (isInStore && !request.url.startsWith(inStoreServer(store))) return silence
  for (const operation of operations) {
    const reply = operation(request, store)
    if (reply) return reply
  }
  throw new Refusal(`There is nothing at ${request.method} ${request.url}`, 404)
}
