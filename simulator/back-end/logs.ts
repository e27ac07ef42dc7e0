/*
 * Plays the log collector: it leaves other addresses to the next operation, then checks method,
 * token and body in turn, and keeps nothing of the event.
 */
import { json } from '../http.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { readJson } from './operation.ts'
import { settings } from './settings.ts'

const { url, token } = settings.logCollector

/** Takes the records of the usage log. */
export function collectLog(request: SimulatedRequest): SimulatedResponse | undefined {
  if (request.url !== url) return
  if (request.method !== 'POST') throw new Refusal(`The collector takes POST, not ${request.method}`, 405)
  if (request.headers.authorization !== `Splunk ${token}`)
    throw new Refusal('That is not the token of the collector', 403)
  const { event, ...rest } = readJson(request) as { event?: unknown }
  // The event must be the only key: { event: {}, time: 1 } is refused, and so is a text as the
  // event.
  if (!event || typeof event !== 'object' || Object.keys(rest).length)
    throw new Refusal('A log post holds one event')
  return json({ text: 'Success', code: 0 })
}
