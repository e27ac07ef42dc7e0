/*
 * Checks the lookup that turns scanned or typed numbers into described items, and the cache that
 * it fills for later scans. Most tests call `getItemInfo` and compare its rows, then ask
 * `getItemData` what is remembered for each UPC. Failures are staged with `spoilNext`, whose
 * second argument is a text that picks out the request to spoil. The cola-style chain of `can`,
 * `twelve` and `twentyFour` recurs: three UPCs of one product, holding 1, 12 and 24 eaches.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import { toasts } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { addTexts } from '@/core/text'
import { nofServices } from '@/shared/items/not-on-file'
import { backEnd, enterStore } from '@/tests/test-kit'
import { newItem } from '../../../../simulator/store/item'
import { $invAuditScanItem } from './inventory-audit-scan-item.service'
import { $itemDataCache } from './item-data-cache.service'

const { getItemInfo } = $invAuditScanItem
const { getItemData } = $itemDataCache
const [can, twelve, twentyFour] = [7016020240, 7016020241, 7016020242]
const oats = 1234567890

beforeEach(async () => {
  // Removes the spy on the head office search, so that calls from one test don't count in the
  // next.
  vi.restoreAllMocks()
  await enterStore({ audits: [{ id: 'A1', status: 'INPROGRESS' }] })
  appCache().add('invAuditId', 'A1')
  await addTexts(import.meta.glob('../translate/*/locale-*.json'))
})

/**
 * For each request to a path, the number of UPCs in the comma-separated list that ends its URL.
 */
const asked = (path: string) =>
  backEnd.requests
    .filter(({ url }) => url.includes(path))
    .map(({ url }) => url.split(/[=/]/).pop()!.split(',').length)

/** Makes the catalog fail for each of these lists. */
function spoilCatalog(...lists: number[][]) {
  const { site } = backEnd.user
  for (const list of lists) backEnd.spoilNext({ status: 500 }, list.map((upc) => `${upc}:${site}`).join())
}

test('a list is looked up in batches', async () => {
  backEnd.store.items = Array.from({ length: 301 }, (_, place) => newItem({ upc: String(70000 + place) }))
  const upcs = backEnd.store.items.map(({ upc }) => Number(upc))
  // 302 numbers go in, but the first is repeated, so 301 items come out and no request contains
  // the repetition.
  expect(await getItemInfo([...upcs, upcs[0]!])).toHaveLength(301)
  // The last batch of the first three services takes the one leftover UPC, 100 + 100 + 101,
  // instead of sending it alone. Cross-references are strictly limited to 100, so they need a
  // fourth request for it.
  expect(['basicinfo', 'price', 'prod-loc', 'xref'].map(asked)).toEqual([
    [100, 100, 101],
    [100, 100, 101],
    [100, 100, 101],
    [100, 100, 100, 1],
  ])
  expect(asked('GetProductOffering')).toEqual([])
})

test('a scan of a pack adds as many eaches as it holds, and a scan of the single item adds one', async () => {
  expect(await getItemInfo([twelve])).toMatchObject([{ upc: can, desc: 'Lemonade Can', casePackMulti: 12 }])
  // One scan of the 12-pack also caches the can and the 24-pack, which were not scanned.
  // `casePackMulti` is what one scan of that UPC adds.
  expect([can, twelve, twentyFour].map(getItemData)).toMatchObject([
    { upc: can, casePackMulti: 1 },
    { upc: can, casePackMulti: 12 },
    { upc: can, casePackMulti: 24 },
  ])
})

test.each(['store', 'personal'])(
  'without the catalog, each item is described by the offering, on a %s device',
  async (device) => {
    // The app and the simulated back end each hold their own device setting, so both are set.
    appScope.isBYOD = device === 'personal'
    backEnd.store.device = device as 'store'
    // Two lists fail because the lookup has two rounds: first the scanned UPCs, then the single
    // item to which the 12-pack leads.
    spoilCatalog([oats, twelve], [can])
    const items = await getItemInfo([oats, twelve], { isAutoAdded: 'Y' })
    // Three requests for the three UPCs in the two failed lists, 2 + 1.
    expect(asked('GetProductOffering')).toHaveLength(3)
    expect(items).toMatchObject([
      { upc: oats, price: '3.48', caseQty: 12, upcDeptNbr: 92, autoAdded: 'Y', hasXref: false },
      { upc: can, scannedUpc: can, desc: 'Lemonade Can', price: '0.68', casePackMulti: 12, hasXref: true },
    ])
    expect([can, twelve, twentyFour].map((upc) => getItemData(upc)?.casePackMulti)).toEqual([1, 12, 24])
  },
)

// The can is taken out of the store, so the 24-pack leads to a UPC that nobody can describe. The
// row keeps that UPC and the quantity 24, but a pack's name and price would be wrong for a single
// can. The box of bars shows the normal case: 606 becomes 600 with 6 eaches. The rows don't follow
// the order of the input, so callers must match them by UPC.
test('if the single item of a pack is unknown, the row doesn’t show the name and price of the pack', async () => {
  spoilCatalog([606, twentyFour], [can, 600])
  const { store } = backEnd
  const bars = { primeUpcNbr: '600', isInCrossReferenceChain: true }
  store.items = store.items.filter(({ upc }) => Number(upc) !== can)
  store.items.push(newItem({ ...bars, upc: '600', description: 'Bar', eaches: 1 }))
  store.items.push(newItem({ ...bars, upc: '606', description: 'Box of Bars', eaches: 6 }))
  const [item, bar] = await getItemInfo([606, twentyFour])
  expect(item).toMatchObject({ upc: can, scannedUpc: can, casePackMulti: 24 })
  expect([item!.desc, item!.price]).toEqual([undefined, undefined])
  expect(bar).toMatchObject({ upc: 600, desc: 'Bar', casePackMulti: 6 })
})

