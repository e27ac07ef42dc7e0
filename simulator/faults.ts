import { Refusal } from './types.ts'

/** A fault that spoils the next replies of an operation. */
export interface Fault {
  operation: string
  /** The status of the reply, with `body` if that is given. */
  status?: number
  body?: string
  /** Delays the reply by so many milliseconds. */
  delay?: number
  /** Breaks the connection without a reply. */
  drop?: boolean
  /** The number of replies still to be spoiled. */
  times: number
}

/** Takes the operation's first fault that is left. */
export function spoil(faults: Fault[], operation: string): Fault | undefined {
  const place = faults.findIndex((fault) => fault.operation.toLowerCase() === operation.toLowerCase())
  if (place < 0) return undefined
  const fault = faults[place]!
  fault.times -= 1
  if (!fault.times) faults.splice(place, 1)
  return fault
}

export function faultOf(given: Record<string, unknown>): Fault {
  const { operation, status, body, delay, drop, times = 1 } = given
  const unknown = Object.keys(given).find((name) => !names.includes(name))
  if (unknown) throw new Refusal(`A fault has no "${unknown}", only ${names.join(', ')}`)
  if (typeof operation !== 'string' || !operation)
    throw new Refusal('A fault needs the name of its operation')
  if (status === undefined && body === undefined && delay === undefined && !drop)
    throw new Refusal('A fault needs a status, a body, a delay or drop')
  return {
    operation,
    times: wholeNumber('times', times, 1),
    ...(status !== undefined && { status: wholeNumber('status', status, 200, 599) }),
    ...(body !== undefined && { body: typeof body === 'string' ? body : JSON.stringify(body) }),
    ...(delay !== undefined && { delay: wholeNumber('delay', delay, 0) }),
    ...(drop !== undefined && { drop: Boolean(drop) }),
  }
}

const names = ['operation', 'status', 'body', 'delay', 'drop', 'times']

function wholeNumber(name: string, value: unknown, least: number, most = Infinity) {
  const number = Number(value)
  if (Number.isInteger(number) && number >= least && number <= most) return number
  throw new Refusal(`${name} must be a whole number from ${least}${most < Infinity ? ` to ${most}` : ''}`)
}
