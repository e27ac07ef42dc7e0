/*
 * Drives the downstock screens through taps and scans, from the list of departments to step 2,
 * against a simulated store. A test places shelf findings, opens the screens and checks the
 * visible text, the messages and the requests sent. `spoilNext` makes the next matching request
 * fail, hang or give another reply, so it has to be called before the action that sends the
 * request. `beforeEach` enters the store anew, but the `count` behind the default gaps runs on
 * through all the tests.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import {
  backEnd,
  enterStore,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import type { ShelfFinding } from '../../../../simulator/features/ORU_Downstock'

/**
 * Findings hold twelve digits, while the scans below send the first eleven, so the tests also
 * cover the matching of the two forms.
 */
const OATS = '012345678905'
const RICE = '070920105155'
/**
 * Every finding carries this time, and the test of kept pictures depends on it.
 */
const TIME = '2026-06-01T05:00:00Z'

beforeEach(() => enterStore())

interface Found extends Partial<Omit<ShelfFinding, 'topstock' | 'finding'>> {
  /** The place in topstock, such as "A12-3". */
  at?: string
  /**
   * The x position in the topstock picture, which decides the item's number in the list.
   */
  x?: number
  /** The section of the shelf, and the x position in its picture. */
  gap?: [section: number, x: number]
  code?: string
}

/**
 * Gives each finding without a `gap` its own x position, so two findings of the same item stay
 * distinct. Tests that check positions set `gap` themselves.
 */
let count = 0

function found({
  at = 'A12-3',
  x = 0,
  gap: [section, gapX] = [3, ++count],
  code = 'OUT',
  ...more
}: Found = {}) {
  // "A12-3" becomes zone A, aisle 12 and section 3. The case of the zone is kept, so "a1-1" and
  // "A1-1" are different aisles.
  const [, zone, aisle, above] = /(\w)(\d+)-(\d+)/.exec(at)!
  const spot = { zone: zone!, aisle: Number(aisle), y: 0, width: 100, height: 50, timestamp: TIME }
  return {
    department: '92',
    category: 12,
    modSection: 3,
    catgDesc: 'RICE AND OATS',
    UPC: OATS,
    itemNbr: '123456',
    session: 'first',
    ...more,
    topstock: { ...spot, section: Number(above), x },
    finding: { ...spot, section, x: gapX, code },
  }
}

const place = (findings: Found[]) => (backEnd.store.shelfFindings = findings.map(found))

/**
 * Needs at least one finding in department 92 at A12-3, which the defaults of `found` provide.
 */
async function openSection(findings: Found[]) {
  place(findings)
  await open('downstockMain')
  await tap(/^92 Dry Goods/)
  await tap(/A12-3/)
  await opened('downstockPartOne')
  // Wait until the item descriptions have loaded.
  await vi.waitFor(() => expect(textInSight()).not.toContain('Loading'))
}

/**
 * Failed requests count too, so a length here is the number of attempts. The time of resolving
 * differs from run to run and is left out.
 */
const posted = () =>
  backEnd.requests
    .filter(({ url }) => url.endsWith('/findings/zone/A/aisle/12'))
    .map(({ body }) => JSON.parse(body).map(({ resolveTime: _, ...one }: Record<string, unknown>) => one))

/** Simulates that the picture has loaded with this size. */
async function showPicture(width: number, height: number) {
  // Takes the last image that isn't inside a hidden element, since cached screens stay in the
  // document. `expect.fail` throws, which makes `waitFor` try again until there is one.
  const image = await vi.waitFor(
    () =>
      [...document.querySelectorAll('img')].filter((one) => !one.closest('[style*="display: none"]')).pop() ??
      expect.fail('no picture'),
  )
  // No real image is loaded here, and these sizes are read-only, so they are defined on the
  // element before the event is sent.
  Object.defineProperties(image, { naturalWidth: { value: width }, naturalHeight: { value: height } })
  image.dispatchEvent(new Event('load'))
  return image
}

