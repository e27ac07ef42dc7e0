/*
 * Drives the aisle, pre-work, print, printer setup and reprint screens with taps and broadcast
 * scans, against a simulated back end. A test fills the store by `enter`, then opens the print tab
 * through `openGroup` or directly, and acts on it. Outcomes are judged by the toast, by the text
 * on the screen, and by the requests that the back end has received, in their order. Replies are
 * spoiled or held before the tap or scan that causes the request, because they apply to the next
 * request of that operation.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { hardwareKey } from '@/core/device/hardware-key'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import { getCurrentSettings } from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'
import {
  answer,
  backEnd,
  choose,
  enterStore,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { soapReply } from '../../../../simulator/back-end/soap'
import { setPrintsByItself } from '../services/business-services/price-changes-label.business-service'

const aisle = { deptNum: '5', aisle: '3', aisleZone: 'A' }
/**
 * Peas, Pizza and Berries stand in section 1 at positions 1 to 3, and Fish alone in section 2 at
 * position 4. So the print tab shows two boxes when both sections have changes, and ticking the
 * first one leaves Fish out.
 */
const places = ['1', '1', '1', '2'].map((section, number) => ({
  zone: 'A',
  aisle: '3',
  section,
  modular: { planId: '1', category: '5', section, position: String(number + 1) },
}))
/**
 * With 12 on hand and the 4 in the backroom that `items` adds, 8 pieces are left on the sales
 * floor. The test of the sticky labels relies on this number.
 */
const peas = { upc: '07000000001', itemNbr: '501', acctDeptNbr: '5', description: 'Peas', onHandQty: 12 }
/**
 * The UPC ends with the place of the item, counted from 1, so `change(2)` belongs to Pizza, whose
 * item number is 502.
 */
const items = ['Peas', 'Pizza', 'Berries', 'Fish'].map((description, number) => ({
  ...peas,
  upc: `0700000000${number + 1}`,
  itemNbr: String(501 + number),
  description,
  backroomQty: 4,
  salesFloor: [places[number]!],
}))

/**
 * `more` is spread last, so a test can replace any default, even the UPC that is derived from the
 * number.
 */
const change = (number: number, more: object = {}) => ({
  id: String(number),
  upc: `0700000000${number}`,
  exception: 'PRICE_CHANGE',
  workType: 'PC',
  screenActionCode: 'PRT',
  retailGroup: '1',
  newRetail: 9,
  ...more,
})

const enter = (...pendingPriceChanges: object[]) => enterStore({ items, pendingPriceChanges })
/**
 * Gives the content of the first matching element in each request, in the order sent, or undefined
 * where a request lacks it. The pattern has no opening bracket, so it also matches an element
 * whose name merely ends with `element`.
 */
const sent = (operation: string, element: string) =>
  backEnd.sent(operation).map(({ body }) => new RegExp(`${element}>([^<]*)`).exec(body)?.[1])

/** Opens the print tab and sets up a printer for its first retail group. */
async function openGroup(label = 'SHELF LABEL') {
  // The aisle list is opened first so that it lies behind the tabs, where a completed aisle leads
  // back to. There is no tap between the pre-work and the print tab: with nothing to count, the
  // one gives way to the other.
  await open('price-changes-aisles', { deptNum: '5', deptName: 'FROZEN' })
  await reads('A-3')
  await open('price-changes-pre-work-tab', aisle)
  await opened('price-changes-print-tab', aisle)
  await reads('Regular Retail')
  document.querySelector<HTMLElement>('.screen:last-of-type .list button')!.click()
  await setUp(label)
  await opened('price-changes-print-tab')
  await reads('ACTIVATE SELECTED')
}

/**
 * Every label but "No Label" needs a printer, which is linked by scanning its address. The same
 * address is expected later in the activation requests.
 */
async function setUp(label: string) {
  await opened('price-changes-printer-setup', { retailGroupDescription: 'Regular Retail' })
  await choose(label)
  if (label !== 'No Label') broadcast('scanned', '00A0F8123456')
  await tap('Next')
}

/**
 * One entry for each section, in the order of the list. The reprint screen has elements with the
 * role of a checkbox instead, which this doesn't find.
 */
