/*
 * Plays through working days in which an associate switches between kinds of work that print
 * labels. For each job it records which label went to which printer and whether a printer setup
 * had to be filled in, and compares the day as a whole with what is expected. The jobs of a day
 * share one entered store and run in order, because a choice made in one decides what the next
 * prints. `job` and `isAsked` carry the current job into the setup step and its result back out.
 */
import { expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { answer, backEnd, choose, enterStore, open, tap, textInSight } from './test-kit'
import { chooseEntry, enter, itemNamed, OATS, scan } from './test-steps'

/**
 * An associate turns from one kind of work to another and back. Each kind has its own label, which is chosen once.
 */

const printers = { A: '00A0F8123456', B: '00A0F8654321' }

/**
 * A job without a label or printer leaves that part of the setup as it is offered. Whether the
 * setup opened at all shows in the outcome as "asked".
 */
interface Job {
  work: keyof typeof jobs
  /** What the associate chooses and scans if a printer setup opens. */
  label?: string
  printer?: keyof typeof printers
}

/** The first three names are retail groups. */
const items = ['Regular', 'Rollback', 'Clearance', 'Other'].flatMap((name, group) =>
  [1, 2, 3].map((number) => ({
    upc: `0700000${group}00${number}`,
    itemNbr: `5${group}${number}`,
    description: `${name} ${number}`,
    acctDeptNbr: '5',
    retail: 10,
    margin: 90,
    salesFloor: [{ zone: 'A', aisle: '3', section: '1' }],
  })),
)
/**
 * Three items for each of three groups: places 0 to 2 give group "1", 3 to 5 give "2", and 6 to 8
 * give "3", the clearance. The last three items get no pending change, and `setPrice` uses those.
 */
const pendingPriceChanges = items.slice(0, 9).map(({ upc, itemNbr: id }, place) => ({
  id,
  upc,
  exception: place < 6 ? 'PRICE_CHANGE' : 'CLEARANCE_PC',
  workType: 'PC',
  screenActionCode: 'PRT',
  retailGroup: String(Math.floor(place / 3) + 1),
  newRetail: 9,
}))

/** The labels that the back end was asked to print, as "SHELF LABEL on A". */
const printed = () =>
  backEnd.requests.flatMap(({ body }) => {
    // Print requests name their label in one of two forms, and the code is taken from whichever
    // matches. Requests without a code are not about labels and are skipped.
    const code = /(?:LabelFormat>.*?code|labelType)>([^<]+)/.exec(body)?.[1]
    if (!code) return []
    // A code that the store has no description for is kept as it is, which is why the expected
    // outcomes also contain "9" and "-1".
    const label = backEnd.store.labelFormats.find((format) => format.code === code)?.description ?? code
    const printer = Object.entries(printers).find(([, address]) => body.includes(address))?.[0]
    return printer ? `${label} on ${printer}` : label
  })

/**
 * Set by `outcomeOf` before the work starts, as `until` may call `setUp` at any step without
 * passing the job along.
 */
let job: Job
let isAsked = false

/** Waits until the work can go on, and fills in a printer setup if one opens. */
const until = (isReady: () => boolean) =>
  vi.waitFor(async () => {
    // Checked on each try, because the setup may open at different points of the work.
    if (screens.front!.state.endsWith('printer-setup')) await setUp()
    expect(isReady()).toBe(true)
  })

async function setUp() {
  // Takes the last screen, since earlier ones may still be in the document. Some setups offer the
  // label in a `select`, others as a choice handled below.
  const list = document.querySelector<HTMLSelectElement>('.screen:last-of-type select')
  if (job.label && list) {
    // The options may arrive after the list itself. Failing makes `waitFor` try again, and the
    // test is for a negative place because 0 is a valid first option.
    list.selectedIndex = await vi.waitFor(() => {
      const place = [...list.options].findIndex(({ text }) => text === job.label)
      return place < 0 ? expect.fail(`no ${job.label}`) : place
    })
    // Setting `selectedIndex` from a script fires no event, so the app would not notice the
    // choice.
    list.dispatchEvent(new Event('change'))
  } else if (job.label) await choose(job.label)
  if (job.printer) await scan(printers[job.printer])
  await tap(/^(Done|Print|Next)$/)
  await vi.waitFor(() => expect(screens.front!.state).not.toMatch(/printer-setup$/))
  // Noted after the setup has closed, so a setup that can't be completed never counts as asked.
  isAsked = true
}

/**
 * Returns a check for `until` instead of a result. To ask at once, it has to be called twice, as
 * in `items`.
 */
const reads = (text: string) => () => textInSight().includes(text)

/** Scans the next item of a retail group where its price changes are listed. */
async function activate(name: string, ...way: RegExp[]) {
  await open('price-changes-departments')
  for (const button of way) await tap(button)
  await until(reads('Scan'))
  // Looks in the store for the first change that is still pending and belongs to the group. The
  // items are consulted because a change doesn't carry the description.
  const next = backEnd.store.pendingPriceChanges.find(({ upc }) =>
    items.some((item) => item.upc === upc && item.description.startsWith(name)),
  )
  await scan(next!.upc)
}

/** Lets the store set the price of another item. */
async function setPrice(priceChangeType: string, pricingEventNumber: number) {
  // An item whose price is still the original 10 has not been used yet. The price of 7 entered
  // below takes it out of the next search.
  const { upc, description } = items.slice(9).find((item) => itemNamed(item.description).retail === 10)!
  await open('item-lookup')
  await open('price-changes-store-initiated-creation', { upc, priceChangeType, pricingEventNumber })
  await until(reads(description))
  await enter('7')
  await tap('Create Price Change')
}

const jobs = {
  async items() {
    await open('item-lookup', { upc: OATS })
    await until(reads('On Hand'))
    // Auto print stays on between jobs, so later rounds go straight to the scan. The question
    // about printer settings comes up just in some cases and is answered only then.
    if (!$printerSetup.isAutoPrintOn()) {
      await chooseEntry('Enable Auto Print')
      if (reads('specify printer settings')()) await answer('Yes')
      await until(() => $printerSetup.isAutoPrintOn() && reads('On Hand')())
    }
    await scan(OATS)
  },
  async truck() {
    const butter = itemNamed('Butter Salted')
    Object.assign(butter, { casePackQty: 12, onHandQty: butter.shelfCapacityQty })
    await open('backroomToolStart')
    await scan(butter.upc)
  },
  /** Prints another label for the case that was just scanned. */
  async truckItem() {
    // Relies on `truck` having run just before, because it needs the case that is still on the
    // screen.
    await tap('More', await vi.waitFor(() => document.querySelector('.bin-item') ?? expect.fail('no case')))
    await tap('Print Label')
  },
  regular: () => activate('Regular', /Frozen/, /A-3/),
  rollback: () => activate('Rollback', /Frozen/, /A-3/),
  clearanceTool: () => activate('Clearance', /All Departments/),
  // Chooses no price change itself. In the day that uses it, it prints with the label and printer
  // of the rollback before it.
  async reprint() {
    await open('price-changes-departments')
    await chooseEntry('Reprint Labels')
    await tap('REPRINT SELECTED ITEMS')
  },
  storeClearance: () => setPrice('SI_CLEARANCE', 2030),
  temporaryPrice: () => setPrice('SI_TEMPPRICE', 5000),
}

async function outcomeOf(next: Job) {
  job = next
  isAsked = false
  // The requests of the whole day pile up, so this count marks where those of the current job
  // begin.
  const before = printed().length
  await jobs[job.work]()
  // Does two things: it fills in a setup that opens late, and it waits for the first new label.
  await until(() => printed().length > before)
  return `${printed().slice(before).join()}${isAsked ? ', asked' : ''}`
}

const shelf = { label: 'SHELF LABEL', printer: 'A' } as const

// Outcomes without "asked" show what was remembered. When the rollback chooses printer B, the
// regular changes still print on A. When item scanning chooses B, regular and clearance work
// follow to B without being asked again.
test.each<{ day: string; jobs: [Job, string][] }>([
  {
    day: 'the store sets prices after a fresh truck',
    jobs: [
      [{ work: 'truck', printer: 'A' }, '9 on A, asked'],
      [{ work: 'storeClearance', label: 'SHELF LABEL' }, 'SHELF LABEL on A, asked'],
      [{ work: 'truck' }, '9 on A'],
      [{ work: 'temporaryPrice' }, 'SHELF LABEL on A'],
    ],
  },
  {
    day: 'items are scanned between price changes and trucks',
    jobs: [
      [{ work: 'regular', ...shelf }, 'SHELF LABEL on A, asked'],
      [{ work: 'items', label: 'ITEM LABEL' }, 'ITEM LABEL on A, asked'],
      [{ work: 'truck' }, '9 on A'],
      [{ work: 'truckItem', label: 'USE BY LABEL' }, 'USE BY LABEL on A, asked'],
      [{ work: 'regular' }, 'SHELF LABEL on A'],
      [{ work: 'items' }, 'ITEM LABEL on A'],
    ],
  },
  {
    day: 'each retail group has its own label and printer',
    jobs: [
      [{ work: 'regular', ...shelf }, 'SHELF LABEL on A, asked'],
      [{ work: 'rollback', label: 'PEG LABEL', printer: 'B' }, 'PEG LABEL on B, asked'],
      [{ work: 'regular' }, 'SHELF LABEL on A'],
      [{ work: 'rollback' }, 'PEG LABEL on B'],
      [{ work: 'reprint' }, 'PEG LABEL on B'],
      [{ work: 'truck' }, '9 on A'],
      [{ work: 'temporaryPrice', label: 'ITEM LABEL' }, 'ITEM LABEL on A, asked'],
    ],
  },
  {
    day: 'another printer replaces the one for all work',
    jobs: [
      [{ work: 'regular', ...shelf }, 'SHELF LABEL on A, asked'],
      [{ work: 'clearanceTool' }, 'SHELF LABEL on A, asked'],
      [{ work: 'items', printer: 'B' }, 'SHELF LABEL on B, asked'],
      [{ work: 'regular' }, 'SHELF LABEL on B'],
      [{ work: 'clearanceTool' }, 'SHELF LABEL on B'],
    ],
  },
  {
    day: '“No Label” ends with the work for which it was chosen',
    jobs: [
      [{ work: 'regular', label: 'No Label' }, '-1, asked'],
      [{ work: 'storeClearance', ...shelf }, 'SHELF LABEL on A, asked'],
      [{ work: 'regular' }, 'SHELF LABEL on A, asked'],
    ],
  },
])('$day', async ({ jobs }) => {
  await enterStore({ items, pendingPriceChanges })
  const outcomes: [Job, string][] = []
  // One after the other, since each job builds on the choices and screens left by the one before.
  for (const [job] of jobs) outcomes.push([job, await outcomeOf(job)])
  // Compares the whole day at once, so a failure shows each job beside its outcome and not just
  // the first difference.
  expect(outcomes).toEqual(jobs)
})
