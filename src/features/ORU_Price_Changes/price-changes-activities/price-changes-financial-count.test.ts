/*
 * Checks the financial count screen in both its forms, with a typed quantity and with scanned
 * labels, against a simulated back end. Most tests come from the pre-work tab by `openCount`,
 * while others open the screen directly to start without a printer or an earlier count. `saved`
 * and `printed` read the requests sent so far, so their lists grow during a test and show the
 * order of the saves.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { hardwareKey } from '@/core/device/hardware-key'
import { broadcast } from '@/core/events'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { getCurrentSettings } from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'

const beef = { upc: '21234500000', itemNbr: '500400000' }
const aisle = { deptNum: '4', aisle: '4', aisleZone: 'A' }

/**
 * The action code decides how the item is counted: the tests use CNT for a count by hand and SCNT
 * for one by weighed labels.
 */
const change = (screenActionCode: string, id = '7', upc = beef.upc) => ({
  id,
  upc,
  exception: 'PRICE_CHANGE',
  workType: 'PC',
  screenActionCode,
  retailGroup: '1',
  newRetail: 9,
})

/** Opens the count from the pre-work tab. */
async function openCount(screenActionCode: string) {
  // The second change remains when the beef has been submitted, so the pre-work tab isn't empty on
  // the way back. The printer set below lets a count by labels open without the setup.
  await enterStore({ pendingPriceChanges: [change(screenActionCode), change('CNT', '8', '21301700000')] })
  getCurrentSettings().printer = '00A0F8123456'
  await open('price-changes-pre-work-tab', aisle)
  await reads('Ground Beef Lean')
  document.querySelector<HTMLElement>('.item > .row')!.click()
  await opened('price-changes-financial-count')
  await reads(/Department 4/)
}

/**
 * Replaces the whole content of the field, from its start to its present length.
 */
const enter = (quantity: string) => {
  const field = document.querySelector<HTMLInputElement>('.screen:last-of-type .quantity input')!
  return edit(field, quantity, 0, field.value.length)
}
/**
 * Pairs of the quantity and the final flag, both as text. A request that failed is listed too,
 * because it was sent.
 */
const saved = () =>
  backEnd
    .sent('updatePriceChangeQuantity')
    .map(({ body }) => [/Qty>([^<]*)/.exec(body)![1], /Action>([^<]*)/.exec(body)![1]])
const printed = () => backEnd.sent('printVMLItem').map(({ body }) => /Qty>([^<]*)/.exec(body)![1])

describe('a count by hand', () => {
  beforeEach(() => openCount('CNT'))

  test('is submitted, and stays on the screen if that fails', async () => {
    await enter('12.5')
    backEnd.spoilNext({ status: 500 }, 'updatePriceChangeQuantity')
    await tap('SUBMIT COUNT')
    await expect.poll(told).toBe('Failed to submit financial count.')
    await tap('SUBMIT COUNT')
    await opened('price-changes-pre-work-tab')
    expect(told()).toBe('Submitted financial count.')
    // The first pair is the failed attempt, and the second the repeated one with the same
    // quantity.
    expect(saved()).toEqual([
      ['12.5', 'true'],
      ['12.5', 'true'],
    ])
    await expect.poll(textInSight).not.toContain('Ground Beef Lean')
  })

  test('asks about an unsaved change on every way back', async () => {
    await enter('3')
    screens.pressBack()
    expect(await answer('Yes')).toBe('Save Count?')
    await opened('price-changes-pre-work-tab')
    // Saving on the way back is not final, unlike submitting.
    expect(saved()).toEqual([['3', 'false']])
  })

  test('blocks the back key while it is submitted', async () => {
    await enter('3')
    const goOn = backEnd.hold('updatePriceChangeQuantity')
    await tap('SUBMIT COUNT')
    expect(hardwareKey.isTaken()).toBe(true)
    goOn()
    await opened('price-changes-pre-work-tab')
    expect(saved()).toEqual([['3', 'true']])
  })

  test('refuses an empty field and scans', async () => {
    await tap('SUBMIT COUNT')
    expect(told()).toBe('Invalid Quantity')
    // The old message is removed, so the next "Invalid Quantity" must come from the second tap. An
    // emptied field is refused like an untouched one, and is not sent as zero.
    toasts.length = 0
    await enter('5')
    await enter('')
    await tap('SUBMIT COUNT')
    expect(told()).toBe('Invalid Quantity')
    broadcast('scanned', '0125270101500400000')
    expect(told()).toBe('Can only scan count VML items.')
    expect(saved()).toEqual([])
  })
})

