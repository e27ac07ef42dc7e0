/*
 * Takes one department through a whole review with the real service calls and a simulated back
 * end: list the counts, decide on them, and list again. The steps share one store, so each depends
 * on those before it. It runs once for each kind of device, as they reach the back end by
 * different addresses.
 */
import { expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { ManagerApprovalsServices } from './managerApprovals.service'

const { GetProductCountChangeRequestSummary, GetChangedProductsForDept, FinalizeCountChange } =
  ManagerApprovalsServices

test.each(['store', 'personal'])(
  'on a %s device, counts to approve are listed, approved and denied',
  async (device) => {
    // This flag belongs to the whole app, so each run sets it, to false as well as to true.
    appScope.isBYOD = device === 'personal'
    const { user, store, requests } = simulatedBackEnd({ device })
    const [milk, butter, cheese] = store.items.filter(({ acctDeptNbr }) => acctDeptNbr === '1')
    // Milk loses 4 at 2 each, which is -8.
    Object.assign(milk!, {
      onHandQty: 24,
      backroomQty: 0,
      retail: 2,
      pendingSalesFloorCountQty: 20,
      countedBy: 'tnguyen',
    })
    // Butter gains 10 - 4 = 6 in the backroom at 3 each, which is 18. Cheese below loses 1 at 1.
    Object.assign(butter!, { onHandQty: 9, backroomQty: 4, retail: 3, pendingBackroomCountQty: 10 })
    Object.assign(cheese!, { onHandQty: 5, backroomQty: 0, retail: 1, pendingSalesFloorCountQty: 4 })

    const summary = async () => (await GetProductCountChangeRequestSummary({ user })).deptAuditList
    expect(await summary()).toContainEqual({ nbr: '1', desc: '1 DAIRY', qty: 3 })

    const items = await GetChangedProductsForDept({ user, deptNbr: '1' })
    // Sorted by size without the sign: 18, 8, 1.
    expect(items.map(({ itemNbr }) => itemNbr)).toEqual([butter, milk, cheese].map((item) => item!.itemNbr))
    // `toEqual` ignores undefined fields, so a backroom without a count matches `{}`.
    expect(items[1]).toEqual({
      itemNbr: milk!.itemNbr,
      gtin: milk!.upc,
      desc: milk!.description,
      onHand: 24,
      newOnHand: 20,
      adjOnHand: -4,
      dollarAdjValue: -8,
      isPriceChangeDriven: false,
      salesFloor: { qty: 20, completedBy: 'tnguyen', completedTime: '2027-01-04 09:30:00' },
      backroom: {},
      countsCompletedBy: 'tnguyen',
    })

    // Matched by place: butter is approved and becomes 9 + 6 = 15, milk is denied and stays at 24,
    // and cheese is left waiting.
    const decisions = ['approve', 'deny', 'noAction'] as const
    const decided = items.map((item, place) => ({ ...item, decision: decisions[place]! }))
    await FinalizeCountChange({ user, items: decided, dept: '1' })
    expect([butter, milk, cheese].map((item) => item!.onHandQty)).toEqual([15, 24, 5])
    expect(await summary()).toContainEqual({ nbr: '1', desc: '1 DAIRY', qty: 1 })
    // Cheese has no decision, so the request holds no items and the back end refuses it.
    await expect(FinalizeCountChange({ user, items: [decided[2]!], dept: '1' })).rejects.toMatchObject({
      errorCode: '404',
    })
    const isGateway = requests.every(({ url }) => url.startsWith('https://gateway.'))
    expect(isGateway).toBe(device === 'personal')
  },
)
