/*
 * Checks how counts, differences and locks come back from a simulated back end. A test changes
 * `backEnd.store` to set up real data, or calls `spoilNext` to replace the next reply with a
 * broken, empty or failed one, and then calls the service under test. Each test starts in a store
 * whose audit A1 is in progress. The user and the store are shared objects, so changes made to
 * them in place take effect at the next call.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { $kvServiceManager } from '@/core/requests-under-way'
import { addTexts } from '@/core/text'
import { user } from '@/core/user'
import { backEnd, enterStore } from '@/tests/test-kit'
import { CommonService } from '../services/common-service.service'
import { $invAuditGetMismatch } from './inventory-audit-get-mismatch.service'
import { $invAuditTagDetail } from './inventory-audit-get-tag-details.service'
import { $invAuditLockOut } from './inventory-audit-lock-out.service'

const { getTagDetails, getPrecountDetails } = $invAuditTagDetail

beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A1', status: 'INPROGRESS' }] })
  appCache().add('invAuditId', 'A1')
  await addTexts(import.meta.glob('../translate/*/locale-*.json'))
})

// The oats have no scan positions, so `getTagDetails` gives them [1]. That puts them before the
// can, whose first position is 9, although the store lists the can first. The store's 24.126 comes
// out rounded to 24.13, and UPC 01234567890 comes out as GTIN 12345678905, with its check digit 5.
test('the items of a tag come with both counts, in the order of the scans', async () => {
  const [tag] = backEnd.store.inventory.tags
  tag!.items = [
    { upc: '07016020241', service: 12, store: 24.126, sequence: [9, 40] },
    { upc: '01234567890', service: 6, store: 6, sequence: [] },
  ]
  expect(await getTagDetails(tag!.tag)).toMatchObject([
    { gtin: 12345678905, desc: 'Rolled Oats Wholegrain', countSequence: [1] },
    {
      desc: 'Lemonade Can',
      hasXref: true,
      first: { inventoryCount: 12 },
      second: { inventoryCount: 24.13, financialCount: 24.13 },
      countSequence: [9, 40],
    },
  ])
})

test('a count that is sent as null is missing, and the tag can still be read', async () => {
  // `recountMismatch` is a single object here, not a list, and must still yield one item.
  const recountMismatch = { gtin: 12345678905, inventoryCounted: { inventoryCount: 4 }, korvoCounted: null }
  backEnd.spoilNext({ body: JSON.stringify({ recountMismatchDetails: { recountMismatch } }) })
  const [item] = await getTagDetails(5072)
  expect([item!.first.inventoryCount, item!.second.inventoryCount]).toEqual([4, undefined])
})

test('without the catalog, an unknown item doesn’t hide the names of the others', async () => {
  const counted = [{ gtin: 12345678905 }, { gtin: 79999999992 }]
  // Spoilt replies are used up in the order of the requests: the first supplies the counted items,
  // the second makes the catalog lookup after it fail. Swapping them would break the setup.
  const withoutCatalog = (reply: object) => {
    backEnd.spoilNext({ body: JSON.stringify(reply) })
    backEnd.spoilNext({ status: 500 })
  }
  const known = [{ desc: 'Rolled Oats Wholegrain', upcDeptNbr: 92 }, { desc: undefined }]
  withoutCatalog({ recountMismatchDetails: { recountMismatch: counted } })
  expect(await getTagDetails(5072)).toMatchObject(known)
  // The precount path passes its own options to `withItemInfo`, but they leave
  // `hasToShowUpcOnFailure` at true, so the unknown item is tolerated here too.
  withoutCatalog({ itemMismatchDetails: { precountMismatch: counted } })
  const audited = { taskType: 'AUDIT', fixtureType: 'ENDCAP', location: '7' }
  expect((await $invAuditGetMismatch.getPrecountMismatch(audited)).items).toMatchObject(known)
})

