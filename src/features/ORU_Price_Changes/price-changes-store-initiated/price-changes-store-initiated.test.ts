/*
 * Taps through the screens that give an item a store-set price or later keep, change or end one,
 * and checks them against a simulated back end. A test fills the store with one lamp, opens a
 * screen, and arranges for chosen back-end operations to fail, hang or lose their reply before the
 * tap that triggers them. It then compares the toasts, the requests sent and the price changes
 * left pending in backEnd.store. That store is shared with the simulator, so tests also edit it
 * directly to play events that the device has not heard of. Fake timers start after the screen has
 * loaded and must be switched back before later tests run.
 */
import dayjs from 'dayjs'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { user } from '@/core/user'
import { answer, backEnd, choose, edit, enterStore, open, opened, reads, tap, told } from '@/tests/test-kit'
import { linkPrinter } from '@/tests/test-steps'
import { soapReply } from '../../../../simulator/back-end/soap'

const creation = 'price-changes-store-initiated-creation'
const review = 'price-changes-store-initiated-review'
/**
 * Days count from today, so the tests hold on any date. The default format is the one found in
 * toasts and requests, while the date fields take YYYY-MM-DD.
 */
const day = (days: number, format = 'MM-DD-YYYY') => dayjs().add(days, 'day').format(format)

/** This item may be sold for 1.00 to 10.00. It cost the store 6.00. */
const lamp = { upc: '07061019999', itemNbr: '611', description: 'Lamp', retail: 10, margin: 40 }

/**
 * The overrides are spread after the lamp, so they win. The item lookup is opened first because it
 * is the screen to which a finished price change returns.
 */
async function enter(item: object = {}) {
  await enterStore({ items: [{ ...lamp, ...item }], pendingPriceChanges: [] })
  linkPrinter()
  await open('item-lookup')
}

/**
 * Goes through the landing screen as an associate would. Waiting for the item's name keeps a test
 * from typing before the item is there.
 */
async function openCreation(reason: string, item?: object) {
  await enter(item)
  await open('price-changes-store-initiated-landing', { upc: lamp.upc })
  await tap(reason)
  await opened(creation)
  await reads('Lamp')
}

/**
 * Looks in the last screen alone, because screens further down the stack may still be in the
 * document. Index 0 is the price and, for a temporary price, index 2 is the end date.
 */
const fields = () => [...document.querySelectorAll<HTMLInputElement>('.screen:last-of-type .scroll input')]
/**
 * Assigning a value from a script fires no event, so the input event is sent by hand. Without it
 * Vue would keep the old value.
 */
const set = (field: HTMLInputElement, value: string) => {
  field.value = value
  field.dispatchEvent(new Event('input', { bubbles: true }))
}
/**
 * Replaces the whole text rather than adding to it, since the field may be filled already, for
 * example with 7.00 on the review screen.
 */
const price = (value: string) => edit(fields()[0]!, value, 0, fields()[0]!.value.length)

async function create(newPrice: string) {
  await price(newPrice)
  await tap('Create Price Change')
}

/**
 * The back end answers here, but with an error code inside its reply. Passing a bare status to
 * spoilNext instead makes the request itself fail, and the code under test treats the two
 * differently.
 */
const refuse = (operation: string, code: number) =>
  backEnd.spoilNext(soapReply({ [`${operation}Response`]: { error: { code, success: 'false' } } }), operation)
/**
 * Gives one entry per request, so comparing with an array also checks how many were sent. A body
 * without the element yields undefined. Case matters: printLabel is read by userID, the other
 * operations by userId.
 */
const sent = (operation: string, element: string) =>
  backEnd.sent(operation).map(({ body }) => new RegExp(`${element}>([^<]*)`).exec(body)?.[1])
/**
 * Returns the live list, not a copy. Tests push to it or shorten it to play what happens in the
 * store.
 */
const pending = () => backEnd.store.pendingPriceChanges

/**
 * The promise is not awaited, because the switch may have to wait for work that the test itself
 * still holds back. Awaiting it before that work is released would block the test.
 */
const announceNext = () => void user.updateUser({ userId: 'next' })
const nextIsIn = () => expect.poll(() => user.getUser().userid).toBe('next')

