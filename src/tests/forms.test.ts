/*
 * Puts many different forms through the same tests, each described by how it is opened,
 * recognised, filled and handed in. The first test takes all forms, the second those that can be
 * handed in, and the third those that can also be opened for something else. Each compares
 * snapshots from `entered` or the names of the screens on the way back, to tell a form that was
 * kept from one that was rebuilt or left behind. The last test covers an open form without
 * entries.
 */
import { expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { restartApp } from '@/shell/app-update'
import { answer, backEnd, choose, enterStore, open, opened, reads, tap } from './test-kit'
import { OATS, chooseEntry, enter, itemNamed, linkPrinter, lookUpOats, oats, scan } from './test-steps'

/**
 * The optional steps decide which tests a form takes part in. A form with `prepareOther` needs
 * `send` as well, because the third test uses both, and `shows` has to fit either of the two
 * openings.
 */
interface Form {
  name: string
  store?: Parameters<typeof enterStore>[0]
  /** Opens the form. */
  prepare: () => unknown
  /** A text that tells that the form has loaded. */
  shows: string | RegExp
  /**
   * Has to change something that `entered` can see, or the first test fails.
   */
  fill: () => unknown
  /** Hands the form in. */
  send?: () => unknown
  /** Opens the same form for something else. */
  prepareOther?: () => unknown
}

/**
 * Read at the time of the call, from the store that the running test has entered.
 */
const pallet = (place: number) => backEnd.store.pallets[place]!.id
const endcap = { type: 'SF', location: '1', name: 'A1-1', itemChoice: 'Individual', comments: '' } as const
const abroad = { site: '5722', country: 'UK' }

/** Each form starts with a value of its own. Built anew, it would send that value instead of the entered one. */
const forms: Form[] = [
  {
    name: 'a waste entry',
    store: abroad,
    async prepare() {
      await open('vesk-waste-entry-scan')
      await scan(OATS)
    },
    shows: 'Reason',
    fill: () => enter('3'),
    // The reason is chosen here and not while filling, so the forms left open in the tests hold
    // just the number.
    async send() {
      await choose('Damaged')
      await tap('Create Entry')
    },
    async prepareOther() {
      await open('vesk-waste-entry-scan')
      await scan(itemNamed('Mac & Cheese').upc)
    },
  },
  {
    name: 'a markdown',
    store: abroad,
    async prepare() {
      await open('vesk-item-scanner')
      await scan(OATS)
    },
    shows: 'Sell By',
    fill: () => enter('3', '.quantity'),
    // The label needs a printer first, so the setup opens in between. The scanned code names the
    // printer, and the form counts as handed in when the item scanner is back.
    async send() {
      await choose('Dented')
      await tap('Print Label')
      await opened('vesk-printer-setup')
      await scan('00A0F8123456')
      await tap('Print')
      await opened('vesk-item-scanner')
    },
  },
  {
    name: 'a correction of a markdown',
    store: abroad,
    async prepare() {
      await open('vesk-markdown-correction-scanner')
      await scan(OATS)
    },
    shows: 'Previous',
    fill: () => enter('3', '.quantity'),
  },
  {
    name: 'an order',
    async prepare() {
      await lookUpOats()
      await tap('Order Item')
    },
    shows: 'PLACE ORDER',
    fill: () => enter('3'),
    send: () => tap('PLACE ORDER'),
  },
  {
    name: 'a production of bread',
    async prepare() {
      await open('fresh-production-department-selection')
      await tap('Bakery')
      await tap(/Dinner Rolls/)
    },
    shows: 'PRODUCE ORDER',
    fill: () => enter('3'),
    send: () => tap('PRODUCE ORDER'),
    async prepareOther() {
      await open('fresh-production-department-selection')
      await tap('Bakery')
      await tap(/French Bread/)
    },
  },
  {
    name: 'signs to print',
    store: { division: '18' },
    prepare: () => $printerSetup.showSigns({ itemNbr: '123456', upc: OATS, description: 'Rolled Oats' }),
    shows: '5x7 SIGN',
    fill: () => enter('3', '.quantity'),
  },
  {
    name: 'a temporary price',
    // The printer is linked before the screen opens, and the promise is returned so that the
    // caller can wait for the screen.
    prepare() {
      linkPrinter()
      return open('price-changes-store-initiated-review', { upc: OATS, sipcDescription: 'SI_TEMPPRICE' })
    },
    shows: 'Rolled Oats',
    fill: () => enter('2.22'),
  },
  {
    name: 'approvals',
    async prepare() {
      // Gives the oats a count that waits for approval. It has to be in the store before the
      // screen loads its list.
      oats().pendingSalesFloorCountQty = 5
      await open('managerApprovalsMain', { deptNbr: oats().acctDeptNbr })
    },
    shows: 'Rolled Oats',
    // Nothing is typed here, so the snapshot has to notice the decision by the chosen elements or
    // the text.
    fill: () => tap('DENY'),
  },
  {
    name: 'items to precount',
    prepare: () => open('annualPrecountScanItem', { fixtureType: 'Endcap', place: endcap }),
    shows: 'Scan each item',
    // Waits until the item is listed, because the snapshot is taken as soon as this step ends.
    async fill() {
      await scan(OATS)
      await reads('Rolled Oats')
    },
    send: () => tap('Submit'),
  },
  {
    name: 'pallets to combine',
    store: { division: '18' },
    async prepare() {
      await open('managePallet', { palletId: pallet(0) })
      await reads('Rolled Oats')
      await chooseEntry('Combine Pallets')
    },
    shows: 'Target Pallet',
    async fill() {
      await scan(pallet(1))
      await reads(`Pallet ID ${pallet(1)}`)
    },
  },
  {
    name: 'items from topstock',
    async prepare() {
      await open('downstockMain')
      await tap(/^92 Dry Goods/)
      await tap(/A92-1/)
    },
    shows: 'ITEM MISSING',
    fill: () => scan(backEnd.store.shelfFindings[0]!.UPC),
  },
]

/** Everything that is entered or listed in the form in front. */
function entered() {
  // Looks just at the screen in front, found by its state, and leaves out other screens in the
  // document.
  const page = document.querySelector(`[data-state="${screens.front!.state}"]`)!
  // What is typed into an input is not part of `textContent`, so it is read separately. `checked`
  // is included because the value of a checkbox stays the same when it is ticked.
  const values = [...page.querySelectorAll('input')].map(({ value, checked }) => [value, checked])
  const chosen = [...page.querySelectorAll('[aria-checked=true]')].map(({ textContent }) => textContent)
  return { values, chosen, text: page.textContent }
}

test.each(forms)(
  '$name: entries are kept while the associate does another task, and a restart asks first',
  async ({ store, prepare, shows, fill }) => {
    await enterStore(store)
    await prepare()
    await reads(shows)
    const { state } = screens.front!
    const atFirst = entered()
    await fill()
    const before = entered()
    // If filling changed nothing, the comparisons below would pass even for a form that had been
    // rebuilt.
    expect(before).not.toEqual(atFirst)
    // Both end the covered screens: the first by `startsAfresh`, the second by `dropKept`.
    for (const task of ['main-sales-floor-tool', 'pickingDepts'] as const) {
      await $stateLoader.go(task, {}, { startsTask: true })
      await opened(task)
      await screens.back()
      expect(screens.front!.state).toBe(state)
      // Repeats the comparison for a while, since the form may need a moment after it returns.
      await vi.waitFor(() => expect(entered()).toEqual(before))
    }
    const restart = vi.fn()
    // Not awaited yet, because the restart waits for the answer given in the next step.
    const restarting = restartApp(restart)
    expect(await answer('Cancel')).toBe('Restart App')
    await restarting
    // After "Cancel" the entries are untouched and the restart function has not been called.
    expect([entered(), restart.mock.calls]).toEqual([before, []])
    void restartApp(restart)
    await answer('Restart App')
    await vi.waitFor(() => expect(restart).toHaveBeenCalledOnce())
  },
)

test.each(forms.filter(({ send }) => send))(
  '$name: once it is handed in, the way back leads past the one that was left by the menu',
  async ({ store, prepare, shows, fill, send }) => {
    await enterStore(store)
    await open('main-sales-floor-tool')
    await prepare()
    await reads(shows)
    await fill()
    const { state } = screens.front!
    // Leaves the first, filled form by way of the menu. The same form is then opened again, so two
    // of them could lie on the way back.
    await $stateLoader.go('main-sales-floor-tool', {}, { startsTask: true })
    await opened('main-sales-floor-tool')
    await prepare()
    await reads(shows)
    await fill()
    await send!()
    await vi.waitFor(() => expect(screens.front!.state).not.toBe(state))
    const way = [screens.front!.state]
    // Goes back until there is nothing left and notes each screen. The handed-in form and the one
    // left earlier share a state, so its absence rules out both.
    while (await screens.back()) way.push(screens.front!.state)
    expect(way).not.toContain(state)
    // Shows that the way back really led as far as the menu. An empty way would also lack the
    // form.
    expect(way).toContain('main-sales-floor-tool')
  },
)

// The form for the other item is filled first and left open, then the same work is done and handed
// in for the usual item. Handing in must not take the first form along.
test.each(forms.filter(({ prepareOther }) => prepareOther))(
  '$name: what was entered is still there after the same work for another item',
  async ({ store, prepare, shows, fill, send, prepareOther }) => {
    await enterStore(store)
    await prepareOther!()
    await reads(shows)
    await fill()
    const { state } = screens.front!
    const before = entered()
    await $stateLoader.go('main-sales-floor-tool', {}, { startsTask: true })
    await prepare()
    await reads(shows)
    await fill()
    await send!()
    await vi.waitFor(() => expect(screens.front!.state).not.toBe(state))
    // The expectation ends the loop with a failure if the way back runs out before the form
    // appears.
    while (screens.front!.state !== state) expect(await screens.back()).toBe(true)
    // Both forms have the same state, but their texts name different items, so the snapshot also
    // shows that it is the right one.
    expect(entered()).toEqual(before)
  },
)

test('an app without entries restarts at once, also from an open form', async () => {
  await enterStore()
  await lookUpOats()
  await open('annualPrecountScanItem', { fixtureType: 'Endcap', place: endcap })
  const restart = vi.fn()
  // No question is answered here. If one were asked, the restart would keep waiting and the test
  // would run out of time.
  await restartApp(restart)
  expect(restart).toHaveBeenCalledOnce()
})
