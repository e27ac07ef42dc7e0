/*
 * Holds scenarios for prices, price changes and financial counts that a colleague alters while an
 * associate's screen still shows older values. Helpers set up the store and open the screen, the
 * `colleague` step changes the store's objects directly, and sending then has to bring up the
 * newer value or merge both changes. Where a scenario goes on after the notice, the associate
 * sends again knowingly. The expected results show whose value survives.
 */
import { answer, backEnd, choose, open, opened, reads, tap, textInSight } from '../test-kit'
import { enter, itemNamed, linkPrinter, oats, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

/**
 * Shifts the present time by whole days of 86,400,000 ms and keeps the UTC date as yyyy-mm-dd, the
 * format that date inputs take. `day(-1)` is yesterday.
 */
const day = (days: number) => new Date(Date.now() + days * 86_400_000).toISOString().slice(0, 10)

/** Gives the oats a price of the store's own: 8.00 instead of 10.00. */
function setPrice(description: string) {
  linkPrinter()
  Object.assign(oats(), { retail: 8, wasPrice: 10, margin: 50 })
  // The change began yesterday and ends in five days, so it is under way on whatever day the tests
  // run.
  oats().priceChange = { underWay: { description, startDate: day(-1), endDate: day(5) } }
}

async function review(sipcDescription: string) {
  await open('item-lookup')
  // Takes the dates from the store, so `setPrice` has to run first; without a change under way
  // this line throws.
  const { startDate, endDate } = oats().priceChange!.underWay!
  const params = { upc: oats().upc, sipcDescription, startDate, endDate, xrefIsAligned: 'true' }
  await open('price-changes-store-initiated-review', params)
  await reads('$ 8.00')
}

const closeNews = () => tap('OK')

/**
 * The base of the three temporary price scenarios. It moves the end date from day 5 to day 7,
 * sends, closes the notice and sends again. Scenarios override only the step that differs.
 */
const temporary = {
  before: () => setPrice('SI_TEMPPRICE'),
  async prepare() {
    await review('SI_TEMPPRICE')
    const end = document.querySelector<HTMLInputElement>('input[type=date]:not(:disabled)')!
    end.value = day(7)
    // Setting `value` from a script fires no event, so the screen would not learn of the new date
    // without this one.
    end.dispatchEvent(new Event('input'))
  },
  send: () => tap('ADJUST'),
  async goOn() {
    await closeNews()
    await tap('ADJUST')
    await reads('Adjusted Store Price Change')
  },
  // The optional chaining matters because one colleague deletes the price change; the end date is
  // then undefined until a new one is stored.
  has: () => [oats().retail, oats().priceChange?.underWay?.endDate],
} as const

const waits = (name: string) =>
  backEnd.store.pendingPriceChanges.some(({ upc }) => upc === itemNamed(name).upc)

/** A colleague activates the price change of this item. */
function activate(name: string) {
  const { upc } = itemNamed(name)
  const { store } = backEnd
  // Builds a new list without the item and leaves the other changes waiting. `waits` reads the
  // store afresh and so sees the new list.
  store.pendingPriceChanges = store.pendingPriceChanges.filter((change) => change.upc !== upc)
}

async function openPrintTab() {
  await open('price-changes-aisles', { deptNum: '5', deptName: 'FROZEN' })
  await open('price-changes-print-tab', { deptNum: '5', aisle: '5', aisleZone: 'A' })
  await reads('Regular Retail')
  // Earlier screens may still be in the document, so the selector is limited to the last one.
  document.querySelector<HTMLElement>('.screen:last-of-type .list button')!.click()
  await opened('price-changes-printer-setup')
  await choose('SHELF LABEL')
  await scan('00A0F8123456')
  await tap('Next')
  await reads('ACTIVATE SELECTED')
}

/** The price change of the beef, which has to be counted for it. */
const beef = () => backEnd.store.pendingPriceChanges.find(({ id }) => id === '7740')!

/**
 * Links the beef and the oats through the same prime item number. One scenario passes the number
 * of the oats, another passes one of no item.
 */
function setPrimeItem(primeItemNbr: string) {
  for (const item of [itemNamed('Ground Beef Lean'), oats()])
    Object.assign(item, { primeItemNbr, isInCrossReferenceChain: true })
}

async function countBeef() {
  linkPrinter()
  await open('price-changes-pre-work-tab', { deptNum: '4', aisle: '4', aisleZone: 'A' })
  await tap(/Ground Beef Lean/)
  await opened('price-changes-financial-count')
  await reads(/Department 4/)
}

export default [
  {
    job: 'Temp Price Review: a colleague lowers the price, another end date is entered',
    ...temporary,
    // The two changes touch different fields, so both survive: the colleague's 7.60 and the
    // associate's end date on day 7.
    colleague: () => (oats().retail = 7.6),
    reads: /Rolled Oats.*: \$ 7\.60/,
    is: [7.6, day(7)],
  },
  {
    job: 'Temp Price Review: a colleague prolongs it, another price is entered',
    ...temporary,
    // The reverse case replaces the shared `prepare`: only the price is entered, so the
    // colleague's day 9 has to remain.
    async prepare() {
      await review('SI_TEMPPRICE')
      await enter('7.5')
    },
    colleague: () => (oats().priceChange!.underWay!.endDate = day(9)),
    reads: /End Date: \d\d-\d\d-/,
    is: [7.5, day(9)],
  },
  {
    job: 'Temp Price Review: a colleague has ended it, another end date is entered',
    ...temporary,
    // Puts the price back to 10 and deletes the change, as if it had ended. Adjusting again stores
    // the associate's day 7 at the price of 10.
    colleague() {
      oats().retail = 10
      delete oats().priceChange
    },
    reads: /\$ 10\.00\s*Item Returned to Base/,
    is: [10, day(7)],
  },
  {
    job: 'Clearance Review: a colleague lowers the price, END CLEARANCE',
    before: () => setPrice('SI_INITIATEDCLEARANCE'),
    async prepare() {
      await review('SI_INITIATEDCLEARANCE')
      await choose('RETURN')
    },
    // No step follows the notice, so the price of 4 has to remain; ending the clearance on
    // outdated figures would overwrite it.
    colleague: () => (oats().retail = 4),
    send: () => tap('END CLEARANCE'),
    reads: /Rolled Oats.*: \$ 4\.00/,
    has: () => oats().retail,
    is: 4,
  },
  {
    job: 'Create Price Change: a colleague has set a temporary price',
    before: () => {
      linkPrinter()
      Object.assign(oats(), { retail: 8, wasPrice: 10 })
    },
    async prepare() {
      await open('item-lookup')
      const kind = { priceChangeType: 'SI_CLEARANCE', pricingEventNumber: 2030 }
      await open('price-changes-store-initiated-creation', { upc: oats().upc, ...kind })
      await reads('$ 8.00')
      // The associate wants 7, while the colleague has set 7.60. The notice has to come before
      // anything is created, so 7.60 stays.
      await enter('7')
    },
    colleague: () => (oats().retail = 7.6),
    send: () => tap('Create Price Change'),
    reads: /Rolled Oats.*: \$ 7\.60/,
    has: () => oats().retail,
    is: 7.6,
  },
  {
    job: 'Price Changes: a colleague has activated one of two',
    async prepare() {
      await openPrintTab()
      await tap('SELECT ALL')
    },
    colleague: () => activate('Vanilla Ice Cream'),
    send: () => tap('ACTIVATE SELECTED'),
    reads: 'Vanilla Ice Cream: No Price Change Waits Here',
    // The same tap has to activate the pizza although the ice cream is gone: neither may the pizza
    // still wait nor may the screen report a failure.
    has: () => [waits('Pizza Margherita'), textInSight().includes('Failed')],
    is: [false, false],
  },
  {
    job: 'Price Changes: a colleague has activated the item',
    async prepare() {
      await openPrintTab()
      await tap('EXPAND ALL')
      // The second argument points the tap at the scrolling area of the last screen, away from
      // other menus called More.
      await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
    },
    colleague: () => activate('Vanilla Ice Cream'),
    send: () => tap('Activate'),
    reads: 'Vanilla Ice Cream: No Price Change Waits Here',
    goOn: closeNews,
    // After the notice, the activated ice cream has to leave the list while the untouched pizza
    // stays on it.
    has: () => [/Pizza/.test(textInSight()), /Vanilla|Failed/.test(textInSight())],
    is: [true, false],
  },
  {
    job: 'Financial count: a colleague has counted 20 already, SUBMIT COUNT',
    async prepare() {
      await countBeef()
      await enter('12', '.quantity')
    },
    colleague: () => (beef().quantity = 20),
    send: () => tap('SUBMIT COUNT'),
    reads: 'Ground Beef Lean: 20',
    // The typed 12 has to be held back: 20 was counted in the meantime and is still stored after
    // the notice.
    has: () => beef().quantity,
    is: 20,
  },
  {
    job: 'Financial count: a colleague has counted the same, SUBMIT COUNT',
    async prepare() {
      await countBeef()
      await enter('12', '.quantity')
    },
    // Both counted 12, so there is nothing to decide and the submission succeeds without a notice.
    colleague: () => (beef().quantity = 12),
    send: () => tap('SUBMIT COUNT'),
    reads: 'Submitted financial count',
    has: () => beef().quantity,
    is: 12,
  },
  {
    job: 'Financial count: a colleague scans weighed packages, too',
    prepare: countBeef,
    colleague: () => (beef().quantity = 2),
    // A scan adds to the count instead of replacing it. The result of 3.25 is the colleague's 2
    // plus 1.25 from this package, so the sum has to start from the store's present count.
    send: () => scan('0125270101500400000'),
    reads: 'Successfully printed new label',
    has: () => beef().quantity,
    is: 3.25,
  },
  {
    job: 'Financial count: a colleague scans packages, too, and the item has another prime item',
    before: () => setPrimeItem(oats().itemNbr),
    prepare: countBeef,
    colleague: () => (beef().quantity = 2),
    send: () => scan('0125270101500400000'),
    reads: 'Successfully printed new label',
    has: () => beef().quantity,
    is: 3.25,
  },
  {
    job: 'Financial count: a colleague has counted 20 already, and the prime item is not on file',
    before: () => setPrimeItem('4711'),
    async prepare() {
      await countBeef()
      await enter('12', '.quantity')
    },
    colleague: () => (beef().quantity = 20),
    send: () => tap('SUBMIT COUNT'),
    reads: 'Ground Beef Lean: 20',
    // Once the associate has seen the 20, submitting again counts as a decision, and 12 replaces
    // it.
    async goOn() {
      await answer('OK')
      await tap('SUBMIT COUNT')
    },
    has: () => beef().quantity,
    is: 12,
  },
] satisfies Colleagues[]