test('departments are sorted by number, and aisles by the work in them, with the last one worked on top', async () => {
  place([
    { department: '92', at: 'a1-1' },
    { department: '92', at: 'B1-1' },
    { department: '92', at: 'A10-1' },
    { department: '92', at: 'A9-12' },
    { department: '92', at: 'A12-3', category: 1044 },
    { department: '92', at: 'A12-12', category: 7 },
    { department: '5' },
    { department: '99' },
  ])
  await open('downstockMain')
  // Department 99 has a finding but isn't listed.
  await reads(/Outs and Lows ?5 Frozen ?1 ?92 Dry Goods ?6 *$/)
  await tap(/^92/)
  const aisles = () =>
    [...document.querySelectorAll('.aisle h2')].map(({ textContent }) => textContent).join()
  // A12 leads with two sections. The others have one each and follow by zone and then by number,
  // so A9 comes before A10, and the small "a" comes last.
  await vi.waitFor(() => expect(aisles()).toBe('A12,A9,A10,B1,a1'))
  // Sections are sorted as numbers, 3 before 12, even though the category of A12-3 is the higher
  // one.
  await reads(/A12-3 .*A12-12 /)
  await tap(/A10-1/)
  await opened('downstockPartOne', { deptNbr: '92', categoryNbr: '12', sectionNbr: '1' })
  await screens.back()
  await vi.waitFor(() => expect(aisles()).toBe('A10,A12,A9,B1,a1'))

  backEnd.spoilNext({ body: '{"messageId":7}' }, 'downstock')
  await screens.back()
  await reads('No outstanding outs.')
  // The departments were shown twice, but their names were requested once and then reused.
  expect(backEnd.sent('getStoreDepts')).toHaveLength(1)
})

test('a failed request is not shown as an empty list', async () => {
  backEnd.spoilNext({ status: 500 }, 'downstock')
  await open('downstockMain')
  await reads(/An error occurred while getting the list of departments ?Try Again/)
  backEnd.spoilNext('silence', 'downstock')
  await tap('Try Again')
  await vi.waitFor(() => expect(backEnd.sent('downstock')).toHaveLength(2))
  cancelPendingServiceCalls(true)
  await reads('Try Again')
  // Cancelling brings up the retry button without a message, and it must not look as if there were
  // no work.
  expect([told(), textInSight()]).toEqual([undefined, expect.not.stringContaining('No outstanding')])

  await tap('Try Again')
  backEnd.spoilNext({ status: 500 }, 'department/92')
  await tap(/^92/)
  await vi.waitFor(() => expect(told()).toBe('An error occurred while getting the list of departments'))
  await opened('downstockMain')

  // The only finding left belongs to the department that can't be listed, so the screen offers
  // another try instead of reporting that nothing is out.
  place([{ department: '99' }])
  await open('landingPage')
  await open('downstockMain')
  await reads('Try Again')
})

test('an empty list of departments is requested again', async () => {
  place([{}])
  // The empty reply must not be kept for later visits, or the second try would fail in the same
  // way.
  backEnd.spoilNext({ body: '[]' }, 'getStoreDepts')
  await open('downstockMain')
  await tap('Try Again')
  await reads('92 Dry Goods')
})

test('items are scanned or marked as missing, and the findings are sent separately for each shelf scan', async () => {
  await openSection([
    { x: 300, gap: [4, 20], UPC: RICE, itemNbr: '500' },
    { x: 100, gap: [3, 30] },
    { x: 200, gap: [3, 40], session: 'second', code: 'LOW' },
    { x: 400, gap: [3, 50], UPC: '070920109990', code: 'HIGH', session: 'second' },
  ])
  // The numbers follow the x positions 100, 200, 300 and 400, not the order in which the findings
  // were placed.
  await reads(/0012-0003-XXXX ?A12-3.*1 ?Rolled Oats.*1st UPC.*Why Out.*2 ?Rolled Oats.*PI ≤ SC.*4th UPC/)
  // Fakes a layout: rows are 100 pixels high, and the list shows 400 pixels.
  const rowsOf = (element: Element) => [...element.parentElement!.children]
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    return (
      this.id ? { top: 100 * rowsOf(this).indexOf(this), height: 100 } : { top: 0, height: 400 }
    ) as DOMRect
  })
  const list = document.querySelector('[data-state="downstockPartOne"] .scroll')!
  const done = () => document.querySelector<HTMLButtonElement>('footer button')!.disabled === false
  broadcast('scanned', '*1')
  expect(told()).toBe('An error occurred while looking up the item')
  broadcast('scanned', '07092010999')
  // The scanned item is the fourth row, from 300 to 400 with its middle at 350. The middle of the
  // list is at 200, so it scrolls by 150.
  expect(list.scrollTop).toBe(150)
  broadcast('scanned', '99999999999')
  expect(told()).toBe('Please scan item on the list.')
  // One scan marks both rows of oats, which leaves the rice as the last item to be settled.
  broadcast('scanned', '01234567890')
  await reads(/(Rolled Oats.*ITEM SCANNED.*){2}ITEM MISSING/)
  // The faked layout ends here, before the rest of the test goes on to another screen.
  vi.mocked(Element.prototype.getBoundingClientRect).mockRestore()
  await tap('ITEM MISSING')
  expect(done()).toBe(true)
  await tap('UNDO')
  expect(done()).toBe(false)
  await tap('ITEM MISSING')
  await tap('ALL ON CART')
  await reads(/Step 2 of 2.*Rolled Oats.*Rolled Oats/)
  expect(textInSight()).not.toMatch(/07092010515|UNDO/)
  const closed = { status: 'CLOSED', section: 3, y: 0 }
  await vi.waitFor(() => expect(posted()).toHaveLength(2))
  // There is one request for each session, not for each item. The positions are those of the gaps
  // on the shelf, so the oats are sent with x 30 and not with their 100 in topstock.
  expect(posted()).toEqual([
    [
      { ...closed, x: 30, session: 'first' },
      { feedback: 'NO TOP STOCK FOUND', status: 'REJECTED', x: 20, y: 0, section: 4, session: 'first' },
    ],
    [
      { ...closed, x: 40, session: 'second' },
      { ...closed, x: 50, session: 'second' },
    ],
  ])
})

