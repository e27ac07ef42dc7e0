/*
 * Checks the requests that the inventory operations send, and how they handle refusals. The first
 * table runs an operation against a simulated back end and compares only its first request, not
 * its result. The bin test goes through the backroom utility and watches the simulated store's bin
 * change. The last table spoils one reply and expects the operation to reject.
 */
import { expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { backEnd, enterStore } from '@/tests/test-kit'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { $invBackroomUtil } from '../common/inventory-backroom-util.service'
import { AnnualAuditServices } from './annualAudit.service'

/**
 * The names are in lower case on purpose, so that the rows show which parts an operation turns
 * into capitals and which it leaves alone.
 */
const task = { eventType: 'annual', deptNbr: 92, location: 'L1', taskType: 'recount' }
/**
 * A finCount of 0 tests the fallback: the request must carry 3.00 in both counts, not 0.00.
 */
const count = { ...task, gtin: 17, invCount: 3, finCount: 0, fixtureType: 'endcap' }
/**
 * The fields that recording and deleting a count have in common. Here deptNbr has become
 * department.
 */
const sentCount = { gtin: 17, department: 92, location: 'L1' }

const {
  GetRecounts,
  GetAllDiscrepancies,
  GetZoneData,
  GetRecountZone,
  GetZoneId,
  ItemsMissedDepartment,
  ItemsMissedList,
  GetAuditStatus,
  StartAudit,
  PrintStaticLabel,
  GetProductLocationsForLocation,
  GetCMSPage,
  GetCMSImage,
  GetCMSTutorialPath,
  RecordCount,
  deleteItem,
} = AnnualAuditServices

// A row has the operation, its options without the user, the method and path, and optionally a
// part of the body. The path must not contain a blank, because the test splits the text there.
test.each<[(options: any) => Promise<unknown>, object, string, object?]>([
  [GetRecounts, { ...task, fixtureType: 'bin' }, 'GET /quantities/ANNUAL/92/L1/recount?fixtureType=BIN'],
  [GetAllDiscrepancies, task, 'GET /quantities/ANNUAL/92/L1/RECOUNT'],
  [GetZoneData, {}, 'GET /zones?country=US'],
  [GetRecountZone, { tagId: 7 }, 'GET /zones/7'],
  [GetZoneId, { auditId: 'A2', tagId: 7 }, 'GET /tags?audit=A2&tag=7'],
  [ItemsMissedDepartment, { eventType: 'annual' }, 'GET /itemtask/ANNUAL/department'],
  [ItemsMissedList, { deptNbr: 92 }, 'GET /itemtask/92/MISSEDITEM'],
  [
    GetAuditStatus,
    { type: 'FRESH', status: 'OPEN', month: 3 },
    'GET /auditStatusService/v1/Status?type=FRESH&status=OPEN&month=3&storeNum=1234&division=1&country=US',
  ],
  [
    StartAudit,
    { type: 'FRESH', deptNbr: 94 },
    'POST /auditStatusService/v1/',
    { auditstatus: { facilityNumber: '1234', facilityDivision: '1', deptNumber: 94 } },
  ],
  [PrintStaticLabel, { type: 'dni', printer: '00A0' }, 'GET /printrequest/DNI/00A0/1'],
  [PrintStaticLabel, { type: 'DNI', printer: '00A0' }, 'GET /printrequest/00A0/1'],
  [GetProductLocationsForLocation, task, 'GET /quarn/US/1234/92/L1/recount'],
  [GetCMSPage, { CMSTutorial: '/content/audit/start' }, 'GET /content/audit/start.-1.json'],
  [GetCMSImage, { reference: '/content/a b.png' }, 'GET /content/a%20b.png'],
  [
    GetCMSTutorialPath,
    { queryid: 4 },
    'GET /bin/querybuilder.json?type=cq:Page&tagid=invtaudit:queryid/4&tagid.property=jcr:content/cq:tags',
  ],
  [
    RecordCount,
    { eventType: 'annual', data: [count] },
    'POST /quantities',
    {
      quantitysubmition: {
        eventType: 'ANNUAL',
        entries: [{ ...sentCount, inventoryCount: '3.00', financialCount: '3.00', recordType: 'COUNT' }],
      },
    },
  ],
  [
    deleteItem,
    { eventType: 'annual', data: [count] },
    'DELETE /quantities',
    { quantitysubmition: { eventType: 'ANNUAL', entries: [sentCount] } },
  ],
])('%o sends the request that the service expects', async (operation, options, request, body) => {
  // The audit's id must be in the cache before the operation runs, since inAudit reads it while
  // the request is built.
  appCache().add('invAuditId', 'A2')
  appScope.isKorvoOrTallis = 'Korvo'
  const { user, requests } = simulatedBackEnd()
  // A rejection is ignored, because only the request that went out matters here.
  await operation({ user, ...options }).catch(() => {})
  const [sent] = requests
  const [method, path] = request.split(' ')
  expect(sent).toMatchObject({ method, url: expect.stringContaining(path!) })
  // The product-location lookup is the one operation in the table that doesn't use inAudit, so its
  // request must have no audit id.
  expect(sent!.headers.auditid).toBe(operation === GetProductLocationsForLocation ? undefined : 'A2')
  if (body) expect(JSON.parse(sent!.body)).toMatchObject(body)
})

test('a bin gains or loses the difference to its corrected counts', async () => {
  await enterStore()
  const { store, sent } = backEnd
  const [bin] = store.bins
  // Both counts start at the quantity in the bin, so an item is unchanged until a case below
  // overrides one of them.
  const [first, second, third] = bin!.items.map(({ upc, quantity }) => {
    const { itemNbr } = store.items.find((item) => item.upc === upc)!
    return { itemNbr, gtin: Number(upc), firstCount: quantity, correctCount: quantity }
  })
  // The four cases are one each too few, six too many, no difference, and an unknown first count.
  // The last two must leave the bin as it is.
  $invBackroomUtil.submitBackroomMismatch(bin!.sgln, [
    { ...first!, correctCount: first!.firstCount - 1 },
    { ...second!, correctCount: second!.firstCount + 6 },
    third!,
    { ...third!, firstCount: undefined },
  ])
  // The submission isn't awaited, so the check is repeated until the bin has the new quantities.
  // The list also requires that the bin has exactly three items.
  await vi.waitFor(() =>
    expect(bin!.items.map(({ quantity }) => quantity)).toEqual([
      first!.firstCount - 1,
      second!.firstCount + 6,
      third!.firstCount,
    ]),
  )
  // One removal and one addition prove that the unchanged item and the one without a first count
  // caused no request.
  expect([sent('removeItemFromBin'), sent('binItem')].map(({ length }) => length)).toEqual([1, 1])
})

test.each<[(options: any) => Promise<unknown>, object]>([
  [AnnualAuditServices.SubmitMismatch, { ...task, fixtureType: 'bin', itemData: [] }],
  [AnnualAuditServices.SubmitRecountMismatch, { ...task, fixtureType: '', itemData: [] }],
  [AnnualAuditServices.ItemMissedRecounted, { gtin: 17, quantity: 3, tag: '7' }],
  [AnnualAuditServices.ResetAudit, { fixture: 'BIN', location: 'L1' }],
])('a reply with a refusal counts as a failure: %o', async (operation, options) => {
  await enterStore()
  // The spoiled reply is set up after entering the store, directly before the operation that
  // should receive it.
  backEnd.spoilNext({ body: '{"error":{"code":"999","description":"The task is closed"}}' })
  await expect(operation({ user: backEnd.user, ...options })).rejects.toBeDefined()
})
