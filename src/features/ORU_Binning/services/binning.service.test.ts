/*
 * Runs the binning operations against a simulated back end and checks the replies, the contents of
 * the simulated bins and the XML that was sent. `enter` prepares each test: it sets the device
 * type, creates the back end and returns two bins with a lookup that uses the far one by default.
 * Binning is tested on both kinds of device.
 */
import { describe, expect, test, vi } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { BinningServices } from './binning.service'

const OATS = '01234567890'
const NOODLES = '07092010378'

/**
 * `appScope.isBYOD` is global and outlives a test, so each test has to call this before its first
 * operation.
 */
function enter(device = 'store', changes = {}) {
  appScope.isBYOD = device === 'personal'
  const backEnd = simulatedBackEnd({ device, ...changes })
  const { user, store } = backEnd
  const [near, far] = store.bins as [(typeof store.bins)[0], (typeof store.bins)[0]]
  const find = (upc: string, { sgln } = far) => BinningServices.GetItemInfoForBin({ user, upc, sgln })
  return { ...backEnd, near, far, find }
}

test('a scanned item has its default quantity at once, and its department name arrives later', async () => {
  const { find, near, far } = enter()
  const found = await find(OATS)
  expect(found).toMatchObject({
    item: { upc: 1234567890, retail: '3.48', displayQuantity: '12' },
    binDefaultQty: '12',
    inAnotherBinInd: 'true',
    forcedIntoBinInd: false,
  })
  // The name is filled into the object already returned, so the test polls that object instead of
  // asking again.
  await vi.waitFor(() => expect(found.item.numAndDesc).toBe('92 Dry Goods'))
  // The oats lie in the near bin, so seen from there they are in no other bin. Looking them up for
  // the far bin must not put them into it.
  expect((await find(OATS, near)).inAnotherBinInd).toBe('false')
  expect(far.items.some(({ upc }) => upc === OATS)).toBe(false)
})

test('the store decides whether the sales floor has room for the item', async () => {
  const { user, find, far, requests } = enter('personal')
  const item = await find(OATS)
  const check = (binQty: string) =>
    BinningServices.CheckBinItemCanBeStocked({ user, binQty, item, sgln: far.sgln })
  // The simulated sales floor has room for 6 but not for 7, which pins the limit from both sides.
  expect(await check('6')).toMatchObject({ displayMessageInd: 'true', forcedIntoBinInd: 'true' })
  expect(await check('7')).toMatchObject({ forcedIntoBinInd: 'false' })
  expect(requests.at(-1)!.body).toContain('<ns:primeUpc>01234567890</ns:primeUpc>')
})

describe.each(['store', 'personal'])('on a %s device', (device) => {
  test('scanned items are binned with the quantities from the screen', async () => {
    const { user, find, far } = enter(device)
    const [oats, noodles] = [await find(OATS), await find(NOODLES)]
    // The oats get 36 in place of their default 12, while the noodles keep their default 24. Both
    // numbers must reach the bin.
    const itemList = [{ ...oats, binDefaultQty: 36 }, noodles]
    await BinningServices.FinalizeBin({ user, sgln: far.sgln, itemList })
    // The three empty objects stand for items that were already there, so this also checks that
    // the new ones are added at the end.
    expect(far.items).toMatchObject([{}, {}, {}, { upc: OATS, quantity: 36 }, { upc: NOODLES, quantity: 24 }])
    await expect(
      BinningServices.FinalizeBin({ user, sgln: far.sgln, itemList: [{ ...oats, binDefaultQty: '' }] }),
    ).rejects.toMatchObject({ errorCode: '400' })
  })

  test('a single item is binned with the quantity given beside it', async () => {
    const { user, find, far } = enter(device)
    const { item } = await find(OATS)
    // `item` is passed without its wrapper, which makes the service read `binQty` instead of a
    // quantity inside the list.
    const put = (binQty: number | string) =>
      BinningServices.FinalizeBin({ user, sgln: far.sgln, itemList: [item], binQty })
    await expect(put('')).rejects.toMatchObject({ errorCode: '400' })
    await put(7)
    expect(far.items).toContainEqual(expect.objectContaining({ upc: OATS, quantity: 7 }))
  })
})

test('pallets of a club are binned by location number or by zone, aisle and section', async () => {
  const { user, store, requests } = enter('store', { division: '18' })
  const { id, sgln, zone, aisle, section } = store.sections[2]!
  const palletIDList = [{ palletID: '880001' }, { palletID: '42' }]
  await BinningServices.FinalizeBinTALLIS({ user, sgln: '', zone, aisle, section, palletIDList })
  const binned = store.pallets.filter(({ sectionId }) => sectionId === id)
  expect(binned.map(({ id }) => id)).toEqual(['880001', '42'])
  // With an empty zone the place is incomplete, so aisle and section are left out too and the bin
  // is identified by its location number alone.
  await BinningServices.FinalizeBinTALLIS({ user, sgln, zone: '', aisle, section, palletIDList })
  expect(requests.at(-1)!.body).toContain(`<ns:alBin><sgln>${sgln}</sgln></ns:alBin>`)
})
