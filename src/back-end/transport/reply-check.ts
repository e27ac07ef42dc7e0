import type { Purpose } from '@/core/requests-under-way'

/** The error that a reply names. Codes are texts from the reply, or the number -1. */
interface ReplyError {
  errorCode: string | number
  errorDesc: string
  errorSuccess?: string
  /** The back end answered, and said no. */
  isRefusal?: true
}

const notSuccessful = 'An error occurred; success element not true.'

/** Finds the error in a reply of the store's server or the gateway. Takes the parsed reply. */
export function checkResponseForError(reply: unknown): ReplyError | undefined {
  const said = firsts(reply, verdicts)
  const error = checkForError(reply, said) ?? checkForResponseMessage(said) ?? checkForFault(said)
  return error && { ...error, isRefusal: true }
}

/** Finds out whether there is a reply at all. A REST service may reply with any JSON, or with a word such as "OK". */
export function checkRestResponseForError(reply: unknown): ReplyError | undefined {
  if (!reply) return emptyReply()
  if (typeof reply === 'string' && BROKEN.test(reply)) return unreadableReply()
}

/**
 * A REST service has refused the request if its reply holds nothing but an error record, whatever its status.
 * Null beside that record is an empty list for a read, but no result for a change.
 */
export function checkRestResponseForRefusal(reply: unknown, purpose?: Purpose) {
  const { error, ...data } = Object(reply) as { error?: unknown }
  const isData = (value: unknown) => purpose !== 'change' || value !== null
  if (!error || Object.values(data).some(isData)) return
  const success = textIn(error, 'success')
  if (success ? success === 'true' : isSuccessCode(textIn(error, 'code') || textOf(error))) return
  return {
    errorCode: 200,
    error: reply,
    errorDesc: textIn(error, 'description') || textOf(error),
    isRefusal: true,
  }
}

/** The gateway passes on replies of both kinds. Callers compare the code of the reply itself, also after a refusal. */
export function checkGatewayResponseForError(reply: unknown, purpose?: Purpose) {
  const refusal = checkRestResponseForRefusal(reply, purpose)
  return checkResponseForError(reply) ?? (refusal && { ...refusal, errorCode: textIn(reply, 'code') || -1 })
}

/** Markup, such as the sign-in page of a Wi-Fi, or JSON that the transport could not parse. */
const BROKEN = /^\s*[<{[]/

export function emptyReply(): ReplyError {
  console.log('The response was empty')
  return { errorCode: -1, errorDesc: 'An error occurred; the response was empty.' }
}

export const unreadableReply = (): ReplyError => ({ errorCode: '-2', errorDesc: 'Error parsing response' })

/** The elements in which replies report success or failure. The servers spell some of them in two ways. */
const verdicts = [
  'error',
  'err',
  'errorOccured',
  'errorOccurred',
  'responseMessage',
  'ResponseMessage',
  'Fault',
] as const

type Said = Partial<Record<(typeof verdicts)[number], unknown>>

function checkForError(
  reply: unknown,
  { error, err, errorOccurred, errorOccured = errorOccurred }: Said,
): ReplyError | undefined {
  const success = first(error, 'success')
  if (success !== undefined) {
    if (textOf(success) === 'true') return
    return {
      errorCode: textIn(error, 'code') || -1,
      errorDesc: textIn(error, 'description') || notSuccessful,
      errorSuccess: textOf(success),
    }
  }
  for (const scope of [error, err]) {
    if (saysYes(first(scope, 'errorOccurred'))) return numberedError(scope)
  }
  if (saysYes(errorOccured)) return numberedError(reply)
}

const saysYes = (value: unknown) => value !== undefined && textOf(value) !== 'false'

function numberedError(scope: unknown): ReplyError | undefined {
  const number = textIn(scope, 'errorNumber')
  if (isSuccessCode(number)) return
  return { errorCode: number, errorDesc: textIn(scope, 'customMessage') || notSuccessful }
}

function checkForResponseMessage({
  ResponseMessage,
  responseMessage: message = ResponseMessage,
}: Said): ReplyError | undefined {
  const verdict = first(message, 'isError') ?? message
  const code = textIn(verdict, 'code')
  if (textOf(verdict) !== 'true' && isSuccessCode(code)) return
  return {
    errorCode: code || -1,
    errorDesc: textIn(verdict, 'description') || 'An error occurred; isError or bad response code',
  }
}

function checkForFault({ Fault }: Said): ReplyError | undefined {
  if (Fault === undefined) return
  const { Value } = Object(first(Fault, 'Code'))
  const { Exception } = Object(first(Fault, 'Detail'))
  return {
    errorCode: textOf(Value) || -1,
    errorDesc: textOf(Exception ?? first(Fault, 'Reason')) || 'An error occurred; fault.',
  }
}

/** A missing or empty code counts as 0, which is a success. */
const isSuccessCode = (code: string) => [0, 200, 201].includes(Number(code))

/**
 * Finds the first value of each name, parents before their children. An element that exists but is empty gives an
 * empty text.
 */
function firsts<Name extends string>(
  scope: unknown,
  names: readonly Name[],
  found: Partial<Record<Name, unknown>> = {},
) {
  if (typeof scope !== 'object' || scope === null) return found
  for (const [name, value] of Object.entries(scope) as [Name, unknown][]) {
    // In JSON, null and an empty list mean that the element is missing.
    const one = Array.isArray(value) ? (value[0] ?? null) : value
    if (one !== null && names.includes(name) && !(name in found)) found[name] = one ?? ''
    firsts(value, names, found)
  }
  return found
}

const first = (scope: unknown, name: string) => firsts(scope, [name])[name]

const textIn = (scope: unknown, name: string) => textOf(first(scope, name))

const textOf = (value: unknown): string =>
  typeof value === 'object' && value !== null
    ? Object.values(value).map(textOf).join('')
    : String(value ?? '')
