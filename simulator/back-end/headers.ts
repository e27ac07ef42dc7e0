import { Refusal, type SimulatedRequest } from '../types.ts'

/** Refuses a request if one of its headers differs from the expected value. */
export function checkHeaders(
  { headers }: SimulatedRequest,
  expected: Record<string, string | undefined> = {},
  status?: number,
) {
  for (const [name, value] of Object.entries(expected)) {
    const given = headers[name.toLowerCase()]
    if (given !== value) throw new Refusal(`${name} must be "${value}", not "${given}"`, status)
  }
}