// The rejection reason blocks clearance alone: the same landing screen must still lead on to a
// temporary price.
test('a reason that the back end refuses does not open the next screen', async () => {
  await enter()
  await open('price-changes-store-initiated-landing', {
    upc: lamp.upc,
    storeClearanceRejectionReason: 'cannotCreatePCOnAutomatedMarkDownItem',
  })
  await tap('To Put on Clearance')
  expect(told()).toBe('Cannot Create Price Change on Automated Markdown Item')
  await tap('To Put on Temp Price Action')
  await opened(creation)
})

describe('putting an item on clearance', () => {
  // Runs after a failed test as well, so a fake clock can't leak into the next one.
  afterEach(() => void vi.useRealTimers())

  const begin = (item?: object) => openCreation('To Put on Clearance', item)

  // 0.99 and 10.01 lie one cent outside the limits of 1.00 and 10.00. A price that is too low
  // opens a dialog, which must be answered before the next entry; one that is too high gives a
  // toast.
  test('accepts a price between the lowest and the highest', async () => {
    await begin()
    await create('0.99')
    await reads('New Price must be at least 1.00. To dispose, please use Markdown to Zero App')
    await answer('OK')
    await create('10.01')
    expect(told()).toBe('New Price cannot be more than 10.00')
    // Both refusals must come before anything is sent, otherwise a price change would be left
    // pending.
    expect(backEnd.sent('createPriceChange')).toEqual([])

    await create('3')
    await opened('item-lookup')
    expect(told()).toBe('Price Change activated')
    expect(sent('createPriceChange', 'newSellPrice')).toEqual(['3.00'])
    expect(sent('createPriceChange', 'pricingEventNumber')).toEqual(['2030'])
    expect(sent('activatePriceChange', 'Action')).toEqual(['SIC_ACTIVATE'])
  })

  // Code 503 in the reply to the activation means that the price is active and just the label is
  // missing. The price change must therefore not be deleted as it is after other failures.
  test('succeeds even if the label can’t be printed', async () => {
    await begin()
    refuse('activatePriceChange', 503)
    await create('3')
    expect(await answer('OK')).toBe('Failed to Print Label')
    await opened('item-lookup')
    expect(backEnd.sent('deletePriceChange')).toEqual([])
  })

  // Given to the item in the simulated store, this makes the price change stop at the count screen
  // before it is activated.
  const countFirst = { screenActionCode: 'CNT', countReason: 'PRICE_CHANGE_COUNT_RULE1' }

  test('waits for a count if one is needed', async () => {
    await begin({ priceChange: { countFirst } })
    await create('3')
    await opened('price-changes-financial-count')
    await expect.poll(told).toBe('Price Change requires Count')
    await tap('SUBMIT COUNT')
    expect(told()).toBe('Invalid Quantity')
    await edit(document.querySelector<HTMLInputElement>('.screen:last-of-type .quantity input')!, '5', 0, 0)
    await tap('SUBMIT COUNT')
    await opened('item-lookup')
    expect(told()).toBe('Price Change activated')
  })

  // The last column is where the associate ends up. Leaving by the menu must still reach the
  // chosen screen once the question is answered.
  test.each([
    ['the back key', () => screens.back(), 'item-lookup'],
    [
      'the menu',
      () => $stateLoader.go('main-sales-floor-tool', {}, { startsTask: true }),
      'main-sales-floor-tool',
    ],
  ] as const)('is cancelled if the count is left by %s', async (_, leave, place) => {
    await begin({ priceChange: { countFirst } })
    await create('3')
    await opened('price-changes-financial-count')
    // Not awaited, because leaving waits for the answer that the next line gives.
    void leave()
    expect(await answer('Yes')).toBe('Cancel Count and Price Change?')
    await expect.poll(told).toBe('Count and Price Change cancelled.')
    await opened(place)
    expect(pending()).toEqual([])
    expect(backEnd.sent('activatePriceChange')).toEqual([])
  })

  // Nobody is left to answer a question, so the price change is deleted without one. The id is
  // read before the switch, to show that the deletion is sent in the name of the associate who
  // made the price change.
  test('is cancelled if another associate takes over the device before the count', async () => {
    await begin({ priceChange: { countFirst } })
    await create('3')
    await opened('price-changes-financial-count')
    const { userid } = backEnd.user
    announceNext()
    await nextIsIn()
    expect(pending()).toEqual([])
    expect(sent('deletePriceChange', 'userId')).toEqual([userid])
  })

  // Holds one of the three steps at a time and lets the next associate arrive in the middle of it.
  // The remaining steps must still run, and all three must carry the first associate's id.
  test.each(['createPriceChange', 'getSIClearanceRulesStatus', 'activatePriceChange'])(
    'is completed before the next associate takes over during %s',
    async (operation) => {
      await begin()
      const goOn = backEnd.hold(operation)
      await create('3')
      // The request must have reached the back end before the switch is announced, or the switch
      // would not fall within this step.
      await expect.poll(() => backEnd.sent(operation)).toHaveLength(1)
      const { userid } = backEnd.user
      announceNext()
      goOn()
      await nextIsIn()
      const steps = ['createPriceChange', 'getSIClearanceRulesStatus', 'activatePriceChange']
      expect(steps.flatMap((step) => sent(step, 'userId'))).toEqual([userid, userid, userid])
      expect(pending()).toEqual([])
      expect(backEnd.sent('deletePriceChange')).toEqual([])
    },
  )

  test('is undone in the name of the first associate if the next one has waited long enough', async () => {
    await begin()
    // Three lost replies use up the three attempts at an activation, so the price change has to be
    // undone.
    for (let i = 0; i < 3; i++) backEnd.spoilNext({ status: 0 }, 'activatePriceChange')
    await price('3')
    vi.useFakeTimers()
    await tap('Create Price Change')
    await vi.advanceTimersByTimeAsync(1_000)
    const { userid } = backEnd.user
    announceNext()
    await vi.advanceTimersByTimeAsync(50_000)
    expect(user.getUser().userid).toBe('next')
    expect(sent('deletePriceChange', 'userId')).toEqual([userid])
    expect(pending()).toEqual([])
    // The new id is the literal word next, so no request body may contain it. This covers the
    // deletion, which happens around the time of the switch.
    expect(backEnd.requests.some(({ body }) => body.includes('next'))).toBe(false)
  })

  test('reports a cancellation only if the price change was deleted', async () => {
    await begin({ priceChange: { countFirst } })
    await create('3')
    await opened('price-changes-financial-count')
    refuse('deletePriceChange', 500)
    screens.pressBack()
    await answer('Yes')
    await opened('item-lookup')
    expect(told()).toBe('Failed to Adjust Store Price Change')
  })

  // Fails in three ways: the rules check breaks down, the activation is refused in a reply, and
  // the activation request itself fails. After each, the price change just created must be gone
  // and the screen must stay open, so that the button can be tapped again.
  test('fails if the rules can’t be checked or the activation fails', async () => {
    await begin()
    backEnd.spoilNext({ status: 500 }, 'getSIClearanceRulesStatus')
    await create('3')
    await expect.poll(told).toBe('Failed to Run Rules. Please try again.')
    await expect.poll(pending).toEqual([])
    refuse('activatePriceChange', 500)
    await tap('Create Price Change')
    await expect.poll(told).toBe('Failed to activate price change.')
    await expect.poll(pending).toEqual([])
    expect(screens.front!.state).toBe(creation)
    // The next message has the same words as the last one. Without clearing, the poll would be
    // satisfied by the old toast.
    toasts.length = 0
    backEnd.spoilNext({ status: 500 }, 'activatePriceChange')
    await tap('Create Price Change')
    await expect.poll(told).toBe('Failed to activate price change.')
    await expect.poll(pending).toEqual([])
  })

  // A code that the app does not know, such as 999, leaves the price change pending instead of
  // deleting it. The second attempt must stop at that obstacle, which is why two taps lead to one
  // creation.
  test('is refused while an earlier price change is stuck for an unknown reason', async () => {
    await begin()
    refuse('activatePriceChange', 999)
    for (let i = 0; i < 2; i++) {
      toasts.length = 0
      await create('3')
      await expect.poll(told).toMatch('Field Support')
    }
    expect(backEnd.sent('createPriceChange')).toHaveLength(1)
    // Plays the store clearing up the stuck price change, after which a new one can be created.
    pending().length = 0
    await create('3')
    await opened('item-lookup')
  })

  // Both the activation and the deletion after it are refused once, so one price change remains.
  // The attempt at 4 must remove it before it creates its own, and an empty list at the end shows
  // that neither is left.
  test('first deletes what is left of an earlier attempt', async () => {
    await begin()
    refuse('activatePriceChange', 500)
    refuse('deletePriceChange', 500)
    await create('3')
    await expect.poll(told).toBe('Failed to activate price change.')
    expect(pending()).toHaveLength(1)
    await create('4')
    await opened('item-lookup')
    expect(pending()).toEqual([])
  })
})

