/*
 * Pins down the decisions of the counting screen through tables of cases: whether a count can be
 * submitted, what is asked and sent, whether leaving is questioned, and which heading is shown. A
 * case starts from one base count and one base opener and states only what differs. In the tables
 * whose first column names a store, that name also sets the global app scope, which has to happen
 * before the opener is built and the rule is called. The last tables check doubts about a zero
 * count and the arithmetic of a scan.
 */
import { beforeEach, expect, test } from 'vitest'
import type { BackroomLocation } from '@/back-end/adapters/product-locations'
import { appScope } from '@/core/app-scope'
import { countOneMore, type Count } from './count'
import { openerOf, type CountOpener } from './count-opener'
import { canUpdate, doubtOf, hasUnsentChange, isBlocked, isMeaningNews, titleOf } from './count-rules'
import { kindOfCount, planOf, type Occasion } from './what-to-send'

/**
 * A bin counts as capped unless 'false' is passed. The cast hides the other fields of a location,
 * so a rule that starts to read one of them gets undefined here instead of a type error.
 */
const bin = (qty?: number, isAudited = 'true') => ({ qty, isAudited }) as BackroomLocation
const places = (...backroom: BackroomLocation[]) => ({ aisle: [], modular: [], feature: [], backroom })

/** Ten are on hand, four of them in a capped bin. No count is pending. */
const counting = (changes: Partial<Count>) =>
  ({
    onHand: { total: 10, backroom: 4 },
    shelfCap: { entered: 12, known: 12 },
    pending: {},
    locations: places(bin(4)),
    ...changes,
  }) as Count

/**
 * The first element is both the test title and the input of `enter`, so rewording it can change
 * the store a case runs in.
 */
type Case = [what: string, changes: Partial<Count>, asks: Partial<CountOpener>, expected: unknown]

/**
 * Looks for the lower-case words "club" and "abroad" anywhere in the title; without them it is a
 * store of the home market. 'club abroad' sets both values.
 */
const enter = (store: string) => {
  appScope.isKorvoOrTallis = store.includes('club') ? 'Tallis' : 'Korvo'
  appScope.international = store.includes('abroad')
}

// The app scope is shared by all tests. Without this reset, the tests that don't call `enter`
// first would run in whatever store the previous one left behind.
beforeEach(() => enter('store'))

/**
 * Uses the real defaults for empty params, so no price change is being prepared and no unchanged
 * quantity is sent unless a case asks for it.
 */
const opener = (asks: Partial<CountOpener>) => ({ ...openerOf({}), ...asks })

// '0' is a quantity, an erased field is not. Abroad, unknown places don't block the button, and an
// uncapped bin does so only when counting by item. A home club gets no button here because its
// count is neither open nor part of a price change of the store.
test.each<Case>([
  ['store: nothing entered', {}, {}, false],
  ['store: a quantity', { salesFloorQty: '0' }, {}, true],
  ['store: an erased quantity', { salesFloorQty: '' }, {}, false],
  ['store: unknown places', { salesFloorQty: 6, locations: undefined }, {}, false],
  ['store: an uncapped bin', { salesFloorQty: 6, locations: places(bin(4), bin(0, 'false')) }, {}, false],
  ['store: one of two quantities', { salesFloorQty: 6 }, { countsBackroom: true }, false],
  ['store: before a price change', {}, { isPreWork: true }, true],
  ['store abroad: before its places are known', { locations: undefined }, {}, true],
  ['store abroad: an unaudited bin', { salesFloorQty: 6, locations: places(bin(4, 'false')) }, {}, true],
  [
    'store abroad: the same, counting by item',
    { salesFloorQty: 6, locations: places(bin(4, 'false')) },
    { countsByItem: true },
    false,
  ],
  ['club', { salesFloorQty: 6 }, {}, false],
  ['club abroad', {}, {}, true],
])('can be submitted: %s', (store, changes, asks, expected) => {
  enter(store)
  expect(canUpdate(counting(changes), opener(asks))).toBe(expected)
})

/**
 * Also serves as the pending count in one case: the quantities then match, so the count is
 * untouched and nothing is asked or sent.
 */
const toCap = { salesFloorQty: 7, locations: places(bin(4, 'false')) }
/**
 * Entered and known differ, which is what makes the shelf capacity new.
 */
const shelfCap = { entered: 20, known: 12 }