// Screens must tell three cases apart. An empty body means that there is nothing to list. A
// refusal carries its code at `error.error.code`, where `refusalOf` looks for it. Without any
// reply there is only `errorCode` -1.
test('an empty reply is an empty list; a refusal has its code, and a missing reply has none', async () => {
  backEnd.spoilNext({ body: '' })
  expect(await getTagDetails(5072)).toEqual([])
  const { tag } = backEnd.store.inventory.tags.find(({ recount }) => recount === 'INITIAL')!
  await expect(getTagDetails(tag)).rejects.toMatchObject({ error: { error: { code: '005' } } })
  backEnd.spoilNext({ status: 0 })
  await expect(getTagDetails(5072)).rejects.toMatchObject({ errorCode: -1 })
})

test('the items of a precount', async () => {
  const [precount] = backEnd.store.inventory.precounts
  const { items, ...task } = precount!
  expect(await getPrecountDetails({ ...task, type: 'RELEASE' })).toHaveLength(items.length)
})

test('a department without a name doesn’t stop a precount from loading, but Cancel does', async () => {
  backEnd.spoilNext({ status: 500 })
  // `getDeptName` resolves to a function. When the names can't be loaded, it returns the
  // department number as text.
  expect((await CommonService.getDeptName())(92)).toBe('92')
  backEnd.spoilNext('silence')
  const names = CommonService.getDeptName()
  // Cancelling before the request has gone out would abort nothing, so the test first waits until
  // the back end has recorded it.
  await vi.waitFor(() => expect(backEnd.requests).toHaveLength(2))
  $kvServiceManager.cancelAllRequests()
  await expect(names).rejects.toMatchObject({ aborted: true })
})

test('the items for which an audit differs from its precount', async () => {
  const [precount] = backEnd.store.inventory.precounts
  const { items, ...place } = precount!
  const task = { ...place, taskType: 'AUDIT' }
  // Nothing differs yet, so the list is empty. Setting `audited` to 2 for one item then makes
  // exactly that item appear, with the precount's quantity as `first` and the audit's as `second`.
  expect(await $invAuditGetMismatch.getPrecountMismatch(task)).toMatchObject({ items: [] })
  items[1]!.audited = 2
  expect(await $invAuditGetMismatch.getPrecountMismatch(task)).toMatchObject({
    counted: 'Precount',
    items: [{ first: { inventoryCount: items[1]!.quantity }, second: { inventoryCount: 2 } }],
  })
})

test('a task belongs to one associate until it is given back', async () => {
  const task = { taskType: 'COUNT', fixtureType: 'ENDCAP', location: '7', departmentId: 92, seqNbr: 1 }
  const lock = (lockStatus: boolean) => $invAuditLockOut.callLockService(task, { lockStatus })
  expect(await lock(true)).toEqual({ lockGranted: true, lockOutTimeSecs: 1200 })
  const [first, second] = backEnd.store.associates
  // Overwrites the logged-in user in place, so the next lock call is made by the other associate.
  Object.assign(user.getUser(), second)
  expect((await lock(true))?.lockGranted).toBe(false)
  Object.assign(user.getUser(), first)
  await lock(false)
  Object.assign(user.getUser(), second)
  expect((await lock(true))?.lockGranted).toBe(true)
})

// A reply without a task status gives undefined, which `takeTask` treats like a missing answer:
// the associate may count. The strings must be converted, because the text "false" is truthy and a
// refusal would pass as a granted lock.
test.each([
  [{}, undefined],
  ['SUCCESS', undefined],
  [
    { taskStatus: { lockGranted: 'false', lockOutTimeSecs: '60' } },
    { lockGranted: false, lockOutTimeSecs: 60 },
  ],
])('the lock service may reply with %j', async (reply, lock) => {
  backEnd.spoilNext({ body: JSON.stringify(reply) })
  const task = { taskType: 'COUNT', fixtureType: 'ENDCAP' }
  expect(await $invAuditLockOut.callLockService(task, { lockStatus: true })).toEqual(lock)
})