test('a UPC-A barcode read as EAN-13 finds its item; leaving the screen removes "UNDO"', async () => {
  await openSection([{}, { UPC: RICE, itemNbr: '500' }])
  // These twelve digits match nothing as they stand. Without the first zero they become
  // 01234567890, which is the oats.
  broadcast('scanned', '001234567890')
  await reads(/ITEM SCANNED.*ITEM MISSING/)
  await tap('ITEM MISSING')
  await reads('UNDO')
  await screens.back()
  await opened('downstockCategory')
  await vi.waitFor(() => expect(told()).toBeUndefined())
})

test('if all items are missing, the sections show again once the findings have been sent', async () => {
  await openSection([{}, { at: 'A12-5' }])
  let arrive!: (value?: unknown) => void
  // Holds back the reply to the findings, so the list is opened while they are still under way. It
  // may ask for its sections only after `arrive`, and then A12-3 is gone.
  backEnd.spoilNext(new Promise((resolve) => (arrive = resolve)), 'findings/zone/A/aisle/12')
  await tap('ITEM MISSING')
  await tap('ALL ON CART')
  await opened('downstockCategory')
  await vi.waitFor(() => expect(posted()).toMatchObject([[{ status: 'REJECTED' }]]))
  arrive()
  await reads('A12-5')
  expect(textInSight()).not.toContain('A12-3')
})

test('an item that is found after all is reported again, even if that fails at first', async () => {
  await openSection([{}, { UPC: RICE, itemNbr: '500' }])
  const statuses = () => backEnd.store.shelfFindings.map(({ status }) => status).join()
  broadcast('scanned', '01234567890')
  await reads(/ITEM SCANNED.*ITEM MISSING/)
  await tap('ITEM MISSING')
  await tap('ALL ON CART')
  await vi.waitFor(() => expect(statuses()).toBe('CLOSED,REJECTED'))
  await screens.back()
  await reads('Step 1 of 2')
  // The rice was reported as missing and is now found, so its finding has to change from REJECTED
  // to CLOSED.
  broadcast('scanned', '07092010515')
  backEnd.spoilNext({ status: 500 }, 'findings/zone/A/aisle/12')
  await tap('ALL ON CART')
  await vi.waitFor(() => expect(told()).toBe('An error occurred while making the updates'))
  // The first round repeats the failed request and succeeds. The second has nothing new to report
  // and must send nothing.
  for (const _ of ['recorded', 'not sent again']) {
    await screens.back()
    await tap('ALL ON CART')
    await opened('downstockPartTwo')
    await vi.waitFor(() => expect(statuses()).toBe('CLOSED,CLOSED'))
  }
  // The three are the first report, the refused one and its repetition.
  expect(posted()).toHaveLength(3)
})

