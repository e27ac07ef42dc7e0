/*
 * Tests the entries of the item screen's menu and the start of a price change. Most tests look an
 * item up, tap an entry under More, and then read the text on the screen and the requests that
 * reached the simulated back end. Failures are arranged beforehand with spoilNext, which affects
 * the next request of the named operation: a status or body is a reply, while 'silence' leaves the
 * request unanswered. The price change tests call createPriceChange directly and check which
 * screen opens.
 */
import { nextTick } from 'vue'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import {
  addScreen,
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
import type { ItemInfoController } from '../item-info.controller'
import { createPriceChange } from './create-price-change'

const oats = { upc: '01234567890', itemNbr: '123456' }

async function lookUp(upc = oats.upc) {
  const screen = await open<typeof ItemInfoController>('item-lookup', { upc })
  await vi.waitFor(() => expect(screen.isLoaded).toBe(true))
  return screen.item
}

async function choose(entry: string) {
  await tap('More')
  await tap(entry)
}

/** The values of one field in all requests of an operation. */
const sent = (operation: string, field: string) =>
  backEnd.sent(operation).map(({ body }) => RegExp(`${field}>([^<]*)`).exec(body)![1])

test.each([
  [{}, 'Print, Enable Auto Print, Create Pick, Pick on Demand, Put Item on feature, Inactivate'],
  [
    { features: ['@UA-DISABLE-CREATE-PICK'] },
    'Print, Enable Auto Print, Put Item on feature, Pick on Demand, Inactivate',
  ],
  [
    { features: ['@UA-DISABLE-POD', '@UA-STORE-PRICE-CHG'] },
    'Print, Enable Auto Print, Create Price Change, Create Pick, Put Item on feature, Inactivate',
  ],
  [{ division: '18' }, 'Create Pick, Print Signs, Bulk Print'],
])('with %j the menu offers %s', async (store, entries) => {
  // The case is spread last, so its own list of features replaces the empty one.
  await enterStore({ features: [], ...store })
  await lookUp()
  await tap('More')
  // The entries are compared as one string, so their order counts too: without Create Pick, Pick
  // on Demand comes after the feature entry instead of before it.
  const offered = [...document.querySelectorAll('.layer button')].map(({ textContent }) =>
    textContent!.trim(),
  )
  expect(offered.join(', ')).toBe(entries)
})

describe('an item of a store', () => {
  beforeEach(() => enterStore())

  test('is put on feature and taken off, and a refusal changes nothing', async () => {
    await lookUp()
    backEnd.spoilNext({ status: 500 }, 'addItemToFeature')
    await choose('Put Item on feature')
    await reads('Error occurred while adding item to feature')
    expect(textInSight()).not.toContain('Item is on feature')

    await choose('Put Item on feature')
    await reads('Item added on feature')
    await tap('View Details')
    await reads('Item is on feature')
    await choose('Remove Item from feature')
    await reads('Item removed from feature')
    expect(textInSight()).not.toContain('Item is on feature')
  })

  test('is inactivated and activated, and a refusal shows its reason', async () => {
    // A reply that arrives normally but carries an error code in its body, unlike the failed
    // request with an HTTP status below.
    const refusal = (code: number) => ({
      body: `<e:Envelope xmlns:e="http://schemas.xmlsoap.org/soap/envelope/"><e:Body><inactivateAnItemResponse><error><code>${code}</code><success>false</success></error></inactivateAnItemResponse></e:Body></e:Envelope>`,
    })
    await lookUp()
    // As an HTTP status, 403 gives the general message. The same number as a code inside the reply
    // gives the Tarvik message in the loop below.
    backEnd.spoilNext({ status: 403 }, 'inactivateAnItem')
    await choose('Inactivate')
    await reads('Error occurred while inactivating item')
    // The code 500 has no text of its own and falls back to the general message.
    for (const [code, reason] of [
      [401, 'Not an authorized userid'],
      [403, 'This item must be worked through the Tarvik system'],
      [405, 'Item cannot be inactivated'],
      [500, 'Error occurred while inactivating item'],
    ] as const) {
      backEnd.spoilNext(refusal(code), 'inactivateAnItem')
      await choose('Inactivate')
      await reads(reason)
    }
    await choose('Inactivate')
    await reads('Item inactivated')
    await reads('Status /INACT')
    // The menu now offers the opposite entry, because the new status has reached the item screen.
    // The last step goes back once more for the same reason.
    await choose('Activate')
    await reads('Item activated')
    await choose('Inactivate')
  })

  test('is picked in the entered quantity, which the item screen then shows', async () => {
    await lookUp('07092010378')
    await choose('Create Pick')
    await reads('Enter Pick Quantity')
    const field = document.querySelector<HTMLInputElement>('.dialog input')!
    // The field starts with the size of a case, here 24 units.
    expect(field.value).toBe('24')
    // Replaces both digits of 24. A quantity of zero is refused and the dialog stays open, so the
    // next edit works on the same field and replaces the single 0.
    await edit(field, '0', 0, 2)
    await answer('OK')
    await reads('Please enter a quantity greater than zero')
    await edit(field, '30', 0, 1)
    // With 24 units to a case, 30 units are shown as 1 case and 6 single units.
    await reads(/30 =\s*1\s*6/)
    await answer('OK')
    await reads('Pick created')
    // The number shown is the pending picks before the request plus the new quantity: 0 + 30.
    await reads('Item has pending picks (30)')
    expect(sent('createPick', 'amount')).toEqual(['30'])
  })

  test('is picked by weight if it is weighed', async () => {
    await lookUp('21234500000')
    await choose('Create Pick')
    await reads('Enter Pick Quantity')
    const field = document.querySelector<HTMLInputElement>('.dialog input')!
    // A decimal comma is accepted, and the request carries a point instead.
    await edit(field, '12,35', 0, field.value.length)
    await answer('OK')
    await reads('Pick created')
    expect(sent('createPick', 'amount')).toEqual(['12.35'])
  })

  test('is not picked twice if the reply to the first pick is lost', async () => {
    await lookUp()
    // An error reply leaves the way free for another try, so the dialog opens again afterwards.
    // The unanswered request further down is the one that leaves a doubt.
    backEnd.spoilNext({ status: 500 }, 'createPick')
    await choose('Create Pick')
    await answer('OK')
    await reads('An error occurred while trying to create the pick')

    backEnd.spoilNext('silence', 'createPick')
    await choose('Create Pick')
    await answer('OK')
    await vi.waitFor(() => expect(backEnd.sent('createPick')).toHaveLength(2))
    // Cancelling the wait doesn't undo the request, so the message asks the associate to check
    // first.
    await tap('Cancel')
    await reads(
      '12 Rolled Oats Wholegrain: this may have been recorded. Check before you do it again: Alerts',
    )
    // The back end has completed the cancelled request after all.
    backEnd.store.items.find(({ upc }) => upc === oats.upc)!.pendingPickQty += 12
    // The lost request was noted with 12 pending picks before it and 24 after it. The store now
    // reports 24, so the pick counts as created and no dialog opens.
    await choose('Create Pick')
    await reads('Pick created')
    await reads('Item has pending picks (24)')
    // The doubt is settled by now, so the same entry asks for a quantity again. The count stays at
    // 2: the refused request and the unanswered one.
    await choose('Create Pick')
    await reads('Enter Pick Quantity')
    expect(backEnd.sent('createPick')).toHaveLength(2)
  })

  test('shows its pick even if the other cards load later', async () => {
    backEnd.spoilNext('silence', 'oruMightPick')
    const { item } = await open<typeof ItemInfoController>('item-lookup', { upc: oats.upc })
    // The indicators are what the pick flow compares the current pending picks with, so the test
    // waits for them and not for the whole screen.
    await vi.waitFor(() => expect(item.indicators).toBeDefined())
    await choose('Create Pick')
    await answer('OK')
    await reads('Pick created')
    // The store had 12 pending picks already.
    expect(item.indicators!.pendingPickQty).toBe(24)
  })

  test('is picked as a whole assortment if the backroom has it in no other form', async () => {
    await lookUp('07066010241')
    await choose('Create Pick')
    await reads(/This item is in a PDQ.*8.*48.*Do you want to create a pick for the entire PDQ/)
    await answer('OK')
    // The pick is made for the number of the assortment, not for that of the item looked up, and
    // for one unit of it.
    await vi.waitFor(() => expect(sent('createPick', 'number')).toEqual(['506600226']))
    expect(sent('createPick', 'amount')).toEqual(['1'])
    // Pending picks of an assortment are unknown, so the screen gets the quantity just requested,
    // 1, and not a sum.
    await reads('Item has pending picks (1)')
  })

  test('is the start for picks on demand, and scans work again after a cancelled request', async () => {
    await lookUp()
    await choose('Pick on Demand')
    expect(textInSight()).not.toContain('Division')
    await tap('Cancel')
    expect(backEnd.sent('oruExceptionsOnDemand')).toEqual([])

    backEnd.spoilNext('silence', 'oruExceptionsOnDemand')
    await choose('Pick on Demand')
    document.querySelector<HTMLInputElement>('[value="department"]')!.click()
    await answer('OK')
    await vi.waitFor(() => expect(backEnd.sent('oruExceptionsOnDemand')).toHaveLength(1))
    // The pattern relies on the order of the fields in the request. Department is true because it
    // was ticked, and the other three must be sent as false.
    const flags = /<ns:departmentExceptions>true<.*category.*>false<.*featureOnly.*>false<.*division.*>false</
    expect(backEnd.sent('oruExceptionsOnDemand')[0]!.body).toMatch(flags)
    await tap('Cancel')
    // Unlike a created pick, this request may be repeated, and the message says so.
    await reads('Pick on Demand: this may have been recorded. It does no harm to do it again.')
    // The scan goes through the scanner itself, so it would get no further if the cancelled
    // request still held scans back.
    scanner.scanReceived('070920109268', 'LABEL-TYPE-UPCA')
    await reads('Olive Oil')

    backEnd.spoilNext({ status: 500 }, 'oruExceptionsOnDemand')
    await choose('Pick on Demand')
    await answer('OK')
    await reads('An error occurred while trying to request pick generation')
  })
})

test('a club picks one unit, after a confirmation', async () => {
  await enterStore({ division: '18' })
  await lookUp()
  await choose('Create Pick')
  // The back key closes the question without a pick, which is why the single request at the end
  // can only come from the second try.
  broadcast('backKeyPressedModal')
  await nextTick()
  expect(document.querySelector('.dialog')).toBeNull()
  await choose('Create Pick')
  await reads('Are you sure you want to create a pick?')
  await answer('Yes')
  await reads('Pick created')
  expect(sent('createPick', 'amount')).toEqual(['1'])
})

describe('a price change by the store', () => {
  const landing = 'price-changes-store-initiated-landing'
  const review = 'price-changes-store-initiated-review'
  const ofHomeOffice = 'cannotCreatePriceChangeOnItemWithPendingHomeOfficePriceChange'
  const ofMarkdown = 'cannotCreatePriceChangeOnItemWithPendingMkdnException'
  const underWay = (description: string) => ({
    description,
    startDate: '2027-01-02',
    endDate: '2027-01-09',
  })

  // The flow ends by going to one of these screens, so they are registered here with the
  // parameters their urls take.
  beforeAll(() => {
    addScreen(landing, { url: `/${landing}?upc&tpaRejectionReason&storeClearanceRejectionReason` })
    addScreen(review, { url: `/${review}?startDate&endDate&upc&sipcDescription&xrefIsAligned` })
  })
  beforeEach(() => enterStore())

  const begin = (priceChange?: object) => {
    // The whole priceChange is replaced, so a second call keeps nothing of the first, and a call
    // without an argument clears it. The first item of the store has to be the oats.
    Object.assign(backEnd.store.items[0]!, { priceChange })
    return createPriceChange({ ...oats } as never)
  }

  // The first case shows that a reason without a text of its own appears word for word, and that
  // it comes before the pending changes.
  test.each([
    [{ blocked: 'a word of the back end', pending: ['5000'] }, 'a word of the back end'],
    [{ blockedByHomeOffice: ofHomeOffice }, 'Cannot Create Price Change on Item with Pending Home Office'],
    [
      { underWay: underWay('SI_TEMPPRICE'), noTemporaryPrice: ofMarkdown },
      'Cannot Create Price Change on Item With Expired Temp Price Action',
    ],
    [{ pending: ['5000', '1'] }, 'Item has Store Price Changes for Manager Approval'],
    [{ noClearance: ofHomeOffice }, 'Cannot Create Price Change on Item with Pending Home Office'],
  ])('is refused with %j', async (priceChange, reason) => {
    await begin(priceChange)
    await reads(reason)
    expect(await answer('OK')).toBe('Price Change not Allowed')
    // The associate is still where they were, so neither price change screen has opened.
    expect(screens.front!.state).toBe('landingPage')
  })

  test('starts if nothing forbids it, and one under way is shown', async () => {
    // Neither of these stops a new change: '1' is refused above only together with '5000', and a
    // reason against a temporary price is handed on to the landing screen.
    await begin({ noTemporaryPrice: 'why', pending: ['1'] })
    await opened(landing, {
      upc: oats.upc,
      tpaRejectionReason: 'why',
    })
    // The same markdown reason refuses a change under way of the kind SI_TEMPPRICE in the cases
    // above, but not this kind.
    await begin({ underWay: underWay('SI_INITIATEDCLEARANCE'), noTemporaryPrice: ofMarkdown })
    // The flag is expected as the word 'true', because a url carries text.
    const shown = { sipcDescription: 'SI_INITIATEDCLEARANCE', startDate: '2027-01-02', xrefIsAligned: 'true' }
    await opened(review, shown)
  })

  test('does not start if the checks fail', async () => {
    backEnd.spoilNext({ status: 500 }, 'getItemInStorePricingStatus')
    await begin()
    expect(told()).toBe('Failed to Validate Item for Store Price Change')
  })
})
