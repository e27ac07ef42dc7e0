/*
 * Reports items as missing through both kinds of device, and checks the advice in the reply and
 * the outs that the simulated store records.
 */
import { expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { OutScannerServicesPublic } from './out-scanner'

test.each(['store', 'personal'])(
  'on a %s device, the reply to an out says where the item may be',
  async (device) => {
    // The app's flag and the simulated device have to agree.
    appScope.isBYOD = device === 'personal'
    const { user, store } = simulatedBackEnd({ device })
    const report = (upc: string) =>
      OutScannerServicesPublic.ItemNotOnShelf({ user, upc, applicationName: 'SW_SCANOUTS' })
    // The shelf label of the oats.
    expect(await report('40000123456')).toMatchObject({
      item: { upcNbr: '01234567890', itemNbr: '123456' },
      message: 'PICK',
      printOutOfStockLabel: false,
      backroomQty: '4',
      bin: '001/001/001',
    })
    const oil = store.items.find(({ description }) => description.startsWith('Olive Oil'))!
    expect(await report(oil.upc)).toMatchObject({ message: '', printOutOfStockLabel: true, bin: '' })
    // Outs are recorded by item number, whether a shelf label or a UPC was reported.
    expect(store.outs).toEqual(['123456', oil.itemNbr])
  },
)
