// @vitest-environment node
import { expect, test } from 'vitest'
import { faultsOf, filled } from './plugin.ts'

const model = {
  environment: 'cert',
  relay: '/',
  pages: '/simulator/pages/',
  namespace: 'http://services.test',
  gateway: { AL: { url: 'https://gateway.test', clientId: '' }, SW: { url: '' } },
  stores: { 5575: 100 },
  printers: [{ address: '' }],
  tests: { stores: [1] },
}
/**
 * null or "" may stand for a whole object, so this has no faults, and a case below reports just
 * what it changes.
 */
const whole = { ...model, gateway: { AL: null, SW: '' } }

// The order of the faults counts: they follow the model's keys, and an unknown environment comes
// last.
test.each<[string, unknown, string[]]>([
  ['a value may be null or ""', { ...whole, environment: null, relay: null, stores: null, printers: [] }, []],
  ['each deployment has its own stores', { ...whole, stores: { 1: 2, 3: 4 } }, []],
  [
    'every setting must be there',
    { ...whole, relay: undefined, gateway: { AL: { url: 'https://x' }, SW: null } },
    ['relay is missing', 'gateway.AL.clientId is missing'],
  ],
  [
    'its shape must be right',
    { ...whole, relay: 1, gateway: 'x', stores: { 1: '2' }, printers: [{ address: [] }] },
    [
      'relay must be a string',
      'gateway must be an object',
      'stores.1 must be a number',
      'printers[0].address must be a string',
    ],
  ],
  [
    'addresses must be encrypted',
    {
      ...whole,
      pages: 'pages.korvo.test',
      namespace: 'http://korvo.test',
      gateway: { AL: { url: 'http://korvo.test', clientId: 'x' }, SW: null },
    },
    ['pages must begin with https://', 'gateway.AL.url must begin with https://'],
  ],
  ['no list may be null', { ...whole, printers: null }, ['printers must be a list']],
  ['the file must hold settings', [], ['the file must be an object']],
  [
    'the environment must be known',
    { ...whole, environment: 'production' },
    ['environment must be one of dev, test, testint, cert, certint, prod, prodint'],
  ],
])('%s', (_, settings, faults) => expect(faultsOf(model, settings)).toEqual(faults))

test('null and "" mean the same, and the app finds every setting in its shape', () => {
  const nothing = {
    environment: '',
    relay: '',
    pages: '',
    namespace: '',
    stores: {},
    printers: [],
    tests: { stores: [] },
  }
  const gateway = { AL: { url: '', clientId: '' }, SW: { url: '' } }
  // printers stays [] in both rounds, because a list may be neither null nor "".
  for (const none of [null, '']) {
    const settings = {
      environment: none,
      relay: none,
      pages: none,
      namespace: none,
      gateway: none,
      stores: none,
      printers: [],
      tests: none,
    }
    expect(filled(model, settings)).toEqual({ ...nothing, gateway })
  }
  const own = { ...model, gateway: { ...gateway, SW: { url: 'x' } }, stores: { 1: 2 } }
  // The store table is taken over as given: row 1 stays, and the model's row 5575 isn't added.
  expect(filled(model, own)).toEqual(own)
  // Rows are filled from the model's first row, so the null address becomes "" and the result
  // equals own again.
  expect(filled(model, { ...own, printers: [{ address: null }] })).toEqual(own)
})
