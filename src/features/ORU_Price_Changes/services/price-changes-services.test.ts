/*
 * Runs the services for price changes against a simulated store. The tests check how replies are
 * read, and what the services conclude if a reply is lost, lists failures or names nothing. Most
 * of them prepare a reply with `spoilNext` for the operation it names, so this must happen before
 * the call that asks for it. Tests that wait between requests use fake timers and must bring the
 * real ones back.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getCurrentSettings } from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'
import { backEnd, enterStore, open } from '@/tests/test-kit'
import { soapReply } from '../../../../simulator/back-end/soap'
import { readPendingExceptions } from './adapters/pending-exceptions'
import { checkPendingPriceChangeCount } from './business-services/activation-heartbeat'
import { PriceChangesActivitiesBusinessService } from './business-services/price-changes-activities.business-service'
import {
  PriceChangesStoreInitiatedBusinessService,
  storeKinds,
} from './business-services/price-changes-store-initiated.business-service'
import { PriceChangesActivitiesWebService } from './web-services/price-changes-activities.web-service'

/**
 * Taken off the service, so these methods must work without `this`.
 */
const { activateException, getItemExceptionDetails, getPendingExceptions } =
  PriceChangesActivitiesBusinessService
/**
 * Several tests look up the pending change of this UPC in the simulated store, so the store must
 * hold one.
 */
const basmati = {
  upc: '07092010515',
  itemNumber: '509200226',
  description: 'Basmati Rice',
  retailGroupDescription: 'Regular Retail',
}

beforeEach(() => enterStore())

/**
 * The least that a reply says about an item. Tests spread it and override what matters to them.
 */
const item = {
  upc: '1',
  itemNumber: '11',
  description: 'Rice',
  priceChangeId: '7',
  workType: 'LPC',
  screenActionCode: 'UCNT',
}

test('sections are identified by their place, their category and their number', () => {
  // The section and the item are single objects, while the categories are a list. The adapter must
  // accept both forms.
  const sections = { modularSections: { id: '3', items: item } }
  const modularCategories = [
    { id: '12', ...sections },
    { id: '13', ...sections },
  ]
  const read = (retailGroups: object) =>
    readPendingExceptions({ retailGroups: retailGroups as never }, { 1: 'Regular' }).retailGroups[0]!

  const older = read({ id: '1', modularCategories })
  // Without an aisle, the category and the section are each padded to four digits: 12 and 3 become
  // 0012-0003.
  expect(older.modularSections.map(({ fullId }) => fullId)).toEqual(['0012-0003', '0013-0003'])
  const aisleSections = { zone: 'A', aisle: '12', section: '3', modularCategories }
  const newer = read({ id: '9', aisleSections: [aisleSections, { ...aisleSections, section: '4' }] })
  // Two aisle sections with two categories each, and one item in each category, make 4.
  expect(newer.exceptionCount).toBe(4)
  // With an aisle, the category isn't part of `fullId`, so two sections share A12-3. Only `key`
  // tells them apart.
  expect(newer.modularSections.map(({ fullId }) => fullId)).toEqual(['A12-3', 'A12-3', 'A12-4', 'A12-4'])
  expect(new Set(newer.modularSections.map(({ key }) => key)).size).toBe(4)
})

test('a count is for the prime item, a label for the item itself', () => {
  const read = (more: object) => {
    const items = { ...item, crossReferencePrimeItemNumber: '99', ...more }
    const modularCategories = { modularSections: { items } }
    const { retailGroups } = readPendingExceptions({ retailGroups: { id: '1', modularCategories } }, {})
    return retailGroups[0]!.modularSections[0]!.items[0]
  }
  // Item 11 belongs to prime item 99. The count goes to 99, but the label must carry 11.
  expect(read({ priceChangeStatus: 'PENDINGTOCOUNT' })).toMatchObject({ itemNumber: '99' })
  expect(read({ priceChangeStatus: 'PENDINGTOPRINT' })).toMatchObject({ itemNumber: '11' })
  // A prime number of 0 means that there is none. The category and the position are padded to four
  // digits, while the five digits of the section stay uncut.
  const modularLocations = { categoryNumber: '5', sectionNumber: '12345', positionNumber: '1' }
  expect(read({ crossReferencePrimeItemNumber: '0', salesFloor: { modularLocations } })).toMatchObject({
    isCrossReference: false,
    places: ['0005-12345-0001'],
  })
})

