/*
 * Checks the cross reference list against a simulated back end: which row details are requested
 * again after the associate returns, and how the screen closes when the chain can't be loaded.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { layers } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import { answer, backEnd, enterStore, open, reads } from '@/tests/test-kit'
import type { ItemsInXRefController } from './items-in-xref.controller'

beforeEach(() => enterStore())

test('rows whose requests were cancelled by opening an item load when the list is back, failed ones do not', async () => {
  const { store, sent, spoilNext } = backEnd
  const { itemNbr } = store.items.find((item) => item.isInCrossReferenceChain)!
  const list = await open<typeof ItemsInXRefController>('items-in-xref', { itemNbr })
  // The first row gets an error and the other nine get no reply, so those nine are still open when
  // the item screen covers the list.
  spoilNext({ status: 500 })
  for (let row = 2; row <= 10; row++) spoilNext('silence')
  const asked = () => sent('getOruItemInfoForUpc').length
  await vi.waitFor(() => expect(asked()).toBe(10))

  const rows = list.chain.answer!
  await list.lookUpItem(rows[1]!.entry)
  await vi.waitFor(() => expect(asked()).toBe(11))
  await screens.back()
  await vi.waitFor(() => expect(rows.filter(({ details }) => details.answer)).toHaveLength(9))
  expect(rows[0]!.details.answer).toBeUndefined()
  // Ten requests from the list, one from the item screen and nine repeated ones make twenty. The
  // failed row is not asked for again.
  expect(asked()).toBe(20)
})

test.each(['OK', 'the back key'])('if the list failed to load, %s leads back one step', async (key) => {
  const turn = () => new Promise((resolve) => setTimeout(resolve))
  await open('item-lookup')
  backEnd.spoilNext({ status: 500 })
  await open('items-in-xref', { itemNbr: '1' })
  await reads('list of cross reference items')
  await turn()
  if (key === 'OK') await answer('OK')
  else await screens.back()
  await turn()
  expect([layers.length, screens.front?.state]).toEqual([0, 'item-lookup'])
})