test('a typed barcode is looked up, and searched at the head office, without its check digit', async () => {
  const search = vi.spyOn(nofServices, 'loadNofHOItem').mockResolvedValue()
  const type = (upc: number) => getItemInfo([upc], { isTyped: true, hasToShowNof: true })
  expect(await type(12345678905)).toMatchObject([{ upc: oats, scannedUpc: oats }])
  expect(search).not.toHaveBeenCalled()
  // Without `isTyped` the number is taken as it stands, check digit included, and matches nothing.
  expect(await getItemInfo([12345678905])).toEqual([])
  expect(await type(99999999990)).toEqual([])
  expect(search).toHaveBeenCalledExactlyOnceWith('9999999999')
  // Ends the search that was started above. While one is running, later scans start no other,
  // which would disturb the tests that follow.
  broadcast('nofPop')
})

test('an item that is entered by its item number is recorded under its UPC', async () => {
  const { itemNbr } = backEnd.store.items.find(({ upc }) => Number(upc) === oats)!
  expect(await getItemInfo([Number(itemNbr)])).toMatchObject([{ upc: oats, scannedUpc: oats }])
  // The cache also answers to the item number itself, not just to the UPC.
  expect(getItemData(Number(itemNbr))?.upc).toBe(oats)
})

test('without cross-references a scan has no quantity, and the next one looks them up again', async () => {
  // The cross-reference request contains the UPC with its check digit, here 5.
  backEnd.spoilNext({ status: 500 }, `/${twelve}5`)
  const [pack] = await getItemInfo([twelve])
  // The quantity stays undefined instead of falling back to 1, which would count a pack of 12 as a
  // single item.
  expect(pack).toMatchObject({ upc: twelve, casePackMulti: undefined })
  expect(getItemData(twelve)).toBeUndefined()
})

// Unlike a failed request, an answer without a cross-reference is a definite result: the UPC
// stands alone, and a scan adds one.
test.each([undefined, { 70160202415: null }])(
  'a UPC for which the service has no cross-reference is one each: %j',
  async (reply) => {
    backEnd.spoilNext({ body: JSON.stringify(reply) }, `/${twelve}5`)
    const alone = { upc: twelve, hasXref: false, casePackMulti: 1 }
    expect(await getItemInfo([twelve])).toMatchObject([alone])
  },
)

test('items have their places, and items that are counted by scanning only are marked', async () => {
  backEnd.store.items = [
    newItem({ upc: '7', acctDeptNbr: '23', salesFloor: [{ zone: 'a', aisle: '12', section: '3' }] }),
  ]
  const [item] = await getItemInfo([7])
  expect(item).toMatchObject({ isAQ1: true, locations: [{ aisleLocation: 'A12-3', aisleTxt: 'a12' }] })
})

test('an unknown item is reported, and listed if it must be counted anyway', async () => {
  const unknown = [7012345, 99999]
  expect(await getItemInfo([...unknown, oats])).toMatchObject([{ upc: oats }])
  expect(toasts[0]!.message).toBe('Unable to find item information for UPC : 7012345')
  // The option keeps unknown items as rows of type "Mismatch" instead of leaving them out. Here
  // too the order differs from the input.
  expect(await getItemInfo(unknown, { hasToShowUpcOnFailure: true })).toMatchObject([
    { upc: 99999, type: 'Mismatch', desc: undefined },
    { upc: 7012345, type: 'Mismatch', desc: '70-TYPE' },
  ])
})

test('only one search at the head office runs at a time, and clubs have none', async () => {
  const search = vi.spyOn(nofServices, 'loadNofHOItem').mockResolvedValue()
  const scan = () => getItemInfo([99999], { hasToShowNof: true })
  appScope.isKorvoOrTallis = 'Tallis'
  await scan()
  expect(search).not.toHaveBeenCalled()
  appScope.isKorvoOrTallis = 'Korvo'
  await scan()
  // The first search is still running, so this scan starts none. After "nofPop" the next scan may
  // search again, which makes two calls in all.
  await scan()
  expect(search).toHaveBeenCalledOnce()
  broadcast('nofPop')
  await scan()
  expect(search).toHaveBeenCalledTimes(2)
})

test('a forgotten item is looked up again by any UPC of its chain', async () => {
  await getItemInfo([can])
  // Removing one UPC must clear the whole chain. Otherwise a scan of the can would still be
  // answered from old data.
  $itemDataCache.removeItemData(twelve)
  expect([can, twelve, twentyFour].map(getItemData)).toEqual([undefined, undefined, undefined])
})

// A failed catalog request leads on to the offerings, but a cancelled one must reject and send
// nothing more. The count of requests is therefore the same before and after the cancellation.
test('after a cancelled request, no other follows', async () => {
  backEnd.spoilNext('silence')
  const items = getItemInfo([oats])
  await vi.waitFor(() => expect(backEnd.requests).toHaveLength(2))
  $kvServiceManager.cancelAllRequests()
  await expect(items).rejects.toMatchObject({ aborted: true })
  expect(backEnd.requests).toHaveLength(2)
})