/**
 * Has the same item, kind and price as the one that create('3') asks for, but its own id. The
 * tests use it to show that an older price change is not mistaken for the new one.
 */
const waiting = (id: string) => {
  const ofStore = { description: 'SI_INITIATEDCLEARANCE', startDate: day(0), endDate: day(7) }
  const made = { id, upc: lamp.upc, exception: 'CLEARANCE_PC', workType: 'SC', newRetail: 3, ofStore }
  return { ...made, screenActionCode: 'PRT', retailGroup: '3' }
}

test('a price change is continued if the reply to its creation is lost, and an older one stays as it is', async () => {
  await openCreation('To Put on Clearance')
  const older = waiting('8000')
  pending().push(older)
  // The creation takes effect but its reply is lost. The app must find the new price change and go
  // on with it, so a second creation would be a mistake.
  backEnd.spoilNext('unheard', 'createPriceChange')
  await create('3')
  await expect.poll(told).toBe('Price Change activated')
  expect(backEnd.sent('createPriceChange')).toHaveLength(1)
  expect(pending()).toEqual([older])
})

// The first creation gets no reply. About 25 seconds later the second one, at 4.00, is still held
// back. Then a price change turns up in the store as if the first request had arrived late, and it
// must be deleted before 4.00 is sent.
test('while a price change may still reach the store, no other one is created, and a late one is deleted first', async () => {
  await openCreation('To Put on Clearance')
  await price('3')
  vi.useFakeTimers()
  backEnd.spoilNext({ status: 0 }, 'createPriceChange')
  await tap('Create Price Change')
  await vi.advanceTimersByTimeAsync(5_000)
  expect(told()).toBe('Lamp 3.00: this may have been recorded. It does no harm to do it again.')
  await price('4')
  await tap('Create Price Change')
  await vi.advanceTimersByTimeAsync(20_000)
  expect(backEnd.sent('createPriceChange')).toHaveLength(1)
  pending().push(waiting('8000'))
  await vi.advanceTimersByTimeAsync(5_000)
  // This test stands outside the groups that restore the clock after each test, so it does so
  // itself.
  vi.useRealTimers()
  await opened('item-lookup')
  expect(sent('deletePriceChange', 'priceChangeID')).toEqual(['8000'])
  expect(sent('createPriceChange', 'newSellPrice')).toEqual(['3.00', '4.00'])
  expect(pending()).toEqual([])
})