// The expected string joins the question, the way of sending and the shelf capacity, in that
// order, leaving out what doesn't apply. The occasions after it must all lead to that same plan.
test.each<[...Case, ...Occasion[]]>([
  ['store', { salesFloorQty: 7 }, {}, 'isZeroMeant submit', 'update', 'leave'],
  ['store', { salesFloorQty: 7 }, {}, 'submit', 'nextItem'],
  ['store: a bin to cap', toCap, {}, 'submit', 'nextItem'],
  ['store: the pending count, with a bin to cap', { ...toCap, pending: toCap }, {}, '', 'nextItem'],
  ['store: a bin to cap before a price change', toCap, { isPreWork: true }, 'isZeroMeant save', 'leave'],
  ['store: counted by item', { salesFloorQty: 7 }, { countsByItem: true }, 'submit', 'update'],
  ['store: the same, with a bin to cap', toCap, { countsByItem: true }, 'save', 'save', 'leave'],
  ['store: counted without bins', { salesFloorQty: 7 }, { countsBackroom: true }, 'save', 'leave'],
  ['store: a shelf capacity', { shelfCap }, {}, 'shelfCap', 'update', 'leave'],
  ['store: both', { salesFloorQty: 7, shelfCap }, {}, 'isZeroMeant submit shelfCap', 'update', 'leave'],
  [
    'store: both, with a bin to cap',
    { ...toCap, shelfCap },
    {},
    'isShelfCapAlone shelfCap',
    'update',
    'leave',
  ],
  ['store abroad', { salesFloorQty: 7 }, {}, 'submit', 'update', 'nextItem', 'leave'],
  [
    'store abroad: its own price change',
    toCap,
    { isSipc: true, isPreWork: true },
    'isZeroMeant save',
    'update',
  ],
  ['club', { salesFloorQty: 7 }, {}, 'handIn', 'leave'],
  ['club', { salesFloorQty: 7 }, {}, 'submit', 'nextItem'],
  ['club: both', { salesFloorQty: 7, shelfCap }, {}, 'handIn shelfCap', 'update', 'leave'],
])('what is asked and sent: %s', (store, changes, asks, expected, ...occasions) => {
  enter(store)
  for (const occasion of occasions) {
    // Builds a new count for each occasion, so nothing one plan might change reaches the next.
    const plan = planOf(counting(changes), opener(asks), occasion)
    const steps = [plan.asks, plan.way, plan.isWithShelfCap && 'shelfCap']
    expect(steps.filter(Boolean).join(' '), occasion).toBe(expected)
  }
})

// With 10 on hand and 4 in the bin, 6 on the sales floor is the quantity on record, so nothing is
// submitted unless a count is pending, may already have been recorded, or is wanted unchanged.
// Counting 4 and 6 also adds up to 10, but is sent because the units have moved.
test.each<Case>([
  ['store: as on record', { salesFloorQty: '6' }, {}, undefined],
  [
    'store: as on record, with a bin whose quantity is unknown',
    { salesFloorQty: 6, locations: places(bin()) },
    {},
    undefined,
  ],
  [
    'store: as on record, while another count is pending',
    { salesFloorQty: 6, pending: { salesFloorQty: 8 } },
    {},
    'onHand',
  ],
  [
    'store: as on record, for the department’s counts',
    { salesFloorQty: 6 },
    { countsUnchanged: true },
    'onHand',
  ],
  [
    'store: as on record, after a count that may have been recorded',
    { salesFloorQty: 6, progress: { step: 'open' } },
    {},
    'onHand',
  ],
  ['store: something else', { salesFloorQty: '6.5' }, {}, 'onHand'],
  [
    'store: as on record, counted without bins',
    { salesFloorQty: '6', backroomQty: '4' },
    { countsBackroom: true },
    undefined,
  ],
  [
    'store: the same total, but in other places',
    { salesFloorQty: 4, backroomQty: 6 },
    { countsBackroom: true },
    'onHand',
  ],
  ['club: the backroom alone', { backroomQty: 4 }, { countsBackroom: true }, 'backroom'],
  ['club: the pending count', { salesFloorQty: '8', pending: { salesFloorQty: 8 } }, {}, undefined],
  [
    'club: the same, also in the backroom',
    { salesFloorQty: 8, pending: { salesFloorQty: 8 } },
    { countsBackroom: true },
    'backroom',
  ],
  [
    'club: the same, for the department’s counts',
    { salesFloorQty: 8, pending: { salesFloorQty: 8 } },
    { countsUnchanged: true },
    'salesFloor',
  ],
  ['store abroad: the first count', { salesFloorQty: 6 }, {}, 'salesFloor'],
])('what is submitted: %s', (store, changes, asks, expected) => {
  enter(store)
  expect(kindOfCount(counting(changes), opener(asks), 'submit')).toBe(expected)
})