const boxes = () =>
  [...document.querySelectorAll<HTMLInputElement>('[type=checkbox]')].map(({ checked }) => checked)
const tick = (place: number) => document.querySelectorAll<HTMLInputElement>('[type=checkbox]')[place]!.click()

describe('activating the ticked sections', () => {
  test('activates one item after the other, and completes the aisle', async () => {
    // The fifth change belongs to an item in another aisle. It keeps the aisle list from being
    // empty, so the test can see A-5 there after A-3 is completed.
    const elsewhere = change(5, { upc: '07005010241' })
    await enter(change(1), change(2, { workType: 'AE' }), change(3, { workType: 'DI' }), elsewhere)
    await openGroup()
    await tap('ACTIVATE SELECTED')
    expect(told()).toBe('No modular section selected')
    tick(0)
    await tap('ACTIVATE SELECTED')
    await expect.poll(told).toBe('Aisle completed.')
    await opened('price-changes-aisles')
    await reads('A-5')
    // The three work types are split over two operations: two requests go to the regular one, and
    // one to the temporary one. The earlier tap without a ticked section has added none.
    expect(sent('activatePriceChange', 'Action')).toEqual(['HO_ACTIVATE', 'HO_ACTIVATE'])
    expect(sent('activateTempPriceChange', 'Action')).toEqual(['ACTIVATE'])
    expect(sent('activatePriceChange', 'labelType')).toEqual(['1', '1'])
    expect(sent('activatePriceChange', 'PrinterMACAddress')).toEqual(['00A0F8123456', '00A0F8123456'])
  })

  test('stops when the printer is lost, and the activated items can be printed again', async () => {
    await enter(change(1), change(2), change(3), change(4))
    // This gives Peas a second place in the same section, at position 2, next to its own position
    // 1.
    backEnd.store.items.find(({ upc }) => upc === '07000000001')!.salesFloor.push(places[1]!)
    await openGroup()
    tick(0)
    const error = { code: 503, description: 'no printer', success: 'false' }
    // The spoiled replies are used up in order: the first lets Peas through, and the second
    // reports the lost printer for Pizza. Berries would be the third request, so a count of two
    // proves that the run has stopped.
    backEnd.spoilNext(Promise.resolve(), 'activatePriceChange')
    backEnd.spoilNext(soapReply({ activatePriceChangeResponse: { error } }), 'activatePriceChange')
    await tap('ACTIVATE SELECTED')
    await expect.poll(told).toMatch('Pizza: Printer signal has been lost')
    expect(backEnd.sent('activatePriceChange')).toHaveLength(2)
    expect(boxes()).toEqual([true, false])

    await tap('More')
    await tap('Reprint Labels')
    // The new price of this item is active, although its label was not printed.
    await reads(/Peas.*Pizza/)
    expect(textInSight()).not.toContain('Berries')
    await tap('REPRINT SELECTED ITEMS')
    // Peas gets a label for each of its two places, 0001 and 0002, and Pizza gets 0002 for its
    // only one.
    await expect.poll(() => sent('printLabel', 'sequenceNumber')).toEqual(['0001', '0002', '0002'])
  })

  test('offers the activated items for a reprint, and the boxes show which are chosen', async () => {
    await enter(change(1), change(2), change(3), change(4))
    await openGroup()
    tick(0)
    await tap('ACTIVATE SELECTED')
    await expect.poll(told).toBe('Selected modular sections completed.')
    await tap('More')
    await tap('Reprint Labels')
    await reads('All Items')
    // Box 0 stands for all items, and boxes 1 to 3 for Peas, Pizza and Berries. Fish is missing
    // because its section was not activated.
    const boxes = [...document.querySelectorAll<HTMLElement>('.screen:last-of-type [role=checkbox]')]
    const tapOn = async (place: number) => {
      boxes[place]!.click()
      await nextTick()
      // Collects the places of the checked boxes. An unchecked box yields an empty array, which
      // `flatMap` drops. The state can be read only after `nextTick`, when Vue has rendered the
      // change.
      return boxes.flatMap(({ ariaChecked }, place) => (ariaChecked === 'true' ? place : []))
    }
    expect(await tapOn(0)).toEqual([0])
    // Choosing a single item takes the tick from "All Items". Once the third item is chosen as
    // well, the three ticks turn into the one for all, and tapping an item then leaves just that
    // item chosen.
    expect(await tapOn(1)).toEqual([1])
    expect(await tapOn(2)).toEqual([1, 2])
    expect(await tapOn(3)).toEqual([0])
    expect(await tapOn(3)).toEqual([3])
    expect(await tapOn(3)).toEqual([])
    const reprint = [...document.querySelectorAll<HTMLButtonElement>('.screen:last-of-type footer button')]
    expect(reprint.map(({ disabled }) => disabled)).toEqual([true])
    expect(await tapOn(3)).toEqual([3])
    await tap('REPRINT SELECTED ITEMS')
    await expect.poll(() => sent('printLabel', 'sequenceNumber')).toEqual(['0003'])
  })

  test('stops when the associate cancels', async () => {
    await enter(change(1), change(2))
    await openGroup()
    tick(0)
    // The request gets no reply, so the progress stays at 0% until the tap on "Cancel". The store
    // may have received the request, which is why the message speaks of doubt and not of failure.
    backEnd.spoilNext('silence', 'activatePriceChange')
    await tap('ACTIVATE SELECTED')
    await reads('Activating (0%)')
    expect(hardwareKey.isTaken()).toBe(true)
    await tap('Cancel')
    await expect.poll(told).toMatch('Peas: this may have been recorded')
    expect(backEnd.sent('activatePriceChange')).toHaveLength(1)
  })

  describe('when another associate takes over the device', () => {
    afterEach(() => void vi.useRealTimers())

    /** The next associate signs in while the first of three items is being activated. */
    async function handOver(label?: string) {
      // The reply is held before the tap, so the first activation is surely still under way when
      // the next associate signs in. The sign-in is not awaited here: the caller first releases
      // the reply with the returned function, and then waits for `nextIsIn`.
      await enter(change(1), change(2), change(3))
      setPrintsByItself(false)
      await openGroup(label)
      tick(0)
      const goOn = backEnd.hold('activatePriceChange')
      await tap('ACTIVATE SELECTED')
      await expect.poll(() => backEnd.sent('activatePriceChange')).toHaveLength(1)
      void user.updateUser({ userId: 'next' })
      return goOn
    }
    const nextIsIn = () => expect.poll(() => user.getUser().userid).toBe('next')

    test('still activates the last item', async () => {
      const { userid } = user.getUser()
      const goOn = await handOver()
      goOn()
      await nextIsIn()
      // All three requests carry the first associate's id, although two of them are sent after the
      // next one has asked to sign in.
      expect(sent('activatePriceChange', 'userId')).toEqual([userid, userid, userid])
    })

    test('still activates an item that was just scanned', async () => {
      await enter(change(1), change(2))
      await openGroup()
      await handOverDuring('scanPointPriceChangeDetails', () => broadcast('scanned', '07000000002'))
      expect(sent('activatePriceChange', 'priceChangeID')).toEqual(['2'])
    })

    test('stops before the first item whose labels need a question', async () => {
      // The first activation was already sent when the sign-in began, so it is the only one. Its
      // own labels are not printed either, because nobody is there to answer the question.
      const goOn = await handOver('1x1LABEL')
      goOn()
      await nextIsIn()
      expect(sent('activatePriceChange', 'priceChangeID')).toEqual(['1'])
      expect(backEnd.sent('printLabel')).toEqual([])
    })

    test('continues for no longer than 15 seconds', async () => {
      // `shouldAdvanceTime` lets the fake clock also move with real time, so polling goes on. Ten
      // seconds pass on the held first request and fifteen on the second, which is never answered.
      // By then the next associate is in, and five more seconds bring neither a third request nor
      // a message.
      vi.useFakeTimers({ shouldAdvanceTime: true })
      const goOn = await handOver()
      await vi.advanceTimersByTimeAsync(10_000)
      backEnd.spoilNext('silence', 'activatePriceChange')
      goOn()
      await vi.advanceTimersByTimeAsync(15_000)
      await nextIsIn()
      await vi.advanceTimersByTimeAsync(5_000)
      expect(sent('activatePriceChange', 'priceChangeID')).toEqual(['1', '2'])
      expect(told()).toBeUndefined()
    })
  })

  test('does not repeat an activation whose reply was lost', async () => {
    await enter(change(1), change(2), change(3), change(4))
    await openGroup()
    tick(0)
    backEnd.spoilNext(Promise.resolve(), 'activatePriceChange')
    // The second activation reaches the store, but its reply is lost. Section 1 still needs just
    // three requests, so the one for Fish below is the fourth; a repeated activation would make it
    // the fifth.
    backEnd.spoilNext('unheard', 'activatePriceChange')
    await tap('ACTIVATE SELECTED')
    await expect.poll(told).toBe('Selected modular sections completed.')

    // The new price is active, but the reply is lost because the printer hangs. The label can be printed again.
    await tap('EXPAND ALL')
    backEnd.spoilNext('unanswered', 'activatePriceChange')
    // The search is limited to the scrolled content, since the header has a "More" of its own.
    await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
    await tap('Activate')
    await expect.poll(() => backEnd.sent('activatePriceChange')).toHaveLength(4)
    await tap('Cancel')
    await expect
      .poll(told)
      .toMatch('Fish: this may have been recorded. Check before you do it again: Reprint')
    await tap('More')
    await tap('Reprint Labels')
    await reads(/Peas.*Pizza.*Berries.*Fish/)
    await tap('REPRINT SELECTED ITEMS')
    await expect.poll(() => sent('printLabel', 'sequenceNumber')).toContain('0004')
  })

  test('shows the outcome to an associate who followed a link, without leading back', async () => {
    await enter(change(1), change(2), change(4))
    await openGroup()
    tick(0)
    const error = { code: 503, description: 'no printer', success: 'false' }
    backEnd.spoilNext(soapReply({ activatePriceChangeResponse: { error } }), 'activatePriceChange')
    await tap('ACTIVATE SELECTED')
    await screens.go('price-changes-departments')
    await expect.poll(told).toMatch('Peas: Printer signal has been lost')

    await screens.back()
    // Peas has left the list although its label failed, because its new price is active. Pizza and
    // Fish remain.
    await reads(/PRINT ?2/)
    backEnd.spoilNext(Promise.resolve(), 'activatePriceChange')
    broadcast('scanned', '07000000002')
    // The request must be on its way before the screen is left; otherwise the test wouldn't show
    // what happens to a running activation.
    await expect.poll(() => backEnd.sent('activatePriceChange').length).toBe(2)
    await screens.go('price-changes-departments')
    await expect.poll(told).toBe('Item activated')
    expect(screens.front!.state).toBe('price-changes-departments')
  })

  test('removes activated items from the list even if it can’t be reloaded', async () => {
    await enter(change(1), change(4))
    await openGroup()
    tick(0)
    // Only the reload after the activation fails. The list must then drop Peas by itself, which
    // leaves one unticked box for the section of Fish.
    backEnd.spoilNext({ status: 500 }, 'getPendingPriceChangeDetails')
    await tap('ACTIVATE SELECTED')
    await expect.poll(told).toMatch('Failed to load items')
    expect(boxes()).toEqual([false])
    expect(textInSight()).toMatch(/PRINT ?1/)
  })

  test('needs a label where the law asks for one', async () => {
    const newLabel = { exception: 'LABEL_CHANGE', workType: 'LC' }
    // One item that requires a label is enough to refuse the whole selection: nothing is sent for
    // the second item either.
    await enter(change(1, { ...newLabel, labelRequired: 'true' }), change(2, newLabel))
    await openGroup('No Label')
    tick(0)
    await tap('ACTIVATE SELECTED')
    await expect.poll(told).toBe('Compliance Label Changes found. Cannot use "No Label"')
    expect(backEnd.sent('printLabelChange')).toEqual([])
  })

  test('prints a sticky label for each piece on the sales floor', async () => {
    await enter(change(1), change(2), change(4))
    await openGroup('1x1LABEL')
    tick(0)
    await tap('ACTIVATE SELECTED')
    // Each item has 12 on hand less 4 in the backroom, which makes 8 labels. They are printed by a
    // separate request after the activation.
    await expect.poll(() => sent('printLabel', 'amount')).toEqual(['8', '8'])
    expect(sent('activatePriceChange', 'labelType')).toEqual(['-1', '-1'])

    await tap('More')
    await tap('Disable Auto Print')
    // Section 1 is gone from the list by now, so the first box belongs to the section of Fish. Its
    // labels wait for the answer to a question, and make the third print request.
    tick(0)
    await tap('ACTIVATE SELECTED')
    expect(await answer('PRINT')).toBe('Print: 1x1LABEL')
    await expect.poll(told).toBe('5 FROZEN Completed')
    expect(sent('printLabel', 'amount')).toHaveLength(3)
  })
})