test('an aisle whose reply holds nothing is completed, but one with work needs the counts of both tabs', async () => {
  const asked = (pendingPriceChangeList: object) => {
    // Only the list itself is given here. The reply holds no counts for the tabs.
    const reply = soapReply({ getPendingPriceChangeDetailsResponse: { pendingPriceChangeList } })
    backEnd.spoilNext(reply, 'getPendingPriceChangeDetails')
    return getPendingExceptions({ screenActionCodeList: [], skuActivityCode: [] })
  }
  expect(await asked({})).toEqual({ retailGroups: [], counts: { preWork: 0, print: 0 } })
  // With work in the list, missing counts must not pass for 0, so the call fails.
  await expect(asked({ retailGroups: { id: '1' } })).rejects.toBeDefined()
})

test('counts are the most urgent work of an item, and unknown work counts as done', async () => {
  const first = async (...screenActionCodes: string[]) => {
    // The same item once for each code. Without codes, the reply lists no items at all.
    const items = screenActionCodes.map((screenActionCode) => ({ ...item, screenActionCode }))
    backEnd.spoilNext(
      soapReply({ scanPointPriceChangeDetailsResponse: { items } }),
      'scanPointPriceChangeDetails',
    )
    return (await getItemExceptionDetails(basmati.upc)).screenActionCode
  }
  // The most urgent code comes last here, so taking the first item of the reply would fail. The
  // order is KCNT, JCNT, PRT.
  expect(await first('PRT', 'JCNT', 'KCNT')).toBe('KCNT')
  expect(await first('PRT', 'JCNT')).toBe('JCNT')
  // An unknown code and an empty reply both end as COMPPC, so neither leaves the item with open
  // work.
  expect(await first('FIN')).toBe('COMPPC')
  expect(await first()).toBe('COMPPC')
})

test('an item that the reply lists as failed is not activated', async () => {
  const change = backEnd.store.pendingPriceChanges.find(({ upc }) => upc === basmati.upc)!
  // The id is that of a change in the simulated store, so a refusal below comes from the prepared
  // reply and not from an unknown id.
  const priceChange = { ...item, ...basmati, workType: 'PC', priceChangeId: change.id }
  const answered = (reply: object) => {
    backEnd.spoilNext(soapReply(reply), 'activatePriceChange')
    return activateException(priceChange)
  }
  const refused = { end: 'refused', failure: { errorCode: '500' } }
  const failed = { ActivateFailedList: { ActivateFailedDetails: '7' } }
  expect(await answered({ activatePriceChangeResponse: failed })).toMatchObject(refused)
  // The failed list counts both inside the response element and beside it.
  expect(await answered({ activatePriceChangeResponse: {}, ...failed })).toMatchObject(refused)
  // A label that failed to print is not a refusal: the price is active, so the end has a name of
  // its own.
  expect(await answered({ other: { PrintFailedList: { PrintFailedDetails: '7' } } })).toEqual({
    end: 'unprinted',
  })
  // An empty list names no failure, so its mere presence must not count as one.
  expect(await answered({ other: { PrintFailedList: {} } })).toEqual({ end: 'active' })
  // The work type changes in the store and in the request, so that the two agree. No reply is
  // prepared this time.
  change.workType = 'JE'
  expect(await activateException({ ...priceChange, workType: 'JE' })).toMatchObject(refused)
})

test('an activation that is refused because an earlier one has taken effect counts as done', async () => {
  const change = backEnd.store.pendingPriceChanges.find(({ upc }) => upc === basmati.upc)!
  const activate = () => activateException({ ...basmati, workType: 'PC', priceChangeId: change.id })
  // The request takes effect in the store, but its reply never arrives.
  backEnd.spoilNext('unheard', 'activatePriceChange')
  // At first, the outcome can't be found out.
  for (let look = 0; look < 5; look++) backEnd.spoilNext({ status: 500 }, 'scanPointPriceChangeDetails')
  // The service waits between its looks. Fake time lets five seconds pass at once.
  vi.useFakeTimers()
  const first = activate()
  await vi.advanceTimersByTimeAsync(5_000)
  vi.useRealTimers()
  expect(await first).toMatchObject({ end: 'unclear' })
  // The second request meets a change that is already active. The refusal is then proof of
  // success, not a failure.
  expect(await activate()).toEqual({ end: 'active' })
  // Two requests show that the second activation really reached the store and was not answered
  // from memory.
  expect(backEnd.sent('activatePriceChange')).toHaveLength(2)
})

