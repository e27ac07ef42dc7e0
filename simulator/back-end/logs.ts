import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { json } from './gateway.ts'
import { settings } from './settings.ts'

const { url, token } = settings.logCollector

/** The collector of the usage log. */
export function collectLog(request: SimulatedRequest): SimulatedResponse | undefined {
  if (request.url !== url) return
  if (request.headers.authorization !== `Splunk ${token}`)
    throw new Refusal('That is not the token of the collector', 403)
  const { event, ...rest } = JSON.parse(request.body) as { event?: unknown }
  if (!event || typeof event !== 'object' || Object.keys(rest).length)
    throw new Refusal('A log post holds one event')
  return json({ text: 'Success', code: 0 })
}
