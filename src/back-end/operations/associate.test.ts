/*
 * Covers requests about associates, job codes, feedback and the annual inventory, drawn from three
 * groups of operations. A test either reads the answer of the simulated back end or looks at the
 * recorded `requests` for headers and addresses that the answer doesn't reveal. Where an unusual
 * reply is needed, `spoilNext` supplies it before the call. Some tests also set `appScope` or
 * `appCache`, which live outside the back end and so aren't replaced along with it.
 */
import { expect, test } from 'vitest'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { AisleLocationServicesPublic } from './aisle-location'
import { AnnualAuditServicesPublic } from './annual-audit'
import { AssociateServicesPublic } from './associate'

// The simulated back end refuses wrong requests, so an answer proves that the request was right.

test('clock-in status, sign-in and feedback of an associate', async () => {
  const { user, requests, store } = simulatedBackEnd({ site: '42', clockStatus: 2 })
  expect(await AssociateServicesPublic.CheckClockinStatus({ user })).toBe('<HTML><BODY>2</BODY></HTML>')
  // The address holds the store number padded to five digits, so site 42 becomes "s00042".
  expect(requests.at(-1)!.url).toMatch(
    /\/status\/s00042\?SearchString=MLOPEZ7&Action=1&SearchType=U&ForwardUrl=NONE&DebugLevel=0$/,
  )
  // The token is blanked, so the one in the answer has to come from the back end.
  const withPassword = { ...user, token: '' }
  expect(await AssociateServicesPublic.Authenticate({ user: withPassword })).toEqual({
    userAuthResponse: { responseMessage: { Token: store.user.token } },
  })
  // The angle brackets, ampersand and quotes would break a request that didn't encode them.
  const data = { subject: 'Korvo ORU:', message: '<good> & "fast"', liked: true }
  await AssociateServicesPublic.SendFeedback({ user, data })
})

test('feedback counts as received unless the answer names an error', async () => {
  const { user, spoilNext } = simulatedBackEnd()
  const send = (body: string) => {
    spoilNext({ body })
    return AssociateServicesPublic.SendFeedback({
      user,
      data: { subject: 'Korvo ORU:', message: '', liked: true },
    })
  }
  // A reply without an error must resolve, even though it holds only an id. The next one differs
  // in naming an error, and has to reject.
  await send('{"id":"77"}')
  await expect(send('{"error":{"code":"500"}}')).rejects.toBeTruthy()
})

test('for a test store, the request names the real store that it stands for', async () => {
  const { user, requests } = simulatedBackEnd({ site: '32017' })
  expect(await AssociateServicesPublic.IsKorvoOrTallis({ user })).toMatchObject({ store: '100' })
  // The header keeps the test store's own number, even though the answer is about store 100.
  expect(requests[0].headers['kvt-svc-storenumber']).toBe('32017')
})

test('the job codes come from the store’s server and from the gateway', async () => {
  const { user } = simulatedBackEnd({ country: 'UK' })
  // The flag chooses the route: false asks the store's server, true the gateway. Both must give
  // the same job codes.
  for (const isBYOD of [false, true]) {
    appScope.isBYOD = isBYOD
    const { userTypeList } = await AisleLocationServicesPublic.ALValidateUserJobCode({ user })
    // The list may arrive as a single entry, so it is wrapped and flattened before comparing.
    expect([userTypeList].flat()).toEqual([{ userType: 'MANAGER' }])
  }
})

test('the request for items that need an expiration date names the device’s time zone', async () => {
  const { user, requests } = simulatedBackEnd({ country: 'UK' })
  await AisleLocationServicesPublic.ALExpirationDateIsMandatory({ user })
  expect(requests[0].headers.timezone).toBe(Intl.DateTimeFormat().resolvedOptions().timeZone)
})

test('the annual inventory’s status, and the precount and label of a bin', async () => {
  const { user, requests, store } = simulatedBackEnd({
    audits: [{ id: '9', status: 'INITIAL' }],
    precounts: ['7'],
  })
  expect(await AnnualAuditServicesPublic.GetAnnualInventoryStatus({ user })).toMatchObject(store.audits)
  expect(requests[0].url).toMatch(/\/audits\?country=US&division=1&site=1234$/)
  // Without an `AuditType` the header must be absent altogether, not sent as an empty or
  // "undefined" value.
  expect(requests[0].headers).not.toHaveProperty('audittype')

  const bin = { user, fixtureType: 'BIN', isLegacy: 'true', location: '7', AuditType: 'ANNUAL' }
  // The order matters: location 7 starts with a precount, the deletion removes it, and the same
  // question then gives false.
  expect(await AnnualAuditServicesPublic.GetPrecountStatus(bin)).toBe(true)
  await AnnualAuditServicesPublic.DeletePrecount(bin)
  expect(await AnnualAuditServicesPublic.GetPrecountStatus(bin)).toBe(false)
  expect(requests.at(-1)!.headers.audittype).toBe('ANNUAL')

  const label = { user, location: '7', printer: '00:11', barcode: 'B7', view: 'count' }
  await AnnualAuditServicesPublic.PrintLabelBackroomBin(label)
  // `PrintLabelBackroomBin` reads the audit's id from the cache at each call. The first label is
  // therefore sent without the header, and the second, after this line, with "9".
  appCache().add('invAuditId', '9')
  await AnnualAuditServicesPublic.PrintLabelBackroomBin(label)
  expect(requests.slice(-2).map(({ headers }) => headers.auditid)).toEqual([undefined, '9'])
  expect(JSON.parse(requests.at(-1)!.body).printRequest).toMatchObject({
    scanSequence: 1,
    printQuantity: '1',
    printLabelType: 'COUNT',
    timestamp: expect.stringMatching(/^\d\d-\d\d-\d{4} \d\d:\d\d:\d\d$/),
  })
})

// Only a code other than 1 means that there is a precount. The code is compared as a number, so
// "001" counts as 1 and gives false, while "003" gives true. A missing or null status also means
// that there is none, and must not reject.
test.each([
  [undefined, false],
  [{}, false],
  [{ precountCompletionStatus: null }, false],
  [{ precountCompletionStatus: { code: '001' } }, false],
  [{ precountCompletionStatus: { code: '003' } }, true],
])('the reply %j tells whether a bin has a precount: %s', async (reply, hasPrecount) => {
  const { user, spoilNext } = simulatedBackEnd()
  spoilNext({ body: JSON.stringify(reply) })
  const bin = { user, fixtureType: 'BIN', isLegacy: 'true', location: '7' }
  expect(await AnnualAuditServicesPublic.GetPrecountStatus(bin)).toBe(hasPrecount)
})