// A pending 8 that is entered again is no loss, because the bins still hold the 4 on record. An
// open request is checked before the exception for home clubs, so it still asks. A club abroad
// asks even without an entry, since it can always submit and nothing is pending.
test.each<Case>([
  ['store: nothing entered', {}, {}, false],
  ['store: a quantity', { salesFloorQty: 6 }, {}, true],
  ['store: the pending count', { salesFloorQty: 8, pending: { salesFloorQty: 8 } }, {}, false],
  ['store: another one', { salesFloorQty: 9, pending: { salesFloorQty: 8 } }, {}, true],
  ['store: one of two quantities', { backroomQty: 4 }, { countsBackroom: true }, true],
  ['store: it can’t be submitted', { salesFloorQty: 6, locations: places(bin(4, 'false')) }, {}, true],
  ['store: unknown bins', { salesFloorQty: 6, locations: undefined }, {}, true],
  [
    'store: the pending count, with a bin to cap before a price change',
    { salesFloorQty: 6, pending: { salesFloorQty: 6 }, locations: places(bin(4, 'false')) },
    { isPreWork: true },
    true,
  ],
  ['club: a cancelled request', { salesFloorQty: 6, progress: { step: 'open' } }, {}, true],
  ['club abroad: nothing entered', {}, {}, true],
])('asks before leaving: %s', (store, changes, asks, expected) => {
  enter(store)
  expect(hasUnsentChange(counting(changes), opener(asks))).toBe(expected)
})

// Only a home store that counts by bins waits for the places; elsewhere the quantity covers the
// sales floor from the start.
test.each<Case>([
  ['store: its bins are not known yet', { locations: undefined }, {}, 'counts'],
  ['store: some units in bins', {}, {}, 'salesFloorCount'],
  ['store: no bins', { locations: places() }, {}, 'countAllLocations'],
  ['store: no bins, counted by hand', { locations: places() }, { countsBackroom: true }, 'salesFloorCount'],
  ['store abroad: its bins are not known yet', { locations: undefined }, {}, 'salesFloorCount'],
  ['club: no bins', { locations: places() }, {}, 'salesFloorCount'],
  ['club: by scans', {}, { isBrief: true, isInCounts: true }, 'scanToCountTxt'],
])('heading of the quantity: %s', (store, changes, asks, expected) => {
  enter(store)
  expect(titleOf(counting(changes), opener(asks))).toBe(expected)
})

test('the places of an item change the heading only in a store of the home market that counts by bins', () => {
  // The base count already has its bins, so the entry came before them and its meaning may have
  // changed.
  const late = counting({ isHeadedAnew: true })
  expect([isMeaningNews(late, opener({})), isMeaningNews(late, opener({ countsBackroom: true }))]).toEqual([
    true,
    false,
  ])
  for (const store of ['club', 'store abroad']) {
    enter(store)
    expect(isMeaningNews(late, opener({}))).toBe(false)
  }
})

test('a store cannot count an item whose places are unknown', () => {
  // The same count is used for both stores, so only the kind of store decides.
  const unknown = counting({ locations: undefined, hasLocationsFailed: true })
  expect(isBlocked(unknown)).toBe(true)
  enter('club')
  expect(isBlocked(unknown)).toBe(false)
})

// A feature is checked first and counts even with 4 units in a bin. A delivery 3 hours ago raises
// doubt only if the backroom is empty, and 6 hours is already too long.
test.each([
  [{ indicators: { isOnFeature: 'true' }, hoursSinceDelivery: 3 }, 'FEATURE'],
  [{ hoursSinceDelivery: 3, locations: places() }, 'RECENTDELIVERY'],
  [{ hoursSinceDelivery: 3 }, undefined],
  [{ hoursSinceDelivery: 6, locations: places() }, undefined],
  [{ locations: places() }, undefined],
])('setting %j to zero is questioned because of %s', (changes, expected) => {
  // The empty indicators are needed because the base count has none and `doubtOf` reads a field of
  // them. A case that brings its own replaces them.
  expect(doubtOf(counting({ indicators: {}, ...changes }))).toBe(expected)
})

// An item already scanned without a quantity counts as one unit, so the next scan gives 2. If a
// quantity is there, the earlier scan adds nothing: '2.50' becomes 3, with the fraction dropped.
// 9999 is the ceiling.
test.each([
  [undefined, false, 1],
  [undefined, true, 2],
  [12.5, false, 13],
  ['2.50', true, 3],
  [9999, false, 9999],
])('a scan adds one unit to %s', (salesFloorQty, isScanned, expected) => {
  const count = counting({ salesFloorQty, isScanned })
  countOneMore(count)
  expect(count.salesFloorQty).toBe(expected)
})
