import { describe, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import type { PlaceName } from '@/core/screens/place'
import { screens } from '@/core/screens/screens'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { takeInHand } from '@/shared/bins/bin-selection'
import { soapReply } from '../simulator/back-end/soap'
import { placesOf } from '../simulator/store/modulars'
import { answer, backEnd, edit, enterStore, open, opened, reads, tap, told } from './test-kit'

/**
 * Changes that the store makes, while its answer stays away. Whoever gives up the wait hears that it may have been
 * recorded, and goes on as an associate would: nothing is lost, doubled or guessed.
 *
 * What takes more to tell stands with its feature; `spoilNext('unanswered'` finds it.
 */
interface Change {
  job: string
  /** What the store has of its own, and what is true there before. */
  store?: Parameters<typeof enterStore>[0]
  before?: () => void
  /** As far as the tap or the scan that sends the change. */
  send: () => Promise<unknown>
  /** From where it is sent. */
  screen: PlaceName
  /** What stays without an answer, and goes out only once. */
  operation: string
  /** Nobody can give it up: the connection breaks. */
  isAwaited?: boolean
  goOn?: () => Promise<unknown>
  /** In the end. */
  reads: RegExp | string
  has: () => unknown
  is: unknown
}

const OATS = '01234567890'
const itemNamed = (name: string) => backEnd.store.items.find(({ description }) => description === name)!
const oats = () => itemNamed('Rolled Oats Wholegrain')
const butter = () => itemNamed('Butter Salted')
const scan = async (label: string) => broadcast('scanned', label)

/** So many oats lie in these bins, and in no other. */
function put(quantity: number, ...places: number[]) {
  for (const bin of backEnd.store.bins) bin.items = bin.items.filter(({ upc }) => upc !== OATS)
  for (const place of places) backEnd.store.bins[place]!.items.push({ upc: OATS, quantity, pickQuantity: 0 })
}

const held = () =>
  backEnd.store.bins.slice(0, 3).map(({ items }) => items.find(({ upc }) => upc === OATS)?.quantity)

const field = (within = '.screen') =>
  vi.waitFor(
    () =>
      [...document.querySelectorAll<HTMLInputElement>(`${within} input`)].find(
        (one) => !one.closest('[style*="display: none"]'),
      ) ?? expect.fail('no field'),
  )

async function enter(typed: string, within?: string) {
  const one = await field(within)
  await edit(one, typed, 0, one.value.length)
}

async function choose(entry: string) {
  await tap('More')
  await tap(entry)
}

/** Oats are scanned into the third bin. */
async function startBinning() {
  await open('binningEnterBin')
  await scan('B001001003')
  await opened('binningMain')
  await scan(OATS)
  await reads('Rolled Oats')
}

async function moveToFirstBin() {
  await startBinning()
  await tap('Move Item')
  await opened('moveItemBinList')
  await scan('B001001001')
}

async function lookUp() {
  await open('item-lookup', { upc: OATS })
  await reads('On Hand')
}

async function openClubSection() {
  const { sgln } = backEnd.store.sections.at(-6)!
  takeInHand({ bin: 'A75-2', sgln })
  await open('pickingDepts')
  await open('pickingMainTallis', { sgln, sensitivityLevel: 3 })
  await reads('ID 870002')
}

const pallets = () => [...document.querySelectorAll('.swipe-row b')].map((id) => id.textContent)

/** With oats to get. */
async function closeSection() {
  await open('sectionWorkDepts')
  await scan('40001')
  await reads('Check Modular Integrity')
  await tap('DONE')
  await tap('TOPSTOCK HAS NO ITEMS')
  await reads('NO OUTS TO SCAN')
  await scan(OATS)
  await reads('Picks were created')
  await tap('FINALIZE THIS SECTION')
}

const section = {
  before() {
    $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
    localStorage.clear()
    backEnd.store.gets = []
    for (const bin of backEnd.store.bins) bin.capReasons = []
  },
  send: closeSection,
  screen: 'sectionWorkScanOuts',
  isAwaited: true,
  reads: /Dry Goods\s*\d+\s*1/,
  has: () => [backEnd.sent('sectionwork').length, backEnd.store.gets.length],
  is: [1, 1],
} satisfies Partial<Change>

const rolls = () =>
  backEnd.store.freshAreas
    .flatMap(({ sellUpcList }) => sellUpcList)
    .find(({ fpsSellProductDesc }) => fpsSellProductDesc.startsWith('Dinner Rolls'))!.shiftList

const changes: Change[] = [
  {
    job: 'Binning: Move Item, back, Finalize',
    before: () => put(4, 0),
    send: moveToFirstBin,
    screen: 'moveItemBinList',
    operation: 'binItem',
    async goOn() {
      await screens.back()
      await tap('Finalize')
      await reads('Bin 001/001/001 holds 16 of this item already')
      await answer('OK')
    },
    reads: 'Scan/Enter Bin #',
    has: held,
    is: [16, undefined, undefined],
  },
  {
    job: 'Binning: Move Item, another bin is scanned',
    before: () => put(4, 0, 1),
    send: moveToFirstBin,
    screen: 'moveItemBinList',
    operation: 'binItem',
    goOn: () => scan('B001001002'),
    reads: 'Bin 001/001/001 holds 16 of this item already',
    has: held,
    is: [16, 4, undefined],
  },
  {
    job: 'Binning: Finalize, a smaller count, Finalize',
    before() {
      put(4, 0)
      oats().shelfCapacityQty = 0
    },
    async send() {
      await startBinning()
      await enter('36', '.quantity')
      await tap('Finalize')
    },
    screen: 'binningMain',
    operation: 'binItem',
    async goOn() {
      await enter('24', '.quantity')
      await tap('Finalize')
    },
    reads: 'Bin 001/001/003 holds 36 of this item already. CAP the bin to correct that.',
    has: held,
    is: [4, undefined, 36],
  },
  {
    job: 'Bin audit: Pick Item, Finalize',
    before: () => put(24, 2),
    async send() {
      await open('auditingDepts')
      await scan('B001001003')
      await opened('auditingMain')
      await scan(OATS)
      await enter('24', '.quantity')
      await tap('Pick Item')
      await enter('6', '.dialog')
      await answer('Pick')
    },
    screen: 'auditingMain',
    operation: 'workUserPick',
    // Nobody knows what is left, so it is to be counted anew.
    goOn: () => tap('Finalize'),
    reads: 'Please enter a quantity greater than zero',
    has: held,
    is: [undefined, undefined, 18],
  },
  {
    job: 'Fresh truck: Stock, the case is scanned again',
    before() {
      $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
      Object.assign(butter(), { casePackQty: 12, onHandQty: butter().shelfCapacityQty - 5 })
    },
    async send() {
      await open('backroomToolStart')
      await scan(butter().upc)
      await answer('OK')
    },
    screen: 'backroomFreshMain',
    operation: 'stockNewFreight',
    async goOn() {
      await reads('Total Count (ea)7Finish')
      // The same case: its rest is listed already. The next one is another.
      for (const scans of [3, 4]) {
        await scan(butter().upc)
        await vi.waitFor(() => expect(backEnd.sent('processNewFreight')).toHaveLength(scans))
      }
    },
    reads: 'Total Count (ea)19Finish',
    has: () => butter().onHandQty - butter().shelfCapacityQty,
    is: 0,
  },
  {
    job: 'Item: Create Pick, Create Pick',
    before: () => void (oats().pendingPickQty = 0),
    async send() {
      await lookUp()
      await choose('Create Pick')
      await answer('OK')
    },
    screen: 'item-lookup',
    operation: 'createPick',
    goOn: () => choose('Create Pick'),
    reads: 'Item has pending picks (12)',
    has: () => oats().pendingPickQty,
    is: 12,
  },
  {
    job: 'Item: Inactivate',
    async send() {
      await lookUp()
      await choose('Inactivate')
    },
    screen: 'item-lookup',
    operation: 'inactivateAnItem',
    reads: 'Status /INACT',
    has: () => oats().isActive,
    is: false,
  },
  {
    job: 'Item: Put Item on feature',
    async send() {
      await lookUp()
      await choose('Put Item on feature')
    },
    screen: 'item-lookup',
    operation: 'addItemToFeature',
    goOn: () => tap('View Details'),
    reads: 'Item is on feature',
    has: () => oats().isOnFeature,
    is: true,
  },
  {
    job: 'Item: Order Item, Order Item',
    async send() {
      await lookUp()
      await tap('Order Item')
      await opened('manual-order-main')
      await enter('2')
      await tap('PLACE ORDER')
    },
    screen: 'manual-order-main',
    operation: 'placeManualOrder',
    async goOn() {
      await opened('item-lookup')
      await tap('Order Item')
    },
    reads: /Manual.*24/,
    has: () => oats().manualOrderQty,
    is: 24,
  },
  {
    job: 'Item: Set to Zero',
    async send() {
      await lookUp()
      await open('sw-item-lookup', { upc: OATS })
      await tap(/Set to Zero/i)
    },
    screen: 'sw-item-lookup',
    operation: 'adjustPIOnHand',
    reads: /Bin\s*0\s*On Hand/,
    has: () => oats().onHandQty,
    is: 0,
  },
  {
    job: 'Club pick: a pallet is scanned',
    store: { division: '18' },
    async send() {
      await openClubSection()
      await scan('870002')
    },
    screen: 'pickingMainTallis',
    operation: 'finalizePick_AL',
    reads: 'ID 870001',
    has: pallets,
    is: ['ID 870001', 'ID 870003'],
  },
  {
    job: 'Price change: Activate',
    async send() {
      await open('price-changes-clearance-tool-activities')
      for (const then of ['3 Items', '']) {
        await reads('SHELF LABEL')
        const labels = [...document.querySelectorAll<HTMLElement>('label, [role=radio]')]
        const label = labels.find(({ textContent }) => textContent!.includes('SHELF LABEL'))!
        ;(label.querySelector('input') ?? label).click()
        await scan('00A0F8123456')
        await tap('Next')
        if (!then) break
        await reads(then)
        await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
        await tap('Activate')
      }
    },
    screen: 'price-changes-clearance-tool-activities',
    operation: 'activatePriceChange',
    reads: '2 Items',
    has: () => backEnd.store.pendingPriceChanges.some(({ upc }) => upc === itemNamed('Teddy Bear').upc),
    is: false,
  },
  { job: 'Section Work: a section is closed', operation: 'finalizeSectionAudit', ...section },
  { job: 'Section Work: its report', operation: 'sectionwork', ...section },
  {
    job: 'Section Work: a modular gets a place, another label is scanned',
    async send() {
      await open('sectionWorkDepts')
      await open('sectionWorkCatg', { deptNbrs: '92' })
      await tap(/No Location/)
      await opened('sectionWorkScanAL')
      await scan('40001')
    },
    screen: 'sectionWorkScanAL',
    operation: 'ALAssignModularToSection',
    async goOn() {
      await scan('40002')
      await vi.waitFor(() => expect(told()).toBe('Invalid Aisle Location'))
    },
    reads: /A92-1.*Step 1 of 4/,
    has: () =>
      backEnd.store.modulars
        .filter(({ planId }) => planId === '4921')
        .flatMap((modular) => placesOf(backEnd.store, modular).map(({ id }) => id)),
    is: ['40001'],
  },
  {
    job: 'Fresh production: PRODUCE ORDER, PRODUCE ORDER',
    async send() {
      await open('fresh-production-department-selection')
      await tap('Bakery')
      await tap(/Dinner Rolls/)
      await opened('fresh-production-item-production')
      await enter('4')
      await tap('PRODUCE ORDER')
    },
    screen: 'fresh-production-item-production',
    operation: 'order/',
    goOn: () => tap('PRODUCE ORDER'),
    reads: 'Recorded already: 4. Record another 4?',
    has: () => Math.max(...rolls().map(({ todayActualProductionQty }) => todayActualProductionQty)),
    is: 4,
  },
  {
    job: 'Annual inventory: START INVENTORY',
    store: { audits: [{ id: 'A2', status: 'INITIAL' }], user: { domain: 'HO' } },
    async send() {
      await open('startAnnualAudit')
      await tap('Inventory Prep Status')
      await tap('PRECOUNT RELEASE')
      await answer('START INVENTORY')
    },
    screen: 'annualAuditInventoryPrep',
    operation: 'release',
    isAwaited: true,
    reads: 'Switched to Inventory Day mode',
    has: () => backEnd.store.audits[0]!.status,
    is: 'INPROGRESS',
  },
]

test.each(changes)('$job', async ({ store, before, send, screen, operation, ...change }) => {
  await enterStore(store)
  before?.()
  backEnd.spoilNext(change.isAwaited ? 'unheard' : 'unanswered', operation)
  await send()
  const sent = () => backEnd.requests.filter(({ url }) => url.endsWith(operation)).length
  await vi.waitFor(() => expect(sent()).toBe(1))
  if (!change.isAwaited) {
    expect(screens.front!.state).toBe(screen)
    await tap('Cancel', document.querySelector('.waiting')!)
    await reads('this may have been recorded')
  }
  await change.goOn?.()
  await reads(change.reads)
  await vi.waitFor(async () => expect(await change.has()).toEqual(change.is))
  expect(sent()).toBe(1)
})

describe.each(['store', 'personal'])(
  'an answer with a good status that names an error, on a %s device',
  (device) => {
    const error = { code: '500', description: 'The store is closed' }
    const refuse = (operation: string) => {
      const reply = { [`${operation}Response`]: { error } }
      backEnd.spoilNext(device === 'store' ? soapReply(reply) : { body: JSON.stringify(reply) }, operation)
    }

    test.each([
      ['createPick', () => choose('Create Pick').then(() => answer('OK')), 'trying to create the pick'],
      ['workUserPick', () => tap('001/001/001').then(() => answer('PICK')), 'trying to work the pick'],
    ])('is a refusal: %s', async (operation, send, said) => {
      await enterStore({ device })
      await lookUp()
      refuse(operation)
      await send()
      await reads(said)
    })
  },
)
