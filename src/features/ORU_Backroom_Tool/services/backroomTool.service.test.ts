/*
 * Runs the backroom tool's service calls against the in-process simulator, once as a store device
 * and once as a personal one, and expects the same results. The test goes from departments to
 * their bins, then looks up a case of milk, stocks it and looks it up again.
 */
import { expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { BackroomToolServices } from './backroomTool.service'

test.each(['store', 'personal'])(
  'on a %s device, departments and bins with work are listed, and a stocked case fills the shelf',
  async (device) => {
    appScope.isBYOD = device === 'personal'
    const { user, store } = simulatedBackEnd({ device })
    const wanted = { user, allDepts: false, deptNbrs: ['5', '1'] }
    const depts = await BackroomToolServices.GetBkrmToolDeptList(wanted)
    expect(depts.map(({ desc, numPicks, numBins }) => [desc, numPicks, numBins])).toEqual([
      ['5 Frozen', '1', '1'],
      ['1 Dairy', '1', '1'],
    ])
    // A bin whose pick count is 0 or absent is listed with 'A'; the others keep their count, here
    // '1'.
    const bins = await BackroomToolServices.GetBkrmToolDeptBinList(wanted)
    expect(bins.map(({ slot, skuQty }) => [slot, skuQty])).toEqual([
      ['3', 'A'],
      ['4', '1'],
      ['3', '1'],
    ])
    expect(await BackroomToolServices.GetBkrmToolDeptBinList({ ...wanted, deptNbrs: ['75'] })).toEqual([])

    const milk = store.items.find(({ description }) => description === 'Whole Milk')!
    const scan = { user, transactionID: '1', barCode: milk.caseUpc, applicationName: 'BR_FRESH' } as const
    const { itemDetails, ...found } = await BackroomToolServices.ProcessNewFreight(scan)
    expect(itemDetails).toMatchObject({ upc: Number(milk.upc), retail: '3.36', numAndDesc: '1 Dairy' })
    expect(found).toEqual({ binList: ['001/001/003'], returnQty: 10 })
    // Stocking the 10 that the sales floor needs brings the second lookup of the same case down to
    // 0.
    await BackroomToolServices.StockNewFreight({ user, ...itemDetails, stockQty: 10 })
    expect((await BackroomToolServices.ProcessNewFreight(scan)).returnQty).toBe(0)
  },
)
