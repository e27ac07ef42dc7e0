/*
 * Runs the audit operations against a simulated back end, once as a store device and once as a
 * personal one. The tests get a fresh store from `enter`, call the operations in the order a count
 * needs (begin, then record or cancel), and check both the simulated store and the request that
 * was sent. The start time from `BeginAudit` has to be handed on, because it identifies the open
 * audit.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { BackroomToolServices } from '@/features/ORU_Backroom_Tool/services/backroomTool.service'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { AuditServicePublic } from './audit'

const { BeginAudit, CancelAudit, GetALBinAuditListForSectionWork, GetDeptBinAuditSummary, RecordAudit } =
  AuditServicePublic

/**
 * An empty list arrives as a failure with code 200, so these calls reject instead of resolving to
 * an empty array.
 */
const none = { errorCode: '200' }

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    // The flag is shared by the whole module, so it is set before each test. Otherwise a run could
    // keep the value of the other device and send the wrong kind of request.
    appScope.isBYOD = device === 'personal'
  })

  const enter = (changes = {}) => {
    const backEnd = simulatedBackEnd({ device, language: '102', ...changes })
    const [bin] = backEnd.store.bins
    // Reads a field from the body of the latest request, as text. Store devices send XML and
    // personal ones JSON, so each needs its own pattern. A field that wasn't sent gives
    // `undefined`, which the tests use to prove that it was left out.
    const last = (name: string) => {
      const { body } = backEnd.requests.at(-1)!
      return new RegExp(device === 'store' ? `[<:]${name}>([^<]*)<` : `"${name}":"?([^",}]*)`).exec(body)?.[1]
    }
    return { ...backEnd, bin: bin!, sgln: bin!.sgln, last }
  }

  test('the bin gets the counted items, and no colleague can count it meanwhile', async () => {
    const { user, store, bin, sgln, last } = enter()
    const { auditStartTime } = await BeginAudit({ user, sgln, isStoreInAnnualInventory: false })
    // The user's language is 102, but the store's server is sent 101. No `mode` was given, so
    // `isStoreInAnnualInv` is left out as well, although the caller passed false.
    expect([last('languageCode'), last('mode'), last('isStoreInAnnualInv')]).toEqual([
      device === 'store' ? '101' : '102',
      undefined,
      undefined,
    ])
    // The first audit is still open, so another user id is refused, and the description ends with
    // the id of the user who is counting.
    await expect(BeginAudit({ user: { ...user, userid: 'tnguyen' }, sgln })).rejects.toMatchObject({
      errorCode: '402',
      errorDesc: expect.stringMatching(` ${user.userid}$`),
    })

    // The UPC comes from the second bin. That is why the lookup reports the item in another bin
    // and a quantity of 0 in this one.
    const ask = { user, sgln, upc: store.bins[1]!.items[0]!.upc, sensitivityLevel: 3, scannedInd: true }
    const found = await BackroomToolServices.GetOruItemInfoCheckBinPick({ ...ask, currentQty: 7 })
    expect(found).toMatchObject({
      item: { displayQuantity: 7, inAnotherBinInd: true, numAndDesc: expect.stringMatching(/^\d+ \w/) },
      currentBinQty: '0',
    })
    await expect(
      BackroomToolServices.GetOruItemInfoCheckBinPick({ ...ask, upc: '9', currentQty: 0 }),
    ).rejects.toMatchObject({ errorCode: '400' })

    // The result of the lookup can go into the list as it is, since `RecordAudit` reads only
    // `item` from each entry. Its `displayQuantity` of 7 becomes the quantity in the bin.
    await RecordAudit({ user, sgln, auditStartTime, itemList: [found], isDeleteCompletedPreCount: false })
    expect([last('upc'), last('deleteCompletedPreCount')]).toEqual([String(found.item.upc), 'false'])
    expect(bin.items).toMatchObject([{ upc: ask.upc, quantity: 7 }])
    // Recording closes the audit, so there is nothing left to cancel under this start time.
    await expect(CancelAudit({ user, sgln, auditStartTime })).rejects.toMatchObject({ errorCode: '404' })
  })

  test('a count without items empties the bin, and a cancelled count changes nothing', async () => {
    const { user, store, bin, sgln } = enter()
    const given = await BeginAudit({ user, sgln })
    await CancelAudit({ user, sgln, ...given })
    expect([bin.items.length, store.binAudits]).toEqual([3, []])
    // For an empty list, `RecordAudit` leaves out `itemsInBin`, and the three items disappear
    // because a record replaces the content.
    await RecordAudit({ user, sgln, ...(await BeginAudit({ user, sgln })), itemList: [] })
    expect(bin.items).toEqual([])
  })

  test('bins that wait for a count are listed by department, section and reason until they are counted', async () => {
    const { user, store } = enter()
    const [first, second] = store.bins
    // Clears the reasons of all bins first, so that only the two set below wait for a count.
    for (const bin of store.bins) bin.capReasons = []
    Object.assign(first!, { capReasons: [7] })
    Object.assign(second!, { capReasons: [9] })
    const ask = { user, allDepts: false, deptNbrs: ['1', '92'] }
    const found = (bins: { SGLN: string }[]) => bins.map(({ SGLN }) => SGLN)
    expect(found(await GetDeptBinAuditSummary(ask))).toEqual([first!.sgln, second!.sgln])
    // Reason 7 of the first bin is in the list and reason 9 of the second isn't, so one bin
    // remains.
    expect(found(await GetDeptBinAuditSummary({ ...ask, auditTypeList: [4, 7] }))).toEqual([first!.sgln])
    await expect(GetDeptBinAuditSummary({ ...ask, deptNbrs: ['1'] })).rejects.toMatchObject(none)

    const section = { user, zoneName: 'A', aisleName: '92', sectionName: '1' }
    expect(found(await GetALBinAuditListForSectionWork(section))).toEqual([first!.sgln])
    // Recording a count, even an empty one, takes the bin off the list, which then fails as empty.
    const { auditStartTime } = await BeginAudit({ user, sgln: first!.sgln })
    await RecordAudit({ user, sgln: first!.sgln, auditStartTime, itemList: [] })
    await expect(GetALBinAuditListForSectionWork(section)).rejects.toMatchObject(none)
  })

  test('ahead of the annual inventory, the request names the kind of count', async () => {
    const { user, sgln, last } = enter({ precounts: ['0614141000012.1000'] })
    const inventory = { isStoreInAnnualInventory: true, locationId: 'L1', eventId: 'E1' }
    const begun = await BeginAudit({ user, sgln, mode: 'INVAUDITCAP', ...inventory })
    // A bin with a precount doesn't make the call reject: the 401 is in the `error` of a normal
    // reply.
    expect(begun.error?.code).toBe('401')
    // "INVAUDITCAP" goes out as "NORMAL" and without the inventory's ids, because such a count
    // isn't part of the inventory.
    expect([last('mode'), last('isStoreInAnnualInv'), last('locationID')]).toEqual([
      'NORMAL',
      'true',
      undefined,
    ])
    await BeginAudit({ user, sgln, mode: 'PRECOUNT', ...inventory })
    // The event id is spelled `eventID` in XML and `eventId` in JSON, so the name to look for
    // depends on the device.
    expect([last('mode'), last('locationID'), last(device === 'store' ? 'eventID' : 'eventId')]).toEqual([
      'PRECOUNT',
      'L1',
      'E1',
    ])
  })
})
