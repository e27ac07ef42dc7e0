import { expect, test } from 'vitest'
import { callRest, callStore } from '@/back-end/operation'
import { wasRefused } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { settings } from '@/core/settings'
import { FSSBaseWebservice } from '@/features/ORU_Mobile_FSS/feature-space-sales/services/FSSBaseWebservice'
import { simulatedBackEnd } from '../../simulator/in-process'

/**
 * The kinds of services, and how a change gets there. Personal devices reach the first two by the gateway, and the
 * others as store devices do.
 */
const services = {
  store: (user) =>
    callStore({
      ...{ user, path: '/change', gateway: '/change', account: 'inventory', service: 'Change' },
      fields: { change: {} },
      changes: 'changeResponse',
    }),
  REST: (user) =>
    callRest({ ...rest, user, dpdomain: 'OruConfig', gateway: '/change', application: 'SW', changes: 'id' }),
  'plain REST': (user) => callRest({ ...rest, user, dpdomain: 'Pravon', changes: true }),
  'feature space': (user) =>
    FSSBaseWebservice.callService({ user, method: 'POST', path: '/change', adapter: () => ({}) }),
} satisfies Record<string, (user: ReturnType<typeof simulatedBackEnd>['user']) => Promise<unknown>>

const rest = { method: 'POST', urlSuffix: '/change' }

const soap = (content: string) => `<s:Envelope xmlns:s="urn:s"><s:Body>${content}</s:Body></s:Envelope>`
const page = '<html><head><title>Sign in</title></head><body><p>Sign in</p></body></html>'

/**
 * What an answer says about a change: "+" it was made, "-" it was refused, "?" nobody knows. The first four signs are
 * for a store device, the others for a personal one, each in the order of the services above.
 */
test.each([
  // XML from the store's server
  [soap('<changeResponse/>'), '+??? ????'],
  [soap('<other><status>7</status></other>'), '+??? ????'],
  [soap(''), '+??? ????'],
  [soap('<r><error><code>100</code><description>Binned</description></error></r>'), '+??? ????'],
  [soap('<r><errors>1</errors><httpCode>500</httpCode></r>'), '+??? ????'],
  [soap('<r><error><code>0</code><success>false</success></error></r>'), '-??? ????'],
  [soap('<r><error><success>false</success></error></r>'), '-??? ????'],
  [soap('<r><responseMessage><isError>true</isError></responseMessage></r>'), '-??? ????'],
  [soap('<s:Fault><faultcode>s:Server</faultcode></s:Fault>'), '-??? ????'],

  // JSON
  ['{}', '?+++ ++++'],
  ['{"changeResponse":null}', '?+++ ++++'],
  ['{"r":{"error":{"code":"100","description":"Binned"}}}', '?+++ ++++'],
  ['{"r":{"error":{"success":false}}}', '?+++ --++'],
  ['{"r":{"errorOccurred":true,"errorNumber":7}}', '?+++ --++'],
  ['{"error":{"code":"0"}}', '?+++ ++++'],
  ['{"error":{"code":"7","description":"Late"},"id":3}', '?+++ ++++'],
  ['{"error":{"code":"7","description":"Closed"}}', '?--- ----'],
  ['{"error":{"code":"7","description":"Closed"},"status":null}', '?--- ----'],
  ['{"error":{"code":0,"success":false}}', '?--- ----'],

  // Words, pages and broken replies. Only the feature space may say nothing after a change.
  ['"SUCCESS"', '?+++ ++++'],
  ['OK', '?+++ ++++'],
  ['', '???+ ???+'],
  [page, '???? ????'],
  [page.replace('</p>', ''), '???? ????'],
  [` <!-- hi --> <!DOCTYPE HTML>${page}`, '???? ????'],
  ['<h1>Sign in</h1>', '???? ????'],
  ['<error><code>7</code></error>', '???? ????'],
  ['{"status', '???? ????'],
])('a change is answered with %s', async (body, means) => {
  // This network needs no tokens, so the first request is the change itself.
  const { environment } = settings
  settings.environment = 'certint'
  const { user, spoilNext } = simulatedBackEnd()
  async function meaningOf(change: (typeof services)['store']) {
    spoilNext({ body }, 'change')
    return change(user).then(
      () => '+',
      (failure) => (wasRefused(failure) ? '-' : '?'),
    )
  }
  const found: string[] = []
  for (appScope.isBYOD of [false, true]) {
    const meanings = []
    for (const change of Object.values(services)) meanings.push(await meaningOf(change))
    found.push(meanings.join(''))
  }
  settings.environment = environment
  expect(found.join(' ')).toBe(means)
})
