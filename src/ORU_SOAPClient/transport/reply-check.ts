import { BaseAdapter } from '../adapters/base-adapter.service'
import { readXml } from './xml'

/** What a reply says of its own failure. Codes are texts as the reply holds them, or the number -1. */
export interface ReplyError {
  errorCode: string | number
  errorDesc: string
  errorSuccess?: string
}

const notSuccessful = 'An error occurred; success element not true.'

/** Looks for a failure in a reply of the store's server or the gateway. */
export function checkResponseForError(reply: string | Document | undefined): ReplyError | undefined {
  if (!reply) return emptyReply()
  const read = typeof reply === 'string' ? readXml(reply) : reply
  if (!read) return unreadableReply()
  return checkForError(read) ?? checkForResponseMessage(read) ?? checkForFault(read)
}

/** The same for a decoded gateway reply. */
export function checkJsonForError(reply: unknown, takesText = false): ReplyError | undefined {
  if (reply === '' || reply == null) return emptyReply()
  if (typeof reply === 'string') return takesText ? undefined : unreadableReply()
  return checkResponseForError(BaseAdapter.json2xml(telling(reply)))
}

const readByTheChecks =
  /^(error|err|errorOccurr?ed|errorNumber|customMessage|responseMessage|ResponseMessage|Fault)$/

/** Leaves out what no check reads: a long list as elements takes an old device a second. */
function telling(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return undefined
  if (Array.isArray(value)) return value.map(telling).filter((entry) => entry !== undefined)
  const members = Object.entries(value)
    .map(([name, member]) => [name, readByTheChecks.test(name) ? member : telling(member)] as const)
    .filter(([, member]) => member !== undefined)
  return members.length ? Object.fromEntries(members) : undefined
}

/** Any value passes, but for a text: that is a page in place of the answer, or JSON that could not be read. */
export function checkRestResponseForError(reply: unknown): ReplyError | undefined {
  if (!reply) return emptyReply()
  if (typeof reply === 'string') return unreadableReply()
}

function emptyReply(): ReplyError {
  console.log('The response was empty')
  return { errorCode: -1, errorDesc: 'An error occurred; the response was empty.' }
}

const unreadableReply = (): ReplyError => ({ errorCode: '-2', errorDesc: 'Error parsing response' })

function checkForError(reply: Document): ReplyError | undefined {
  const error = first(reply, 'error')
  const success = error && first(error, 'success')
  if (success) {
    if (success.textContent === 'true') return
    return {
      errorCode: textOf(error, 'code') || -1,
      errorDesc: textOf(error, 'description') || notSuccessful,
      errorSuccess: success.textContent ?? '',
    }
  }
  const err = first(reply, 'err')
  for (const scope of [error, err]) {
    if (scope && saysErrorOccurred(first(scope, 'errorOccurred'))) return numberedError(scope)
  }
  // The servers write it in both ways.
  if (saysErrorOccurred(first(reply, 'errorOccured') ?? first(reply, 'errorOccurred')))
    return numberedError(reply)
}

const saysErrorOccurred = (element: Element | undefined) => !!element && element.textContent !== 'false'

function numberedError(scope: Document | Element): ReplyError | undefined {
  const number = first(scope, 'errorNumber')
  if (!number || isSuccessCode(number)) return
  return { errorCode: number.textContent || -1, errorDesc: textOf(scope, 'customMessage') || notSuccessful }
}

function checkForResponseMessage(reply: Document): ReplyError | undefined {
  const message = first(reply, 'responseMessage') ?? first(reply, 'ResponseMessage')
  if (!message) return
  const verdict = first(message, 'isError') ?? message
  const code = first(verdict, 'code')
  if (verdict.textContent !== 'true' && (!code || isSuccessCode(code))) return
  return {
    errorCode: code?.textContent || -1,
    errorDesc: textOf(verdict, 'description') || 'An error occurred; isError or bad response code',
  }
}

function checkForFault(reply: Document): ReplyError | undefined {
  const fault = first(reply, 'Fault')
  if (!fault) return
  const code = all(fault, 'Value').find(({ parentElement }) => parentElement?.localName === 'Code')
  const detail = all(fault, 'Exception').find(({ parentElement }) => parentElement?.localName === 'Detail')
  return {
    errorCode: code?.textContent || -1,
    errorDesc: (detail ?? first(fault, 'Reason'))?.textContent || 'An error occurred; fault.',
  }
}

/** An empty code counts as 0. */
const isSuccessCode = ({ textContent }: Element) => [0, 200, 201].includes(Number(textContent))

const all = (scope: Document | Element, name: string) => Array.from(scope.getElementsByTagNameNS('*', name))

const first = (scope: Document | Element, name: string): Element | undefined =>
  scope.getElementsByTagNameNS('*', name)[0]

const textOf = (scope: Document | Element, name: string) => first(scope, name)?.textContent