test('a scanned item is activated once its printer is set up', async () => {
  await enter(change(1), change(2), change(4))
  await open('price-changes-print-tab', aisle)
  await reads('Regular Retail')
  broadcast('scanned', '07000000001')
  await setUp('SHELF LABEL')
  await expect.poll(told).toBe('Item activated')
  broadcast('scanned', '07000000002')
  await expect.poll(() => sent('activatePriceChange', 'priceChangeID')).toEqual(['1', '2'])
  // Berries has no price change, so the scan ends in a dialog and activates nothing.
  broadcast('scanned', '07000000003')
  expect(await answer('OK')).toBe('No Price Change Waits Here')
  const error = { code: 400, description: 'Markdown is automatic', success: 'false' }
  backEnd.spoilNext(soapReply({ anyName: { error } }), 'scanPointPriceChangeDetails')
  broadcast('scanned', '07000000004')
  await expect.poll(told).toBe('Markdown is automatic')

  broadcast('scanned', '07092010515')
  await expect.poll(told).toBe('Price change in another department. Cannot activate.')
  // Forgetting the chosen labels makes the next scan ask for the printer setup again. Cancelling
  // it gives up the scanned item, so the requests stay at the two from the first scans.
  getCurrentSettings().priceLabels = {}
  broadcast('scanned', '07000000004')
  await opened('price-changes-printer-setup')
  await tap('Cancel')
  await expect.poll(told).toBe('Set up a printer to activate scanned items.')
  await opened('price-changes-print-tab')
  expect(backEnd.sent('activatePriceChange')).toHaveLength(2)
})

