/*
 * Plays three runs in which the associate scans rice as the top stock of a section while a
 * colleague may replace the list. If the list is as it was at the start, the rice takes its place.
 * If it has changed, the colleague's items stay beside the rice.
 */
import { backEnd, open, reads, tap } from '../test-kit'
import { itemNamed, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

const place = { zone: 'A', aisle: '92', section: '1', relationshipType: '7' }
/**
 * Laying the place over the entry changes nothing if all four values are there already, so equal
 * text means a match. Further fields don't matter, but an aisle 92 stored as a number would not
 * match the text.
 */
const isAbove = (at: object) => JSON.stringify({ ...at, ...place }) === JSON.stringify(at)

/** Puts these above the shelf of the section, in place of all others. */
function putAbove(...names: string[]) {
  for (const item of backEnd.store.items) item.salesFloor = item.salesFloor.filter((at) => !isAbove(at))
  for (const name of names) itemNamed(name).salesFloor.push({ ...place })
}

const above = () =>
  backEnd.store.items
    .filter(({ salesFloor }) => salesFloor.some(isAbove))
    .map(({ description }) => description)
    .sort()

async function startSection() {
  await open('sectionWorkDepts')
  await scan('40001')
  await reads('Check Modular Integrity')
  await tap('DONE')
  await reads('TOPSTOCK HAS NO ITEMS')
}

const RICE = 'Basmati Rice'
const PASTA = 'Spaghetti'
const BEANS = 'Black Beans'

/**
 * The expected names are sorted like those read from the store, so their order in the calls below
 * doesn't matter.
 */
const topStock = (job: string, before: string[], meanwhile: string[], is: string[]): Colleagues => ({
  job: `Section Work: ${job}`,
  before: () => putAbove(...before),
  async prepare() {
    await startSection()
    await scan(itemNamed(RICE).upc)
    await reads('Item scanned')
  },
  colleague: () => putAbove(...meanwhile),
  send: () => tap('ALL TOPSTOCK SCANNED'),
  reads: 'Step 4 of 4',
  has: above,
  is: is.sort(),
})

export default [
  topStock('top stock takes the place of what was there before', [PASTA, RICE], [PASTA, RICE], [RICE]),
  topStock('top stock that a colleague has scanned stays', [PASTA], [BEANS], [RICE, BEANS]),
  topStock('two who share the top stock keep what each has scanned', [PASTA, RICE], [PASTA], [RICE, PASTA]),
] satisfies Colleagues[]
