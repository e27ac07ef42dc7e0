/*
 * Drives the details screen through its page: the tests type into fields, tap buttons and send
 * scans, then check the messages and what onSaved receives. The helpers below build items and open
 * the screen with a default task, so a test names just the details it depends on. Further tests
 * pin down the rules by view for shown counts, editing and badges, and the logging of the render
 * time.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { LoggingServices } from '@/back-end/operations/logging'
import { scanner } from '@/core/device/scanner'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { answer, edit, enterStore, front, open, reads, tap, told, type } from '@/tests/test-kit'
import type { ComparedItemInfo } from '../../common/counted-items'
import { openAuditScreen } from '../../common/render-time'
import { badgeOf } from '../widgets/inv-audit-discrepancy-edit/shown-counts'
import type { AnnualAuditEditDetailsController } from './annual-audit-edit-details.controller'
import type { CountDetails } from './count-details'

/**
 * The first count is 5 and the second 3 unless a test overrides them, so an expected 3 below is an
 * untouched second count.
 */
const item = (upc: number, more: Partial<ComparedItemInfo> = {}): ComparedItemInfo => ({
  gtin: upc * 10 + 1,
  upc,
  desc: `Item ${upc}`,
  first: { inventoryCount: 5 },
  second: { inventoryCount: 3 },
  countSequence: [1],
  ...more,
})

/**
 * A corrected count carries both fields, unlike the second count that item builds. That difference
 * shows in the expectations whether a row was changed.
 */
const counts = (count: number) => ({ inventoryCount: count, financialCount: count })

/**
 * Department 7 matters for the rows below that carry another department number.
 */
const task = { location: '12', departmentId: 7, fixtureType: 'ENDCAP' }
const openDetails = (details: Partial<CountDetails>) =>
  open<typeof AnnualAuditEditDetailsController>('annualAuditEditDetails', {
    details: { view: 'recountDesc', task, items: [], ...details },
  })

const fields = () => [...document.querySelectorAll<HTMLInputElement>('.counted input')]
const button = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!

beforeEach(() => enterStore())

test('a corrected count is passed on when it is saved; only whole numbers up to 9999 are valid', async () => {
  const onSaved = vi.fn()
  // The expected count of the second item, which nobody edits: it must come back without a
  // financialCount.
  const { second } = item(2)
  await openDetails({ items: [item(1), item(2)], onSaved })
  const [field] = fields()
  for (const [wrong, why] of [
    ['2.5', 'Pieces are whole numbers'],
    ['10000', 'Maximum: 9999'],
  ] as const) {
    await type(field!, wrong)
    // Typing a wrong count is enough to disable SAVE. The message appears once the field loses
    // focus.
    expect(button('SAVE').disabled).toBe(true)
    field!.dispatchEvent(new Event('blur'))
    expect(told()).toBe(`Invalid Qty\n${why}`)
  }
  await type(field!, '7')
  button('SAVE').click()
  expect(onSaved).toHaveBeenCalledWith([
    expect.objectContaining({ second: counts(7) }),
    expect.objectContaining({ second }),
  ])
})

test('a scan that ends a wrong entry leaves the message about it', async () => {
  await openDetails({ items: [item(1), item(2)] })
  await type(fields()[0]!, '2.5')
  // Item 2 is in the list, so the scan itself is not refused, and the last message must still be
  // the one about 2.5.
  scanner.scanReceived('2', '')
  expect(toasts.at(-1)).toMatchObject({ message: 'Invalid Qty\nPieces are whole numbers', isFading: false })
})

test.each(['audit', 'recount', 'recountDesc'] as const)(
  '%s: an emptied field gets its old count back; only a typed 0 means 0',
  async (view) => {
    const onSaved = vi.fn()
    const items = [item(1), item(2), item(3)]
    await openDetails({ view, items, onSaved })
    const [left, open, none] = fields()
    // Two fields are emptied, but only the first one gets a blur. The second stays open, to prove
    // that saving restores it too.
    for (const field of [left!, open!]) await edit(field, '', 0)
    left!.dispatchEvent(new Event('blur'))
    await vi.waitFor(() => expect(left!.value).toBe('3'))
    await type(none!, '0')
    await tap('SAVE')
    // The first two items come back equal to what went in, still without a financialCount. The
    // third has a real 0, which shows that 0 is not treated as empty.
    expect(onSaved).toHaveBeenCalledWith([items[0], items[1], { ...items[2], second: counts(0) }])
  },
)

test('EXIT discards unsaved corrections after a confirmation', async () => {
  const onSaved = vi.fn()
  await openDetails({ items: [item(1)], onSaved })
  // Not awaited, because going back waits for the dialog that the next line answers.
  void screens.pressBack()
  expect(await answer('CANCEL')).toBe('Exit?')
  expect(screens.front?.state).toBe('annualAuditEditDetails')
  void screens.pressBack()
  await answer('EXIT')
  // The screen closes some time after the tap, so the check is repeated until it holds.
  await vi.waitFor(() => expect(screens.front?.state).not.toBe('annualAuditEditDetails'))
  expect(onSaved).not.toHaveBeenCalled()
})

