/*
 * Runs each scenario twice against a simulated back end, once as a store device and once as a
 * personal one. The tests send requests through the public services, then check what the simulated
 * store holds and, where the two kinds of device differ, what the last request contained. Each
 * test calls `enter` first for its own back end, but the steps within a test build on each other
 * and must keep their order.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { PalletCountServicesPublic } from '@/back-end/operations/pallet-count'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { ManagePalletServices } from './managePallet.service'

const OATS = 1234567890
const MILK = 7001010241
/**
 * Months count from zero, so this is 29 February 2028, at midnight local time.
 */
const DAY = new Date(2028, 1, 29)

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  function enter() {
    const backEnd = simulatedBackEnd({ device })
    const { user, store, requests } = backEnd
    store.pallets = [
      { id: '123', createDate: '', expirationDate: '', items: [] },
      { id: '456', createDate: '', expirationDate: '', items: [] },
    ]
    const [pallet, other] = store.pallets as [(typeof store.pallets)[0], (typeof store.pallets)[0]]
    // UPCs are turned into numbers so that they compare equal to the constants above, however the
    // store keeps them.
    const held = (of = pallet) => of.items.map(({ upc, quantity }) => [Number(upc), quantity])
    // Reads one field from the body of the latest request, so it must be called before the next
    // request is sent. Store devices send XML, as in `<ProgramID>smart<`, with or without a
    // namespace prefix; personal devices send JSON, as in `"programID":"MC40"`, where the quotes
    // are optional so that `false` is found too. A missing field gives undefined, an empty element
    // gives ''.
    const last = (name: string) =>
      new RegExp(device === 'store' ? `[<:]${name}>([^<]*)<` : `"${name}":"?([^",}]*)`).exec(
        requests.at(-1)!.body,
      )?.[1]
    return { user, store, pallet, other, held, last }
  }

  test('items are added, changed and removed, and the expiration date is saved with them', async () => {
    const { user, pallet, held, last } = enter()
    const to = { user, palletID: '123' }
    await ManagePalletServices.AlAssignUPCsToPallet({
      ...to,
      palletExpDate: DAY,
      UPCList: [
        { UPC: OATS, quantity: 3 },
        { UPC: MILK, quantity: 1 },
      ],
    })
    expect([held(), pallet.expirationDate]).toEqual([
      [
        [OATS, 3],
        [MILK, 1],
      ],
      DAY.toISOString(),
    ])
    expect([last('relationshipStatus'), last(device === 'store' ? 'ProgramID' : 'programID')]).toEqual([
      '3',
      device === 'store' ? 'smart' : 'MC40',
    ])

    await ManagePalletServices.ALUpdatePalletUPCQuantities({ ...to, UPCList: [{ UPC: MILK, quantity: 7 }] })
    // No date was passed, so the request has no date field at all and the saved date stays as it
    // was.
    expect([last('relationshipStatus'), last('palletExpDate')]).toEqual(['1', undefined])
    await ManagePalletServices.ALRemoveUPCsFromPallet({
      ...to,
      isExpiredItem: false,
      UPCList: [{ UPC: OATS }],
    })
    expect([last('isExpiredItem'), held()]).toEqual(['false', [[MILK, 7]]])
    // The epoch has the time value 0 but must still be sent as a date, not treated as missing.
    await ManagePalletServices.ALUpdatePalletUPCQuantities({ ...to, palletExpDate: new Date(0), UPCList: [] })
    expect(pallet.expirationDate).toBe('1970-01-01T00:00:00.000Z')
    // Passing true for `isExpiredItem` clears the date, which the query below confirms by the
    // absence of the property.
    await ManagePalletServices.ALRemoveUPCsFromPallet({
      ...to,
      isExpiredItem: true,
      UPCList: [{ UPC: MILK }],
    })
    expect(await AisleLocationServicesPublic.GetPalletUPC({ ...to, appName: true })).not.toHaveProperty(
      'palletExpDate',
    )
  })

  test('the first pallet takes over the items of the others', async () => {
    const { user, store, pallet, other, held } = enter()
    // Puts the item straight into the simulated store, so that combining is the only request of
    // this test. Afterwards pallet 456 is gone and 123 holds the 5 pieces.
    other.items = [{ upc: store.items[0]!.upc, quantity: 5, pickQuantity: 0 }]
    await ManagePalletServices.ALCombinePallets({ user, sourcePallets: ['123', '456'] })
    expect([held(), store.pallets]).toEqual([[[OATS, 5]], [pallet]])
  })

  test('a new pallet is created and counted, and then holds the counted items', async () => {
    const { user, store, held, last } = enter()
    const { ALCreateAssignPallets, ALValidPalToBeAudited, ...audit } = PalletCountServicesPublic
    // One quantity is a number and the other is text; the created pallet must hold both as
    // numbers.
    const pallet = await ALCreateAssignPallets({
      user,
      expDate: DAY,
      items: [
        { UPC: OATS, quantity: 3 },
        { UPC: MILK, quantity: '1' },
      ],
    })
    // One more than 456, the last pallet that `enter` set up.
    expect(pallet).toBe(457)
    const created = store.pallets.at(-1)!
    expect(held(created)).toEqual([
      [OATS, 3],
      [MILK, 1],
    ])

    const { sgln: locationId } = store.sections[0]!
    await ALValidPalToBeAudited({ user, palletId: pallet, locationId, deptNbrs: [9, 13] })
    // Without departments the field is still sent to the store's XML service, but empty, while
    // JSON leaves it out.
    await ALValidPalToBeAudited({ user, palletId: pallet })
    expect(last('deptNbr')).toBe(device === 'store' ? '' : undefined)
    await expect(ALValidPalToBeAudited({ user, palletId: 9 })).rejects.toMatchObject({ errorCode: '404' })

    const { auditStartTime } = await audit.beginPalletAudit({ user, palletID: pallet })
    const other = { ...user, userid: 'tnguyen' }
    // While one user's audit is open, a second user can't begin one for the same pallet.
    await expect(audit.beginPalletAudit({ user: other, palletID: pallet })).rejects.toMatchObject({
      errorCode: '402',
    })
    // The audited items replace the content instead of adding to it: the oats are not listed and
    // disappear, and the milk goes from 1 to 4. The audit is then no longer open.
    await audit.finalizePalletAudit({
      user,
      pallet,
      auditStartTime,
      palletExpDate: new Date(0),
      items: [{ itemNbr: '7', upc: MILK, displayQuantity: 4 }],
    })
    // The expected date is six hours before the epoch that was passed, whereas the first test gets
    // its date back unchanged.
    expect([held(created), created.expirationDate, store.palletAudits]).toEqual([
      [[MILK, 4]],
      '1969-12-31T18:00:00.000Z',
      [],
    ])
    expect([last('primeItemNbr'), last('primeUpc')]).toEqual(['7', String(MILK)])

    const begun = await audit.beginPalletAudit({ user, palletID: pallet })
    await audit.cancelPalletAudit({ user, pallet, ...begun })
    // Cancelling ends the audit, so its start time can no longer be used to finalize it.
    await expect(audit.finalizePalletAudit({ user, pallet, ...begun, items: [] })).rejects.toMatchObject({
      errorCode: '404',
    })
  })
})