describe('an activation without a reply', () => {
  afterEach(() => void vi.useRealTimers())

  // Older price changes are added after the screen has opened and before the tap, so they come
  // first in the list. The fake clock is still running on return, and the caller moves it on to
  // let the retries happen.
  async function lose(times: number, older: ReturnType<typeof waiting>[] = []) {
    await openCreation('To Put on Clearance')
    pending().push(...older)
    await price('3')
    for (let i = 0; i < times; i++) backEnd.spoilNext({ status: 0 }, 'activatePriceChange')
    vi.useFakeTimers()
    await tap('Create Price Change')
  }

  test('is tried three times, then cancelled', async () => {
    await lose(3)
    await vi.advanceTimersByTimeAsync(50_000)
    expect(told()).toBe('Failed to activate price change.')
    expect(backEnd.sent('activatePriceChange')).toHaveLength(3)
    expect(backEnd.sent('deletePriceChange')).toHaveLength(1)
    expect(pending()).toEqual([])
  })

  // Cutting the list to 0 plays an activation that worked although its reply was lost; leaving 1
  // plays one that did not. After Cancel a single look at the list decides: 0 means success and no
  // deletion, 1 means failure and one deletion. Neither case sends a second activation.
  test.each([
    ['is not pending', 0, 'Price Change activated', 0],
    ['is still pending', 1, 'Failed to activate price change.', 1],
  ])('is checked once after the associate cancels: the price change %s', async (_, left, said, deleted) => {
    await lose(1)
    await vi.advanceTimersByTimeAsync(1_000)
    pending().length = left
    await tap('Cancel')
    await vi.advanceTimersByTimeAsync(1_000)
    expect(told()).toBe(said)
    expect(backEnd.sent('deletePriceChange')).toHaveLength(deleted)
    expect(backEnd.sent('activatePriceChange')).toHaveLength(1)
  })

  test('is not tried again after the associate has cancelled it', async () => {
    await openCreation('To Put on Clearance')
    await price('3')
    backEnd.spoilNext('silence', 'activatePriceChange')
    await tap('Create Price Change')
    await reads('Activating Price Change')
    vi.useFakeTimers()
    await tap('Cancel')
    await vi.advanceTimersByTimeAsync(1_000)
    expect(told()).toBe('Failed to activate price change.')
    expect(backEnd.sent('activatePriceChange')).toHaveLength(1)
    expect(pending()).toEqual([])
  })

  // The first reply is lost and the second attempt is held. The list is emptied meanwhile, as if
  // the first attempt had worked after all. The second attempt then finds nothing to activate,
  // which must count as success and not as a failure to undo.
  test('is done if it takes effect before the next attempt', async () => {
    await lose(1)
    const comeThrough = backEnd.hold('activatePriceChange')
    await vi.advanceTimersByTimeAsync(18_000)
    expect(backEnd.sent('activatePriceChange')).toHaveLength(2)
    pending().length = 0
    comeThrough()
    await vi.advanceTimersByTimeAsync(1_000)
    expect(told()).toBe('Price Change activated')
    expect(backEnd.sent('deletePriceChange')).toEqual([])
  })

  test.each([
    ['nothing', [], 5_000],
    ['only an older one', [waiting('8000')], 16_000],
  ])('is done when %s is pending', async (_, older, ms) => {
    await lose(1, older)
    await vi.advanceTimersByTimeAsync(1_000)
    // Removes the new price change alone, since the older ones stand before it. With one older
    // entry the list is cut from index 1; with none it is emptied.
    pending().splice(older.length)
    await vi.advanceTimersByTimeAsync(ms)
    expect(told()).toBe('Price Change activated')
    expect(backEnd.sent('activatePriceChange')).toHaveLength(1)
    expect(pending()).toEqual(older)
  })
})

