/*
 * Gives the reader one bare entry, neither in a list nor with departments, to pin down what absent
 * quantities turn into.
 */
import { expect, test } from 'vitest'
import { readPicksInBin } from './picks-in-bin'

test('quantities that the back end leaves out are 0', () => {
  const item = { itemNbr: '7', upc: '7', retail: '1', description: 'Oats' }
  const reply = { currentBin: { itemsInBin: { item } } } as unknown as Parameters<typeof readPicksInBin>[0]
  expect(readPicksInBin(reply, {}).currentBinItems).toMatchObject([
    { item: { casePackQty: 0, displayQuantity: 0, eachPickQty: 0, casePickQty: 0 } },
  ])
})
