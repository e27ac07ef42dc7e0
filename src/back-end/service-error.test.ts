/*
 * Checks how `wasRefused` and `hasNamedError` judge failures, most of them made by the real reply
 * checks. A change counts as refused only if it was surely not made, so lost and unreadable
 * answers must give false.
 */
import { expect, test } from 'vitest'
import { hasNamedError, wasRefused } from './service-error'
import { checkResponseForError, emptyReply, unreadableReply } from './transport/reply-check'

test.each([
  ['a code', checkResponseForError({ error: { success: 'false', code: '-268' } }), true],
  ['no code', checkResponseForError({ error: { success: 'false' } }), true],
  ['a fault', checkResponseForError({ Fault: { Code: { Value: 'soapenv:Server' } } }), true],
  ['a status', { status: 500 }, true],
  ['no answer', { status: -1 }, false],
  ['a gateway without an answer', { errorCode: 504 }, false],
  ['a gateway that lost the server', { status: 502 }, false],
  ['an empty answer', emptyReply(), false],
  ['a page', unreadableReply(), false],
  ['an answer without its element', 'error running adapter', false],
])('whether the back end refused the request: %s', (_, failure, isRefusal) => {
  // A plain text has neither `status` nor `errorCode`, so its outcome counts as unknown.
  expect(wasRefused(failure)).toBe(isRefusal)
})

test.each([
  ['a code', { error: { success: 'false', code: '404' } }, true],
  ['no code', { error: { success: 'false', description: 'No such pallet' } }, true],
  ['a fault without a code', { Fault: { faultcode: 'soapenv:Server' } }, false],
])('whether an answer says that there is no such thing: %s', (_, reply, isNamed) => {
  // The fault was refused as well, but it names no error, so only `wasRefused` would accept it.
  expect(hasNamedError(checkResponseForError(reply))).toBe(isNamed)
})