test('an activation whose reply was lost is done if nothing is pending for the item', async () => {
  const change = backEnd.store.pendingPriceChanges.find(({ upc }) => upc === basmati.upc)!
  const error = { code: 400, description: 'No price changes', success: 'false' }
  backEnd.spoilNext('unheard', 'activatePriceChange')
  // The error that says nothing is pending is the proof here. It is recognised under any element
  // name.
  backEnd.spoilNext(soapReply({ anyName: { error } }), 'scanPointPriceChangeDetails')
  const priceChange = { ...basmati, workType: 'PC', priceChangeId: change.id }
  expect(await activateException(priceChange)).toEqual({ end: 'active' })
})

// One reply has an empty response element, the other lacks the element altogether.
test.each([{ createPriceChangeResponse: {} }, {}])(
  'if the reply %o names no price change, the store is asked which one it has created',
  async (reply) => {
    const ofStore = { description: 'SI_CLEARANCE', startDate: '', endDate: '' }
    // This is the only pending change, and no older ids are passed below, so the id 8 can only
    // come from asking the store again.
    backEnd.store.pendingPriceChanges = [
      { ...item, ...basmati, id: '8', exception: '', retailGroup: '', ofStore },
    ]
    backEnd.spoilNext(soapReply(reply), 'createPriceChange')
    const { createPriceChange } = PriceChangesStoreInitiatedBusinessService
    const priced = { ...basmati, itemNbr: basmati.itemNumber, size: '', color: '' }
    const created = await createPriceChange(priced, storeKinds.clearance, { newPrice: 3 }, [])
    expect(created.priceChangeIds).toEqual(['8'])
  },
)

test('sticky labels are printed on the group’s own printer after an activation, even if the associate has left the screen', async () => {
  // Differs from the general printer set below, so the label request shows which of the two was
  // chosen.
  const own = '00A0F8654321'
  const priceLabels = { 'Regular Retail': { code: 'k', description: '1x1LABEL', printer: own } }
  Object.assign(getCurrentSettings(), { printer: '00A0F8123456', priceLabels })
  const change = backEnd.store.pendingPriceChanges.find(({ upc }) => upc === basmati.upc)!
  // Holds back the stock lookup that comes before printing. The test can leave the screen in
  // between, and then `goOn` lets the lookup finish.
  const goOn = backEnd.hold('GetProductOffering')
  const activation = activateException({ ...basmati, workType: 'PC', priceChangeId: change.id })
  await expect.poll(() => backEnd.sent('GetProductOffering')).toHaveLength(1)
  await open('main-sales-floor-tool')
  goOn()
  expect(await activation).toEqual({ end: 'active' })
  // One entry means one label request, and true means that it names the group's printer.
  await expect.poll(() => backEnd.sent('printLabel').map(({ body }) => body.includes(own))).toEqual([true])
})

test('an activation without a reply is checked until it is complete, fails or makes no progress', async () => {
  vi.useFakeTimers()
  // Prepares one reply for each look. A number is the count still pending, 0 is a completed
  // activation, and undefined is a request that fails.
  const follow = async (...pending: (number | undefined)[]) => {
    for (const count of pending)
      backEnd.spoilNext(
        count === undefined
          ? { status: 500 }
          : soapReply({
              checkPendingPriceChangeCountResponse: {
                pending_pc_status: count ? 'PENDING' : 'COMPLETED',
                pending_pc_count: count,
                total_item_count: 10,
              },
            }),
        'checkPendingPriceChangeCount',
      )
    const end = checkPendingPriceChangeCount(basmati.itemNumber)
    // The check is already running and waits between its looks, so a minute of fake time carries
    // it to its end.
    await vi.advanceTimersByTimeAsync(60_000)
    return end
  }
  try {
    // The count stays at 6 once, which is not yet a standstill. Five looks at 10 are one.
    expect(await follow(10, 6, 6, 0)).toBe('completed')
    expect(await follow(10, 10, 10, 10, 10)).toBe('noProgress')
    expect(await follow(10, undefined)).toBe('failed')
  } finally {
    // Also runs if an expectation fails, so that later tests don't inherit the fake time.
    vi.useRealTimers()
  }
})

test('the quantity of a price change can be saved or submitted', async () => {
  const { id: priceChangeId, upc } = backEnd.store.pendingPriceChanges[0]!
  // The web service is called directly, so the user is passed here. The fraction must reach the
  // store unrounded, and submitting moves the item on to PRT.
  const count = { user: backEnd.user, upc, priceChangeId, priceChangeQty: 12.5, finalizeAction: true }
  await PriceChangesActivitiesWebService.updatePriceChangeQuantity(count)
  expect(backEnd.store.pendingPriceChanges[0]).toMatchObject({ quantity: 12.5, screenActionCode: 'PRT' })
})