test('which counts show, and which can be corrected, depends on the task', async () => {
  const rows = async (details: Partial<CountDetails>) =>
    (await openDetails(details)).rows.map(({ first, count, edit }) => [first, count, edit])
  // One item with a mismatch, one from department 14 while the task is for 7, and one whose counts
  // are both 0.
  const items = [
    item(1, { type: 'Mismatch', taskType: 'RECOUNTRELEASE' }),
    item(2, { type: 'Match', upcDeptNbr: 14 }),
    item(3, { first: { inventoryCount: 0 }, second: { inventoryCount: 0 } }),
  ]
  // In a recount the first count shows for the matching item but is hidden for the others. A
  // second count of 0 shows as an empty field, and the item from department 14 cannot be edited.
  expect(await rows({ items, view: 'recount' })).toEqual([
    [undefined, 3, 'open'],
    [5, 3, 'refused'],
    [undefined, '', 'open'],
  ])
  // Here the first counts show in all three rows, while the empty field and the refused row stay
  // as in a recount.
  expect(await rows({ items, view: 'recountDesc' })).toEqual([
    [5, 3, 'open'],
    [5, 3, 'refused'],
    [0, '', 'open'],
  ])
  // An audit shows 0 as 0 and lets the item from department 14 be edited.
  expect(await rows({ items: items.slice(1), view: 'audit' })).toEqual([
    [5, 3, 'open'],
    [0, 0, 'open'],
  ])
  // The first counts are hidden as in a recount, but no row can be edited.
  expect(await rows({ items, view: 'inventoryStatus' })).toEqual([
    [undefined, 3, 'closed'],
    [5, 3, 'closed'],
    [undefined, '', 'closed'],
  ])
})

// The last two cases both have autoAdded N: it gives a plus in recountDesc and no badge in
// inventoryStatus.
test.each([
  ['recountDesc', { type: 'Mismatch', taskType: 'RECOUNTRELEASE' }, 'warning'],
  ['inventoryStatus', { type: 'Match', taskType: 'RECOUNT' }, 'refresh'],
  ['recountDesc', { type: 'Match', autoAdded: 'N' }, 'plus'],
  ['inventoryStatus', { autoAdded: 'N' }, undefined],
] as const)('%s: the badge of %j is %s', (view, more, sign) => {
  expect(badgeOf(item(1, more), view)).toBe(sign)
})

test('the usage log has the time in which the details appeared, without the time spent on cross-references', async () => {
  const log = vi.spyOn(LoggingServices, 'LogEvent')
  // Counts the log calls for this page alone, since opening the cross-references may log others.
  const times = () => log.mock.calls.filter(([{ page }]) => page === 'Edit Details').length
  const details: CountDetails = { view: 'inventoryStatus', task, items: [item(1, { itemNbr: 7 })] }
  await openAuditScreen('annualAuditEditDetails', { details })
  await vi.waitFor(() => expect(times()).toBe(1))
  const { rows, showCrossReferences } =
    front<typeof AnnualAuditEditDetailsController>('annualAuditEditDetails')
  await showCrossReferences(rows[0]!)
  expect(screens.front?.state).toBe('items-in-xref')
  await screens.back()
  // Gives the returned screen a tick to update. Without it, a second log entry could arrive after
  // the check and go unnoticed.
  await nextTick()
  expect(screens.front?.state).toBe('annualAuditEditDetails')
  expect(times()).toBe(1)
})

test('a missing item is added once, with its count; anything but a new item is refused', async () => {
  const onSaved = vi.fn()
  await openDetails({ view: 'recount', items: [item(1)], onSaved })
  const scanToAdd = async (scanned: string) => {
    await tap('ADD MISSING ITEM')
    await reads('Scan Item to add to Recounts')
    scanner.scanReceived(scanned, '')
  }
  // Item 1 is already listed, so it is refused before a quantity is asked.
  await scanToAdd('1')
  expect(await answer('OK')).toBe('Item Already Exists')
  await scanToAdd('41234567890')
  expect(await answer('OK')).toBe('Invalid Scan')
  await scanToAdd('99999')
  // A failed lookup shows a passing message, not a dialog, so there is nothing to answer before
  // the next scan.
  await vi.waitFor(() => expect(told()).toBe('Unable to find item information for UPC : 99999'))
  // A pack of twelve is counted as its single item.
  await scanToAdd('07016020241')
  await reads('Add Item To Recount')
  const quantity = document.querySelector<HTMLInputElement>('.dialog input')!
  await edit(quantity, '1.5', 0, 1)
  await tap('Add')
  expect(told()).toBe('Invalid Quantity: 1.5\nPieces are whole numbers')
  // An empty quantity has a message of its own, different from the one for a fraction.
  await edit(quantity, '', 0, 3)
  await tap('Add')
  expect(told()).toBe('Please enter a quantity greater than zero')
  // Two taps from the empty field make 2, the count expected after the save.
  await tap('Increase')
  await tap('Increase')
  expect(await answer('Add')).toBe('Add Item To Recount')
  // The pattern also checks the order: the added item stands above Item 1.
  await reads(/Lemonade Can.*NOT SCANNED.*Item 1/)
  // This number differs from the one scanned before, yet it leads to the item just added and is
  // refused as a duplicate.
  await scanToAdd('07016020242')
  expect(await answer('OK')).toBe('Item Already Exists')
  await tap('SAVE')
  const second = { inventoryCount: 2, financialCount: 2 }
  const added = expect.objectContaining({ upc: 7016020240, autoAdded: 'N', upcDeptNbr: 16, second })
  // The added item comes first, because the saved list follows the order of the rows.
  expect(onSaved).toHaveBeenCalledWith([added, expect.objectContaining({ upc: 1 })])
})

test('a scan finds the row of an item; an item that is not listed shows a message', async () => {
  const details = await openDetails({ view: 'inventoryStatus', items: [item(1), item(70)] })
  scanner.scanReceived('99', '')
  expect(told()).toBe('Item does not exist in this list.')
  // Also proves that leading zeros are ignored, as the item is listed as 70.
  scanner.scanReceived('0000070', '')
  expect(await answer('Locate In List')).toBe('Item 70')
  // Compares by identity: located must be the row itself and not the copy that the prompt was
  // given.
  expect(details.located).toBe(details.rows[1])
})