test('if sending the findings fails, a message says so, and going back allows another try', async () => {
  await openSection([{}, { at: 'A12-5' }])
  broadcast('scanned', '01234567890')
  // Either what has to be read first is lost, or the findings are refused.
  for (const [fault, operation] of [
    [{ status: 0 }, 'department/92'],
    [{ status: 500 }, 'findings/zone/A/aisle/12'],
  ] as const) {
    // Both rounds expect the same message, so the one from the first round has to go before the
    // second is checked.
    toasts.length = 0
    backEnd.spoilNext(fault, operation)
    await tap('ALL ON CART')
    await opened('downstockPartTwo')
    await vi.waitFor(() => expect(told()).toBe('An error occurred while making the updates'))
    await screens.back()
  }
  // A finding can be sent twice without harm.
  backEnd.spoilNext({ status: 0 }, 'findings/zone/A/aisle/12')
  await tap('ALL ON CART')
  await opened('downstockPartTwo')
  // Without a reply nobody knows whether the findings were recorded, so the message differs from
  // the one for a refusal.
  await vi.waitFor(() => expect(told()).toMatch(/^A12: this may have been recorded/))
  await screens.back()
  backEnd.spoilNext('silence', 'findings/zone/A/aisle/12')
  await tap('ALL ON CART')
  await opened('downstockPartTwo')
  await screens.back()
  await tap('ALL ON CART')
  await opened('downstockPartTwo')
  // The four attempts are the refused one, the one without a reply, the silent one and the last.
  // The lost read in the first round stopped that attempt before anything was sent.
  await vi.waitFor(() => expect(posted()).toHaveLength(4))

  // The associate can cancel waiting for the findings.
  await tap('FINISHED')
  await opened('downstockCategory')
  // The list is still waiting for the silent request. Cancelling makes it fail, which leads back
  // to the departments.
  cancelPendingServiceCalls(true)
  await opened('downstockMain')
})

test('nobody waits for the findings but the next list and the next associate', async () => {
  await openSection([{}, { at: 'A12-5' }])
  await tap('ITEM MISSING')
  await handOverDuring('department/92', async () => {
    await tap('ALL ON CART')
    await opened('downstockCategory')
  })
  // The single report must be neither lost nor repeated when the associate changes.
  expect(posted()).toHaveLength(1)
})

test.each([
  [{ status: 500 }, { status: 404 }, 'An error occurred while getting the item information'],
  [{ body: '{}' }, { body: '{}' }, undefined],
])('items can be worked without a description (%o) or a picture (%o)', async (details, images, message) => {
  backEnd.store.shelfPicturesTaken = ''
  place([{ session: 'unknown' }])
  await open('downstockMain')
  await tap(/^92/)
  backEnd.spoilNext(details, `items?item=${encodeURIComponent('["123456"]')}`)
  backEnd.spoilNext(images, 'imageDetails?type=topstock&session=unknown')
  await tap(/A12-3/)
  await reads(/NO TOPSTOCK IMAGE AVAILABLE\..*Item desc not found/)
  expect(told()).toBe(message)
  broadcast('scanned', '01234567890')
  await tap('ALL ON CART')
  await opened('downstockPartTwo')
  // The first picture of the shelf fails. Because it carries a message it isn't reused, so the
  // second "SHOW ME" requests it again and gets one with a gap.
  backEnd.spoilNext({ status: 500 }, 'imageDetails?type=section&session=unknown')
  await tap('SHOW ME')
  await reads('ERROR LOADING IMAGE')
  await tap('Close')
  await tap('SHOW ME')
  await showPicture(1000, 500)
  expect(document.querySelector('.gap')).not.toBeNull()
})

test('items get their descriptions even if the reply also has entries without a code', async () => {
  place([{}])
  await open('downstockMain')
  await tap(/^92/)
  // The entry without a code comes first, so the test fails if it ends the search for the matching
  // one.
  const details = [{ upc: null }, { upc: OATS, itemDesc: 'Rolled Oats', capacity: 12 }]
  backEnd.spoilNext({ body: JSON.stringify(details) }, `items?item=${encodeURIComponent('["123456"]')}`)
  await tap(/A12-3/)
  await reads(/Rolled Oats.*Shelf Cap 12/)
})

test('cancelling the wait for the descriptions doesn’t cancel the picture', async () => {
  place([{}])
  await open('downstockMain')
  await tap(/^92/)
  backEnd.spoilNext('silence', `items?item=${encodeURIComponent('["123456"]')}`)
  backEnd.spoilNext('silence', 'getSectionImage')
  await tap(/A12-3/)
  // Both requests have to be under way before the tap on "Cancel", or the test wouldn't show that
  // just one of them is cancelled.
  await vi.waitFor(() => expect(backEnd.sent('getSectionImage')).toHaveLength(1))
  await tap('Cancel')
  await showPicture(1000, 400)
})

