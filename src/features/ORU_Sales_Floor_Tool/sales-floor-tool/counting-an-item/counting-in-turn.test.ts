/*
 * Walks an associate through counting rounds in a simulated store and checks what the store has
 * recorded at the end. The helpers scan barcodes or shelf labels, tap buttons and change screens,
 * and wait for the item or screen to be in front before they return. The table of journeys feeds
 * one test, which opens the list, runs the journey, leaves the count and compares the recorded
 * quantities with those on paper. Two more tests cover items without a quantity and counts that
 * nobody changed.
 */
import { expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { screens } from '@/core/screens/screens'
import { answer, backEnd, enterStore, front, open, opened, reads, tap, told } from '@/tests/test-kit'
import { enter, itemNamed } from '@/tests/test-steps'
import { shelfLabelOf } from '../../../../../simulator/store/item'
import type { EditInventoryController } from '../edit-inventory.controller'

/** Items of one department, with their barcodes. The toilet paper is in a bin that is not capped. */
const items = {
  tissues: ['Facial Tissues', '070130105159'],
  napkins: ['Napkins White', '070130107890'],
  toiletPaper: ['Toilet Paper Mega Roll', '070130102417'],
} as const
type Name = keyof typeof items

/**
 * The count is missing while an item is being looked up, so `isInFront` polls until it is there
 * and has the right name.
 */
const inFront = () => front<typeof EditInventoryController>('edit-inventory').count
const isInFront = (name: Name) =>
  vi.waitFor(() => expect(inFront()?.info.description).toBe(items[name][0]), 3000)

/**
 * `changes` is spread last, so a test can add a division or items, or replace the features.
 */
async function enterCounts(changes: object = {}) {
  const features = ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-MULTI-SKU-COUNTS', '@UA-COUNT-AT-ITEMLEVEL']
  await enterStore({ features, ...changes })
  await openList()
}

async function openList() {
  await open('multi-sku-counts', { dept: '13' })
  await reads('Facial Tissues')
}

/** Waits until nothing covers the screen. */
const isReady = async () => {
  // Gives the step before one turn to put up its overlay. Otherwise the check could pass before
  // the overlay is there.
  await new Promise((resolve) => setTimeout(resolve))
  await vi.waitFor(() => expect(document.querySelector('.waiting')).toBeNull())
}

async function scan(...names: Name[]) {
  for (const name of names) await scanLabel(name, items[name][1], 'LABEL-TYPE-UPCA')
}

/**
 * Names the item without being a piece of it, so it opens the item but adds nothing to the
 * quantity.
 */
const scanShelf = (name: Name) =>
  scanLabel(name, shelfLabelOf(itemNamed(items[name][0])), 'LABEL-TYPE-CODE128')

async function scanLabel(name: Name, label: string, type: string) {
  await isReady()
  scanner.scanReceived(label, type)
  await isInFront(name)
}

async function addCases(cases: string) {
  await tap('Add More')
  await enter(cases, '.dialog')
  await tap('ADD')
}

async function update() {
  await isReady()
  await tap('Update')
  await opened('multi-sku-counts')
  await reads('In Progress')
}

async function goBack() {
  void screens.back()
  await opened('multi-sku-counts')
}

/** Scans an item of another department, looks at its information, and goes back. */
async function lookAtOats() {
  await isReady()
  scanner.scanReceived('012345678905', 'LABEL-TYPE-UPCA')
  expect(await answer('Yes')).toBe('Different Department')
  await opened('item-lookup')
  await screens.back()
}

/** A customer asks for something, and the associate comes back by the menu. */
async function helpCustomer() {
  await screens.go('item-lookup', {}, { startsTask: true })
  await screens.go('main-sales-floor-tool', {}, { startsTask: true })
  await openList()
}

/**
 * Does what a manager's approval does to the record: the pending quantity becomes the one on hand,
 * and a negative one means that nothing is pending.
 */
function approve(name: Name) {
  const item = itemNamed(items[name][0])
  Object.assign(item, { onHandQty: item.pendingSalesFloorCountQty, pendingSalesFloorCountQty: -999 })
}

/**
 * What the associate has found of each item. A name that is left out must have no sales-floor
 * quantity in the store.
 */
type Paper = Partial<Record<Name, number>>

test.each<[what: string, count: () => Promise<unknown>, paper: Paper]>([
  [
    'the first piece is found again later',
    () => scan('tissues', 'napkins', 'napkins', 'tissues', 'tissues'),
    { tissues: 3, napkins: 2 },
  ],
  ['items in turn', () => scan('tissues', 'napkins', 'tissues', 'napkins'), { tissues: 2, napkins: 2 }],
  [
    'a loose piece and two cases of ten',
    async () => {
      // The scanned piece has no quantity yet, but it must be included when cases are added: 2 ×
      // 10 + 1 = 21.
      await scan('tissues')
      await addCases('2')
    },
    { tissues: 21 },
  ],
  [
    'detours to the item screen, to the list and by the menu',
    async () => {
      // Both items are scanned once before the detours and once after. The round must remember the
      // first pieces across screens to get to 2.
      await scan('tissues')
      await lookAtOats()
      await scan('napkins')
      await goBack()
      await helpCustomer()
      await scan('tissues', 'napkins')
    },
    { tissues: 2, napkins: 2 },
  ],
  [
    'more of an item whose count was approved at once',
    async () => {
      await scan('napkins', 'napkins', 'napkins')
      await update()
      await reads('SF: 3')
      await scan('napkins', 'napkins', 'tissues', 'tissues', 'napkins')
    },
    { tissues: 2, napkins: 6 },
  ],
  [
    'more of an item whose count a manager has approved',
    async () => {
      // The second visit starts from the pending 2 and gets to 3. After the approval nothing is
      // pending, so the last scan goes on from the 3 that the round has counted, not from 1.
      await scan('tissues', 'tissues')
      await update()
      await scan('tissues')
      await update()
      approve('tissues')
      await scan('tissues')
    },
    { tissues: 4 },
  ],
  [
    'shelf labels, which are no pieces',
    async () => {
      await scanShelf('tissues')
      await scan('tissues', 'tissues')
      await scanShelf('tissues')
      await scanShelf('napkins')
      await scan('napkins', 'napkins')
    },
    { tissues: 2, napkins: 2 },
  ],
  [
    'an item in a bin that is not capped',
    () => scan('toiletPaper', 'toiletPaper', 'tissues', 'tissues'),
    { toiletPaper: 2, tissues: 2 },
  ],
])('the store has what was found: %s', async (_, count, paper) => {
  await enterCounts()
  await count()
  // Not awaited, because leaving with an unsent count asks first, and the next line gives the
  // answer. "Yes" sends the last item's count, which the comparison needs.
  void screens.back()
  await answer('Yes')
  await opened('multi-sku-counts')
  const counted = Object.entries(items).map(([name, [item]]) => [name, itemNamed(item).count!.salesFloorQty])
  expect(Object.fromEntries(counted)).toEqual({
    tissues: undefined,
    napkins: undefined,
    toiletPaper: undefined,
    ...paper,
  })
})

test('an item that was scanned but not counted is named, also on leaving', async () => {
  await enterCounts()
  // One scan leaves an item without a quantity, so the scan of the napkins submits nothing for the
  // tissues and only names them.
  await scan('tissues', 'napkins')
  expect(told()).toBe('Not Counted – Facial Tissues')
  await goBack()
  expect(told()).toBe('Not Counted – Napkins White')
})

test.each(['1', '18'])(
  'a count that was approved is only sent again if it was changed, division %s',
  async (division) => {
    // The item is opened by a tap, so no scanned unit is added to the 3. Neither going back nor
    // scanning another item may send it.
    await enterCounts({ division, items: [{ upc: '07013010789', count: { salesFloorQty: 3 } }] })
    await tap(/Napkins White/)
    await isInFront('napkins')
    expect(inFront()!.salesFloorQty).toBe(3)
    await goBack()
    await tap(/Napkins White/)
    await isInFront('napkins')
    await scan('tissues')
    expect(backEnd.sent('workCountException')).toEqual([])
  },
)