test('a count that was not started can be left without a question', async () => {
  await enterStore({ pendingPriceChanges: [change('CNT')] })
  // The item comes without a quantity and the store has none, so the empty field equals the
  // assumed zero and no question appears.
  const item = JSON.stringify({ ...beef, itemNumber: beef.itemNbr, description: 'Beef', priceChangeId: '7' })
  await open('price-changes-financial-count', { item })
  await reads(/Department 4/)
  screens.pressBack()
  await opened('landingPage')
  expect(saved()).toEqual([])
})

test('the count of a scanned item goes on from what was counted before', async () => {
  await enterStore({ pendingPriceChanges: [{ ...change('CNT'), quantity: 12.5 }] })
  await open('price-changes-pre-work-tab', aisle)
  await reads('Ground Beef Lean')
  broadcast('scanned', beef.upc)
  await opened('price-changes-financial-count')
  await reads(/Department 4/)
  expect(document.querySelector<HTMLInputElement>('.quantity input')!.value).toBe('12.50')
})

describe('a count by weighed labels', () => {
  // The weight is given in hundredths: 0125 adds 1.25 to the total.
  const label = (weight: string, itemNbr = beef.itemNbr) => `${weight}270101${itemNbr}`

  // Waits for the print request as well as the message, so the next scan can't overlap with this
  // one.
  async function scan(weight: string) {
    const count = printed().length
    toasts.length = 0
    broadcast('scanned', label(weight))
    await expect.poll(printed).toHaveLength(count + 1)
    await expect.poll(told).toBe('Updated financial count. Successfully printed new label.')
  }

  async function undo() {
    await tap('More')
    await tap('Undo Last Scan')
    expect(await answer('Yes')).toBe('Undo Last Scan?')
    await expect.poll(told).toBe('Updated financial count. Please dispose of old label.')
  }

  test('adds up the weights, prints new labels, and can undo the last scan', async () => {
    await openCount('SCNT')
    await scan('0125')
    await scan('0050')
    await undo()
    // 1.25 plus 0.5 makes 1.75, and the undo takes the 0.5 off again. Each step saves the whole
    // total, but only the scans print a label.
    expect(saved()).toEqual([
      ['1.25', 'false'],
      ['1.75', 'false'],
      ['1.25', 'false'],
    ])
    expect(printed()).toEqual(['1.25', '0.5'])

    broadcast('scanned', label('0125', '500400113'))
    expect(told()).toBe('Item scanned did not match item to count.')
    // The total is lowered to 1 by hand, so undoing the 1.25 would give -0.25. Zero is saved
    // instead and the field is emptied. These two count as equal, so "Back" asks nothing.
    await enter('1')
    await undo()
    expect(saved().slice(3)).toEqual([['0', 'false']])
    await tap('Back')
    await opened('price-changes-pre-work-tab')
  })

  test('corrects a total on the way back if a cancelled request may have saved it', async () => {
    await openCount('SCNT')
    await scan('0125')
    // The store may have 1.75 now, while the screen still shows 1.25 because the scan was not
    // confirmed. Leaving therefore asks, and "Yes" sends 1.25 again.
    backEnd.spoilNext('silence', 'updatePriceChangeQuantity')
    broadcast('scanned', label('0050'))
    await tap('Cancel')
    await expect.poll(told).toMatch('Ground Beef Lean: this may have been recorded')
    screens.pressBack()
    await reads('Your updates may not have been saved.')
    expect(await answer('Yes')).toBe('Save Count?')
    await opened('price-changes-pre-work-tab')
    expect(saved().map(([quantity]) => quantity)).toEqual(['1.25', '1.75', '1.25'])
  })

  test('keeps its total during the printer setup', async () => {
    await openCount('SCNT')
    await scan('0125')
    await tap('More')
    await tap('Printer Setup')
    await opened('price-changes-printer-setup', { retailGroupDescription: 'Variable Meat Label' })
    await tap('Next')
    await opened('price-changes-financial-count')
    await scan('0050')
    // 0.5 is added to the 1.25 from before the setup. A lost total would have saved 0.5.
    expect(saved().slice(1)).toEqual([['1.75', 'false']])
  })

  // No printer is set here, so the setup opens first. Going back from it without one closes the
  // count as well, with a message.
  test('can’t be opened without a printer', async () => {
    await enterStore({ pendingPriceChanges: [change('SCNT')] })
    const item = JSON.stringify({
      ...beef,
      itemNumber: beef.itemNbr,
      description: 'Beef',
      priceChangeId: '7',
    })
    await open('price-changes-financial-count', { item, isScanCountItem: true })
    await opened('price-changes-printer-setup')
    void screens.back()
    await opened('landingPage')
    expect(told()).toBe('Printer must be linked to work VMLs.')
  })
})