test('the picture shows the numbers of the list, and each gap has its own frame', async () => {
  const [shelf, other] = [3, 4]
  await openSection([
    { x: 700, gap: [shelf, 100] },
    { x: 710, gap: [other, 200] },
    { x: 100, gap: [shelf, 300], UPC: RICE, itemNbr: '500' },
  ])
  await showPicture(1000, 400)
  const numbers = [...document.querySelectorAll<HTMLElement>('.picture b')]
  // The first item ends at 100 + 100 = 200 of 1000, which leaves 80% to its right. The items at
  // 700 and 710 overlap, so they share a label placed by the first of them, which ends at 800 and
  // leaves 20%.
  expect(numbers.map(({ textContent, style }) => [textContent, style.right])).toEqual([
    ['1', '80%'],
    ['2, 3', '20%'],
  ])
  for (const upc of ['01234567890', '07092010515']) broadcast('scanned', upc)
  await tap('ALL ON CART')
  await opened('downstockPartTwo')

  const show = (place: number) =>
    [...document.querySelectorAll<HTMLButtonElement>('[data-state=downstockPartTwo] .link:first-child')][
      place
    ]!.click()
  const frame = () => document.querySelector<HTMLElement>('.gap')!.style.left
  const asked = () =>
    backEnd.sent('getSectionImage').map(({ body }) => /storeSectionName>(\d)/.exec(body)![1])
  // The first picture arrives late.
  let arrive!: (value?: unknown) => void
  // Another shelf's picture is opened while this one is still loading, and the late arrival must
  // not disturb it.
  backEnd.spoilNext(new Promise((resolve) => (arrive = resolve)), 'getSectionImage')
  show(0)
  await reads('LOADING...')
  document.querySelector<HTMLElement>('.gap-picture')!.click()
  show(2)
  await showPicture(1000, 500)
  // The third row has its gap at 200 in a picture 1000 wide, hence 20%. The second row's gap at
  // 100 gives 10%.
  expect(frame()).toBe('20%')
  arrive()
  await tap('Close')
  show(1)
  await showPicture(1000, 500)
  expect(frame()).toBe('10%')
  // The first request is for the topstock picture, the others are for shelves 3 and 4. The last
  // "SHOW ME" adds none, because the picture of shelf 3 is already there.
  expect(asked()).toEqual(['3', '3', '4'])
})

test.each([
  ['04:59:59', true],
  ['05:00:00', false],
])('a picture taken at %s is replaced by the one from the shelf scan: %s', async (time, isKept) => {
  // The findings date from 05:00:00. A kept picture taken one second earlier is still used, but
  // one taken at that very second is not.
  backEnd.store.shelfPicturesTaken = `2026-06-01T${time}Z`
  await openSection([{}])
  await showPicture(1000, 400)
  const isAsked = (end: string) => backEnd.requests.some(({ url }) => url.endsWith(end))
  // Of the two kept pictures, only the newer one is loaded.
  expect([isAsked('/topstock?format=base64'), isAsked('-before?format=base64')]).toEqual([isKept, false])
})

test('"NOT ALL FIT" opens the item’s count, and its card stays folded afterwards', async () => {
  const [item] = backEnd.store.items
  const modular = { planId: '1', category: '12', section: '3' }
  // All three places share category 12 and section 3 and differ in position. The finding is at
  // A12-3, so the third place has to be chosen, which makes the text 0012-0003-0003.
  item!.salesFloor = [
    { zone: 'B', aisle: '1', section: '1', modular: { ...modular, position: '1' } },
    { zone: 'A', aisle: '1', section: '1', modular: { ...modular, position: '2' } },
    { zone: 'A', aisle: '12', section: '3', modular: { ...modular, position: '3' } },
  ]
  await openSection([{}])
  window.ORU_Downstock!.scanAll!()
  await tap('ALL ON CART')
  await reads(/Aisle A12-3 ?Mod 0012-0003-0003 ?Why Out/)
  await tap('NOT ALL FIT')
  await opened('edit-inventory', { upc: '01234567890' })
  await reads(/Please correct by increasing on hand or decreasing shelf cap if needed\. ?Rolled Oats/)
  await screens.back()
  await reads('Step 2 of 2')
  // The folded state is stored on the item itself, so it is still there after the visit to the
  // count.
  expect(textInSight()).not.toContain('NOT ALL FIT')
  await tap('FINISHED')
  // The findings of this aisle are done, so the list of departments shows.
  await reads(/5 Frozen|No outstanding outs/)
  // The aisle was remembered when its section was tapped, and it stays remembered after its work
  // is finished.
  expect(appCache().get('dsActiveAisleName')).toBe('A12')
})
