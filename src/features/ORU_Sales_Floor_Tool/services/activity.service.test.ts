/*
 * Runs the count services against a simulated back end, so requests, replies and adapters are
 * tested together. The first group repeats its tests for a store device and a personal one, since
 * the two send counts differently. The later tests cover the places to audit and the adapters
 * alone, which get hand-made replies.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { forgetStore } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { ActivityServices, AUTO_APPROVE } from './activity.service'
import { ActivityAdapter } from './adapters/activity-adapter.service'

const { GetActivityDeptList, GetActivityItemList, GetActivityBinList } = ActivityServices

beforeEach(forgetStore)

describe.each(['store', 'personal'])('on a %s device', (device) => {
  // The flag is shared by the whole app, so it is set anew before each test of the group.
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('a department is counted, completed and reopened', async () => {
    const { user, store } = simulatedBackEnd({ device })
    // Asks the back end on each call, so every check sees the effect of the step before it.
    const summary = async () =>
      (await GetActivityDeptList({ user, allDepts: true })).find(({ deptNbr }) => deptNbr === '13')
    expect(await summary()).toEqual({ deptNbr: '13', qty: 3, completed: false, deptDesc: '13 Paper Goods' })

    const items = () => GetActivityItemList({ user, allDepts: false, depts: ['13'] })
    // The department has three open items. The gap in the pattern skips the second, so last is the
    // one checked below at index 2.
    const [first, , last] = await items()
    const { itemNbr, upc } = last!.itemInfo
    expect(first).toMatchObject({ salesFloor: { isCounted: false }, backroom: { isCounted: false } })
    // The adapter turns the UPC into a number, while the simulated store keeps it in another form,
    // hence the conversion.
    expect(upc).toBe(Number(store.items.find((item) => item.itemNbr === itemNbr)!.upc))

    // Zero is falsy, so this also proves that an empty shelf is sent as a count and not dropped.
    const counted = { user, itemNbr, salesFloorQty: 0 }
    expect(await ActivityServices.WorkCountException({ ...counted, configName: AUTO_APPROVE })).toMatchObject(
      {
        isItemAutoApproved: 'true',
      },
    )
    // Only the sales floor was sent, yet the approved count closes the backroom with 0 as well.
    expect((await items())[2]).toMatchObject({
      salesFloor: { qty: 0, isCounted: true },
      backroom: { qty: 0, isCounted: true },
    })

    await ActivityServices.CompleteDeptCounts({ user, deptNbr: '13' })
    expect(await summary()).toMatchObject({ qty: 2, completed: true })
    // A completed department refuses further counts until it is reopened.
    await expect(ActivityServices.WorkCountException(counted)).rejects.toMatchObject({ errorCode: '500' })
    await ActivityServices.UndoCompleteDeptCounts({ user, deptNbr: '13' })
    await ActivityServices.ResetCountForItem({ user, upc, resetSalesFloor: true, resetBackroom: false })
    // Resetting one side leaves the other counted, but the item is open again, so the total
    // returns from 2 to 3.
    expect((await items())[2]).toMatchObject({
      salesFloor: { isCounted: false },
      backroom: { isCounted: true },
    })
    expect(await summary()).toMatchObject({ qty: 3, completed: false })
  })

  test('only a personal device always sends the rule for automatic approval', async () => {
    const { user, store, requests } = simulatedBackEnd({ device })
    await ActivityServices.WorkCountException({
      user,
      upc: store.items[0].upc,
      salesFloorQty: '2.5',
      backroomQty: 'x',
    })
    const { body } = requests.at(-1)!
    // The gap of one to three characters lets the same pattern match XML, as in salesFloorQty>2.5,
    // and JSON, as in salesFloorQty":"2.5.
    expect(body).toMatch(/salesFloorQty.{1,3}2\.5/)
    expect(body).not.toMatch(/backroomQty/)
    expect(body.includes(AUTO_APPROVE)).toBe(device === 'personal')
  })

  test('counts can be opened on demand', async () => {
    const { user } = simulatedBackEnd({ device })
    await ActivityServices.AddDeptsToCountOnDemand({ user, depts: '70' })
    const [laptop] = await GetActivityItemList({ user, allDepts: false, depts: ['70', '8'] })
    expect(laptop!.itemInfo.acctDeptNbr).toBe('70')
  })
})

test('the places to audit are bins in a store and sections in a club', async () => {
  const korvo = simulatedBackEnd()
  const [bin, ...others] = await GetActivityBinList({ user: korvo.user, deptNbr: '92' })
  expect(bin).toMatchObject({ aisle: '001', formatted: '001/001/001' })
  // Marks the bin directly in the simulated store. The next reply must then hold the remaining
  // bins in the same order.
  korvo.store.bins.find(({ sgln }) => sgln === bin!.sgln)!.isAudited = true
  expect(await GetActivityBinList({ user: korvo.user, deptNbr: '92' })).toEqual(others)

  const club = simulatedBackEnd({ division: '18' })
  const places = await GetActivityBinList({ user: club.user, deptNbr: '92' })
  expect(places.map(({ formatted }) => formatted)).toContain('A12-3')
})

test('replies with several entries, one or none are read alike', () => {
  const { adaptGetActivityDeptList, adaptGetActivityItemList, adaptGetActivityBinList } = ActivityAdapter
  // A lone entry arrives as an object instead of an array. '08' must become 8, and without
  // department names the number serves as the description.
  const one = { deptNbr: '7', totalOpenCounts: '08', isComplete: 'true' }
  expect(adaptGetActivityDeptList({ deptCountsList: { deptCountSummary: one } }, {})).toEqual([
    { deptNbr: '7', qty: 8, completed: true, deptDesc: '7' },
  ])
  expect(adaptGetActivityDeptList({}, {})).toEqual([])
  expect(adaptGetActivityBinList({})).toEqual([])

  // The same 2.5 is sent for both sides: the sales floor keeps the fraction, the backroom drops it
  // to 2.
  const sent = {
    itemInfo: { upc: '0078742.50' },
    salesFloorCountDetails: {
      salesFloorQty: '2.5',
      isCounted: 'true',
      countedTS: '2027-01-04T09:30:00.000Z',
    },
    backRoomCountDetails: { backRoomQty: '2.5', isCounted: 'false' },
  } as never
  // The Z of the time stamp is not applied, so 09:30 is expected as 09:30 local time. The UPC
  // loses its leading zeros and decimals.
  expect(adaptGetActivityItemList({ itemCountDetailsList: { itemCountDetails: sent } })).toMatchObject([
    {
      itemInfo: { upc: 78742 },
      salesFloor: { qty: 2.5, countedTS: new Date(2027, 0, 4, 9, 30) },
      backroom: { qty: 2, isCounted: false, allBinsAudited: false, expirationTS: undefined },
    },
  ])
})
