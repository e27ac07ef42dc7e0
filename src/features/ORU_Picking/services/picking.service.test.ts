/*
 * Checks the picking services against the simulated back end, from the request to the adapted
 * reply. The store's test narrows picks by department, and the club's tests read sections, then
 * pick or remove pallets and read again to see the effect. Some replies are replaced by handmade
 * ones to cover other shapes.
 */
import { expect, test } from 'vitest'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { appScope } from '@/core/app-scope'
import { soapReply } from '../../../../simulator/back-end/soap'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { PickingServices } from './picking.service'

/**
 * The methods can be taken out of the object because they don't use `this`.
 */
const {
  GetDeptPickSummary: departments,
  GetDeptBinPickSummary: bins,
  GetPicksInBinTallis: pallets,
} = PickingServices

test('a store’s picks are listed by department and bin, for the wanted departments only', async () => {
  appScope.isBYOD = true
  const { user, store } = simulatedBackEnd({ device: 'personal' })
  expect((await departments({ user, allDepts: true })).map(({ desc }) => desc)).toContain('92 Dry Goods')
  const [dairy] = await departments({ user, allDepts: false, deptNbrs: ['1'] })
  // Quantities stay text, as they arrive in the XML.
  expect(dairy).toEqual({ nbr: '1', desc: '1 Dairy', numPicks: '1' })

  const wanted = { user, allDepts: false, deptNbrs: ['1'], isKorvoOrTallis: 'Korvo' as const }
  expect(await bins(wanted)).toMatchObject([{ aisle: '1', skuQty: '1' }])
  // A store without departments gives an empty list of bins instead of an error.
  store.departments = []
  expect(await bins({ ...wanted, allDepts: true })).toEqual([])
})

test.each([
  ['getDeptBinPickSummaryResponse', 'deptBinPickSummary'],
  ['getDeptALBinPickSummaryResponse', 'deptALBinPickSummary'],
])('a club’s bins may be listed in the element %s', async (element, entries) => {
  const { user, spoilNext } = simulatedBackEnd({ division: '18' })
  const club = { user, allDepts: true, isKorvoOrTallis: 'Tallis' as const }
  // A single bin arrives as an object, not as an array, and the adapter has to wrap it. The 2 is
  // sent as a number but read back as "2".
  spoilNext(soapReply({ [element]: { [entries]: { bin: { sgln: '7' }, skuQty: 2 } } }))
  expect(await bins(club)).toEqual([{ sgln: '7', skuQty: '2' }])
  // An empty element means that there are no bins, whereas a reply without either element makes
  // the adapter throw.
  spoilNext(soapReply({ [element]: {} }))
  expect(await bins(club)).toEqual([])
})

test('pallets in a club are picked from their sections, or removed if they are missing', async () => {
  appScope.isBYOD = true
  const { user, sent } = simulatedBackEnd({ device: 'personal', division: '18' })
  const found = await bins({ user, allDepts: true, isKorvoOrTallis: 'Tallis' })
  expect(found).toMatchObject([
    { zone: 'A', aisle: '75', section: '2', skuQty: '5' },
    { zone: 'A', aisle: '16', section: '4', skuQty: '2' },
  ])
  // Reads the section again on each call, so the result shows what earlier changes left.
  const read = async (place: number) =>
    (await pallets({ user, sgln: found[place]!.sgln!, allDepts: true })).palletsInBin
  // The third pallet holds three different items, and its items still come as one list.
  expect((await read(0)).map(({ itemsOnPallet }) => itemsOnPallet.length)).toEqual([1, 1, 3])

  const [pallet] = await read(1)
  await PickingServices.FinalizePickTallis({ user, ...pallet! })
  // The first pick used up the pallet's quantities, so the same request is now rejected with the
  // store's own message.
  await expect(PickingServices.FinalizePickTallis({ user, ...pallet! })).rejects.toMatchObject({
    errorDesc: 'Pallet cannot be finalized, no pickable item present',
  })
  expect(await read(1)).toEqual([])

  const palletIDList = await read(0)
  // All three pallets go in one request, which empties the section.
  await BinningServicesPublic.RemovePalletFromBin({ user, sgln: found[0]!.sgln!, palletIDList })
  expect(sent('removePalletFromBin')[0]!.body.match(/<ns:palletID>\d+</g)).toHaveLength(3)
  expect(await read(0)).toEqual([])
})