describe('a temporary price for an item', () => {
  const begin = () => openCreation('To Put on Temp Price Action')

  test('ends within a month', async () => {
    await begin()
    // The cost follows from the lamp's price and margin: 10.00 less 40 percent is 6.00. A price of
    // 7 therefore needs no approval, and the dates alone decide.
    await reads('Prices below 6.00')
    await price('7')
    for (const [end, message] of [
      ['', 'Please enter valid end date'],
      [day(0, 'YYYY-MM-DD'), `New Date cannot be before ${day(0)}`],
      [day(31, 'YYYY-MM-DD'), `New Date cannot be after ${day(30)}`],
    ] as const) {
      set(fields()[2]!, end)
      await tap('Create Price Change')
      expect(told()).toBe(message)
    }
    // Thirty days from today is the last day allowed; the table above has shown that 31 is
    // refused.
    set(fields()[2]!, day(30, 'YYYY-MM-DD'))
    await tap('Create Price Change')
    await opened('item-lookup')
    expect(sent('createPriceChange', 'pc_end_date')).toEqual([day(30)])
    expect(sent('activateTempPriceChange', 'Action')).toEqual(['ACTIVATE'])
  })

  // 5 lies below the cost of 6.00, so the price change is created but stays pending for the
  // manager and is not activated. The end date was not touched, so the day sent is the field's
  // default, a week from today.
  test('needs the approval of a manager if it is below cost', async () => {
    await begin()
    await create('5')
    await opened('item-lookup')
    expect(told()).toBe('Price Change below cost. Sending Price Change to Manager Approval')
    expect(sent('createPriceChange', 'pricingEventNumber')).toEqual(['5000'])
    expect(sent('createPriceChange', 'pc_end_date')).toEqual([day(7)])
    expect(pending()).toHaveLength(1)
    expect(backEnd.sent('activateTempPriceChange')).toEqual([])
  })

  // The second run takes localStorage away, so replacing the leftover must not depend on what the
  // device has stored.
  test.each(['', ', also if the device stores nothing'])(
    'replaces an earlier one that could not be deleted when the associate left the screen%s',
    async (isFull) => {
      await begin()
      if (isFull) vi.spyOn(window, 'localStorage', 'get').mockReturnValue(undefined!)
      // The rules check and both attempts to delete are lost, so the price change outlives the
      // screen that made it.
      for (const operation of ['checkTPAForMgrApproval', 'deletePriceChange', 'deletePriceChange'])
        backEnd.spoilNext({ status: 0 }, operation)
      await create('7')
      await expect.poll(told).toBe('Failed to Run Rules. Please try again.')
      void screens.back()
      await expect.poll(told).toMatch('Lamp: this may have been recorded')
      expect(pending()).toHaveLength(1)
      await tap('To Put on Temp Price Action')
      await opened(creation)
      await reads('Department')
      await create('8')
      await expect.poll(told).toBe('Price Change activated')
      // An empty list with a retail price of 8 shows that the leftover at 7 was removed and not
      // activated.
      expect([pending(), backEnd.store.items.find(({ upc }) => upc === lamp.upc)!.retail]).toEqual([[], 8])
      vi.restoreAllMocks()
    },
  )
})

