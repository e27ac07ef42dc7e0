// @vitest-environment node
import { expect, test } from 'vitest'
import { missingNames } from './plugin.ts'

test('a deployment’s file must name every setting, but the value may be null', () => {
  const model = { relay: '/', gateway: { AL: { url: '', clientId: '' }, SW: { url: '' } }, list: [1, 2] }
  expect(missingNames(model, { gateway: { AL: { url: 'x' }, SW: null }, list: [] })).toEqual([
    'relay',
    'gateway.AL.clientId',
  ])
})