test('the back key keeps what was chosen in the printer setup, and “Cancel” gives it up', async () => {
  await enter(change(1), change(2))
  await open('price-changes-print-tab', aisle)
  await tap(/Regular Retail/)
  await choose('SHELF LABEL')
  broadcast('scanned', '00A0F8123456')
  // Unlike "Cancel", the back key keeps the label and the printer, so the group can be activated
  // at once.
  screens.pressBack()
  await reads(/SHELF LABEL.*ACTIVATE SELECTED/)
  await tap('More')
  await tap('Printer Setup')
  await choose('PEG LABEL')
  await tap('Cancel')
  await reads(/SHELF LABEL.*ACTIVATE SELECTED/)
})

test('an item that was counted from one tab leaves the other tab, too', async () => {
  const toCount = { exception: 'NEED_TO_COUNT', screenActionCode: 'UCNT' }
  await enter(change(1, toCount), change(2), change(4, toCount))
  getCurrentSettings().printer = '00A0F8123456'
  await open('price-changes-pre-work-tab', aisle)
  await reads(/Peas.*Fish/)
  await tap(/PRINT/)
  await opened('price-changes-print-tab')
  await reads('Regular Retail')
  broadcast('scanned', peas.upc)
  await opened('edit-inventory')
  // Stands in for a count that was completed on the inventory screen: the store no longer lists
  // the change of Peas. The pre-work tab had loaded both items before, and must show only Fish
  // now.
  backEnd.store.pendingPriceChanges.shift()
  await screens.back()
  await opened('price-changes-print-tab')
  await tap(/PRE-WORK/)
  await opened('price-changes-pre-work-tab')
  await reads(/PRE-WORK ?1/)
  expect(textInSight()).not.toContain('Peas')
})