describe('a price that the store has set itself', () => {
  afterEach(() => void vi.useRealTimers())

  // The price of 7.00 replaced 10.00 five days ago and ends in three days. The wait is needed
  // because the controller's actions do nothing until the item has been loaded.
  async function openReview(sipcDescription: string, params: object = {}) {
    const startDate = day(-5, 'YYYY-MM-DD')
    const endDate = day(3, 'YYYY-MM-DD')
    const underWay = { description: sipcDescription, startDate, endDate }
    await enter({ retail: 7, wasPrice: 10, priceChange: { underWay } })
    const screen = await open<any>(review, { upc: lamp.upc, sipcDescription, startDate, endDate, ...params })
    await vi.waitFor(() => expect(screen.subject.answer).toBeDefined())
  }
  const item = () => backEnd.store.items.find(({ upc }) => upc === lamp.upc)!

  test('can be kept, or return to the base price', async () => {
    await openReview('SI_INITIATEDCLEARANCE')
    await choose('KEEP')
    await tap('KEEP CLEARANCE')
    await opened('item-lookup')
    expect(told()).toBe('Item Kept on Store Clearance')

    await openReview('SI_INITIATEDCLEARANCE')
    await choose('DISPOSE')
    await tap('DISPOSE ITEM')
    await expect.poll(told).toMatch('Claims')
    // Disposing keeps the clearance first, which sends this request. The count is 1 although the
    // first half of the test kept a clearance too, because opening the review again starts with a
    // fresh store.
    expect(backEnd.sent('keepOnStoreInitiatedClearance')).toHaveLength(1)
    // Disposing does not leave the screen, so the same review can go on to end the clearance.
    await choose('RETURN')
    await tap('END CLEARANCE')
    await opened('item-lookup')
    expect(told()).toBe('Item Returned to Base')
    // A price of zero stands for the return to the base price; the item then costs 10 again.
    expect(sent('createPriceChange', 'newSellPrice')).toEqual(['0.00'])
    expect(sent('activatePriceChange', 'Action')).toEqual(['SIC_RETURNTOBASE'])
    expect(item().retail).toBe(10)
  })

  // The thirty days count from the start of the current price, five days ago, so the last end date
  // allowed is day 25 and day 26 is refused.
  test('ends before another one begins', async () => {
    await openReview('SI_TEMPPRICE')
    expect(fields()[0]!.value).toBe('7.00')
    set(fields()[2]!, day(26, 'YYYY-MM-DD'))
    await tap('ADJUST')
    expect(told()).toBe(`New Date cannot be after ${day(25)}`)
    set(fields()[2]!, day(-1, 'YYYY-MM-DD'))
    await tap('ADJUST')
    expect(told()).toBe(`New Date cannot be before ${day(0)}`)
    set(fields()[2]!, day(25, 'YYYY-MM-DD'))

    await tap('ADJUST')
    await opened('item-lookup')
    expect(told()).toBe('Adjusted Store Price Change')
    expect(sent('activateTempPriceChange', 'Action')).toEqual(['RETURNTOBASE', 'ACTIVATE'])
    // Both steps go without a label, because the price is 7.00 before and after and the shelf is
    // still right.
    expect(sent('activateTempPriceChange', 'labelType')).toEqual(['-1', '-1'])
    expect(item().retail).toBe(7)
  })

  // The old price ends, then the creation of the next one fails. Customers now pay 10.00, so the
  // screen is loaded again and one label is printed, while the typed 6.80 stays in the field.
  test('is reported as ended, with a new label, if no other price follows', async () => {
    await openReview('SI_TEMPPRICE')
    await price('6.80')
    backEnd.spoilNext({ status: 500 }, 'createPriceChange')
    await tap('ADJUST')
    await expect.poll(told).toBe('Failed to Adjust Store Price Change\nItem Returned to Base')
    await reads('$ 10.00')
    await expect.poll(() => sent('printLabel', 'amount')).toEqual(['1'])
    expect(fields()[0]!.value).toBe('6.80')

    // The shelf shows the base price now.
    await price('7')
    // The old price has already ended, so no second request to end it is sent and this refusal
    // meets the activation of the new price.
    refuse('activateTempPriceChange', 500)
    await tap('ADJUST')
    await expect.poll(told).toBe('Failed to activate price change.\nItem Returned to Base')
    await expect.poll(() => sent('printLabel', 'amount')).toHaveLength(2)
    await tap('ADJUST')
    await opened('item-lookup')
    // The first entry is the end of the old price, the others are the two attempts at 7. Although
    // 7.00 was the price at the start, the shelf has the base label by now and needs a new one.
    expect(sent('activateTempPriceChange', 'labelType')).toEqual(['-1', '1', '1'])
  })

  test('gets the label of its base price before another associate takes over the device', async () => {
    await openReview('SI_TEMPPRICE')
    await price('6.80')
    backEnd.spoilNext({ status: 500 }, 'createPriceChange')
    // The first threshold request belongs to loading the screen. The second is the reload after
    // the failure, and holding that one puts the switch between the end of the old price and its
    // label.
    await expect.poll(() => backEnd.sent('getSIPCPriceThreshold')).toHaveLength(1)
    const goOn = backEnd.hold('getSIPCPriceThreshold')
    await tap('ADJUST')
    await expect.poll(() => backEnd.sent('getSIPCPriceThreshold')).toHaveLength(2)
    const { userid } = backEnd.user
    announceNext()
    goOn()
    await nextIsIn()
    expect(sent('printLabel', 'userID')).toEqual([userid])
  })

  test('is not reported as ended while the next one may be active, which then ends before another one begins', async () => {
    await openReview('SI_TEMPPRICE')
    await price('6.80')
    // A resolved promise lets a request through unharmed and merely takes its turn. The loss on
    // the next line thus hits the second activation, that of the new price, and not the end of the
    // old one.
    backEnd.spoilNext(Promise.resolve(), 'activateTempPriceChange')
    backEnd.spoilNext('unheard', 'activateTempPriceChange')
    // The looks that could settle the outcome fail too, so the app can't tell whether 6.80 is
    // active. It must then treat the old price as replaced, not as ended, so that a return to base
    // really ends 6.80.
    backEnd.spoilNext({ status: 500 }, 'checkPendingPriceChangeCount')
    backEnd.spoilNext(Promise.resolve(), 'getItemInStorePricingStatus')
    backEnd.spoilNext(Promise.resolve(), 'getItemInStorePricingStatus')
    backEnd.spoilNext({ status: 500 }, 'getItemInStorePricingStatus')
    refuse('deletePriceChange', 500)
    await tap('ADJUST')
    await expect.poll(told).toMatch('Lamp: this may have been recorded')
    await reads('$ 6.80')
    expect(told()).not.toMatch('Base')
    expect(item().retail).toBe(6.8)
    await tap('RETURN TO BASE')
    await opened('item-lookup')
    expect(item().retail).toBe(10)
  })

  // Here it is the end of the old price whose reply is lost, and the later looks fail as well. The
  // screen still believes in 7.00 until the check before the next change finds that the price has
  // ended.
  test('has ended unheard, and no colleague is blamed for that', async () => {
    await openReview('SI_TEMPPRICE')
    await price('6.80')
    backEnd.spoilNext('unheard', 'activateTempPriceChange')
    backEnd.spoilNext({ status: 500 }, 'checkPendingPriceChangeCount')
    backEnd.spoilNext(Promise.resolve(), 'getItemInStorePricingStatus')
    for (let look = 0; look < 5; look++) backEnd.spoilNext({ status: 500 }, 'getItemInStorePricingStatus')
    vi.useFakeTimers()
    await tap('ADJUST')
    await vi.advanceTimersByTimeAsync(5_000)
    vi.useRealTimers()
    await tap('RETURN TO BASE')
    await reads('Lamp: $ 10.00')
    expect(await answer('OK')).toBe('This has changed meanwhile')
  })

  // The old price ends before the new one is sent for approval, so the base price applies
  // meanwhile. The label must be printed even though the screen has been left by then.
  test('has ended while a manager decides about the next one', async () => {
    await openReview('SI_TEMPPRICE')
    await price('5')
    await tap('ADJUST')
    await opened('item-lookup')
    expect(told()).toMatch(/Manager Approval\nItem Returned to Base/)
    await expect.poll(() => sent('printLabel', 'amount')).toEqual(['1'])
  })

  // Tries a code the app knows and one it passes on to Field Support. In both cases no new price
  // may be created, because the old one is still active.
  test('stays as it is if the store refuses to end it', async () => {
    await openReview('SI_TEMPPRICE')
    refuse('activateTempPriceChange', 500)
    await tap('ADJUST')
    await expect.poll(told).toBe('Failed to Adjust Store Price Change')
    refuse('activateTempPriceChange', 400)
    await tap('ADJUST')
    await expect.poll(told).toMatch('Field Support')
    expect(backEnd.sent('createPriceChange')).toEqual([])
  })

  // With aligned items the price is ended directly. The reply is lost, so the second tap must
  // wait: about 35 seconds after the first tap there is still one request, and ten seconds later
  // the second has been sent.
  test('is not ended again while the first request may still reach the store, because that could end the next price', async () => {
    await openReview('SI_TEMPPRICE', { xrefIsAligned: 'true' })
    backEnd.spoilNext({ status: 0 }, 'activateTempPriceChange')
    vi.useFakeTimers()
    await tap('RETURN TO BASE')
    await vi.advanceTimersByTimeAsync(5_000)
    expect(told()).toBe('Lamp: this may have been recorded. Check before you do it again: Item Information')
    await tap('RETURN TO BASE')
    await vi.advanceTimersByTimeAsync(30_000)
    expect(backEnd.sent('activateTempPriceChange')).toHaveLength(1)
    await vi.advanceTimersByTimeAsync(10_000)
    vi.useRealTimers()
    await opened('item-lookup')
    expect(told()).toBe('Item Returned to Base')
    expect(backEnd.sent('activateTempPriceChange')).toHaveLength(2)
    expect(item().retail).toBe(10)
  })

  test('is reported as returned to base only after the price change that was to follow is deleted', async () => {
    await openReview('SI_TEMPPRICE')
    await price('6.80')
    // The first lost deletion follows the failed rules check, the second meets the first tap on
    // RETURN TO BASE. That tap must fail, since the pending price could still become active; the
    // next one succeeds.
    for (const operation of ['checkTPAForMgrApproval', 'deletePriceChange', 'deletePriceChange'])
      backEnd.spoilNext({ status: 0 }, operation)
    await tap('ADJUST')
    await expect.poll(told).toBe('Failed to Run Rules. Please try again.\nItem Returned to Base')
    await reads('$ 10.00')
    await expect.poll(() => sent('printLabel', 'amount')).toEqual(['1'])
    await tap('RETURN TO BASE')
    await expect.poll(told).toBe('Failed to Adjust Store Price Change')
    expect(pending()).toHaveLength(1)
    await tap('RETURN TO BASE')
    await opened('item-lookup')
    expect(told()).toBe('Item Returned to Base')
    expect(pending()).toEqual([])
  })

  // Aligned items end the price directly through activateTempPriceChange. Otherwise a price change
  // to 0.00 is created and activated like a clearance. Both must bring the item back to 10.
  test.each([
    ['true', [], 'activateTempPriceChange'],
    ['false', ['0.00'], 'activatePriceChange'],
  ])('ends without a price change if items are aligned: %s', async (xrefIsAligned, created, operation) => {
    await openReview('SI_TEMPPRICE', { xrefIsAligned })
    await tap('RETURN TO BASE')
    await opened('item-lookup')
    expect(told()).toBe('Item Returned to Base')
    expect(sent('createPriceChange', 'newSellPrice')).toEqual(created)
    expect(sent(operation, 'Action')).toHaveLength(1)
    expect(item().retail).toBe(10)
  })
})
