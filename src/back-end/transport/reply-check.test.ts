/*
 * Feeds replies to the two checks that look for an error inside an answer. XML goes through
 * `readXml` first, as nested records, while gateway and REST replies are given as plain objects.
 * The tables pair each reply with the expected error, or with undefined if the reply counts as a
 * success.
 */
import { expect, test } from 'vitest'
import { readXml } from './read-xml'
import { checkResponseForError, checkRestResponseForRefusal } from './reply-check'

/**
 * Both texts must match the defaults in the checks word for word, since they are compared as whole
 * strings.
 */
const noSuccess = 'An error occurred; success element not true.'
const badCode = 'An error occurred; isError or bad response code'

// The order of the checks decides several rows. With a successful error element beside a fault,
// "true" ends only the first check, the absent response message counts as code 0, and the fault is
// then reported with -1. The harmless numbers work because a missing or empty one also converts to
// 0.
test.each<[string, string, object | undefined]>([
  [
    'an error that is none',
    '<error><code>0</code><description>fine</description><success>true</success></error>',
    undefined,
  ],
  [
    'an error with its own words',
    '<n:error xmlns:n="urn:n"><n:code>0</n:code><n:description>no bin</n:description><n:success>false</n:success></n:error>',
    { errorCode: '0', errorDesc: 'no bin', errorSuccess: 'false' },
  ],
  [
    'an error without words',
    '<error><code/><success>no</success></error>',
    { errorCode: -1, errorDesc: noSuccess, errorSuccess: 'no' },
  ],
  ['an error with nothing but a remark', '<error><code>7</code></error>', undefined],
  [
    'a successful error element beside a fault',
    '<error><success>true</success></error><Fault/>',
    { errorCode: -1, errorDesc: 'An error occurred; fault.' },
  ],
  [
    'an error with a number',
    '<error><errorOccurred>true</errorOccurred><errorNumber>5575</errorNumber><customMessage>shut</customMessage></error>',
    { errorCode: '5575', errorDesc: 'shut' },
  ],
  [
    'an error with a number, short',
    '<err><errorOccurred>true</errorOccurred><errorNumber>7</errorNumber></err>',
    { errorCode: '7', errorDesc: noSuccess },
  ],
  [
    'the misspelt flag',
    '<errorOccured>true</errorOccured><errorNumber>8</errorNumber>',
    { errorCode: '8', errorDesc: noSuccess },
  ],
  ['a flag that is false', '<errorOccurred>false</errorOccurred><errorNumber>8</errorNumber>', undefined],
  ...['200', '201', '0', ' 0 ', ''].map((number): [string, string, undefined] => [
    `an error with the harmless number "${number}"`,
    `<errorOccurred>true</errorOccurred><errorNumber>${number}</errorNumber>`,
    undefined,
  ]),
  [
    'a message that is an error',
    '<responseMessage><isError>true</isError></responseMessage>',
    { errorCode: -1, errorDesc: badCode },
  ],
  [
    'a message with a bad code',
    '<ResponseMessage><code>500</code><description>full</description></ResponseMessage>',
    { errorCode: '500', errorDesc: 'full' },
  ],
  ['a message with a good code', '<responseMessage><code>200</code></responseMessage>', undefined],
  [
    'a fault',
    '<Fault><Code><Value>Sender</Value></Code><Reason>who?</Reason><Detail><Exception>no login</Exception></Detail></Fault>',
    { errorCode: 'Sender', errorDesc: 'no login' },
  ],
  [
    'an old fault',
    '<Fault><faultcode>Server</faultcode><faultstring>down</faultstring></Fault>',
    { errorCode: -1, errorDesc: 'An error occurred; fault.' },
  ],
])('%s', (_, reply, error) => {
  // `readXml` drops the Envelope but keeps Body, so the elements are found by searching below the
  // top level. The `&&` leaves an expected undefined as it is, instead of turning it into a record
  // with only `isRefusal`.
  expect(checkResponseForError(readXml(`<Envelope><Body>${reply}</Body></Envelope>`))).toEqual(
    error && { ...error, isRefusal: true },
  )
})

// The first row finds an error in the second entry of a list, and its code 5 comes back as the
// text "5". In the second row the flag lies deeper than the number, which is looked up from the
// top of the reply. Null and an empty list count as missing elements.
test.each<[unknown, object | undefined]>([
  [{ 7: null, aResponse: { binList: [{}, { error: { code: 5, success: false } }] } }, { errorCode: '5' }],
  [{ errorNumber: 7, other: { errorOccured: true } }, { errorCode: '7' }],
  [{ aResponse: { error: { success: true }, items: [1, 2] } }, undefined],
  [{ aResponse: {}, error: null, Fault: [] }, undefined],
  [{}, undefined],
])('the same check works for the gateway reply %j', (reply, error) => {
  const found = checkResponseForError(reply)
  if (error) expect(found).toMatchObject(error)
  else expect(found).toBeUndefined()
})

// A `success` value outranks the code, so code 0 with false is a refusal and code 7 with "true" is
// not. Without a code, the text of the error itself is converted: "NOT_CONNECTED" is no number and
// so a refusal, while an empty record gives 0. Any data beside the error, such as a status, rules
// a refusal out here, because no purpose is given.
test.each<[unknown, string | undefined]>([
  [{ error: { code: '001', description: 'The task is closed' } }, 'The task is closed'],
  [{ error: { description: 'NOT_CONNECTED' } }, 'NOT_CONNECTED'],
  [{ error: { code: 0, description: 'no bin', success: false } }, 'no bin'],
  [{ error: 'no scale', status: 500 }, undefined],
  [{ error: 'no scale' }, 'no scale'],
  [{ error: true }, 'true'],
  [{ error: { code: '0', description: 'fine' } }, undefined],
  [{ error: { code: '7', success: 'true' } }, undefined],
  [{ error: {} }, undefined],
  [{ error: false }, undefined],
  [{ error: null, items: [] }, undefined],
  [[], undefined],
])('the REST answer %j is a refusal with the description %j', (reply, errorDesc) => {
  const refusal =
    errorDesc === undefined ? undefined : { errorCode: 200, error: reply, errorDesc, isRefusal: true }
  expect(checkRestResponseForRefusal(reply)).toEqual(refusal)
})
