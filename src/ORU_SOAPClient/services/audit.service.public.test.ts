/*
 * Plays whole bin counts against the simulated back end, once as a store device and once as a
 * personal one. A count runs from BeginAudit to either RecordAudit or CancelAudit, and the start
 * time returned by the first must be passed to the one that ends it. The tests check both what was
 * sent and what the simulated store holds afterwards.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { BackroomToolServices } from '@/ORU_Backroom_Tool/services/backroomTool.service'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { AuditServicePublic } from './audit.service.public'

const { BeginAudit, CancelAudit, RecordAudit } = AuditServicePublic

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  // Each test enters a fresh store. The helper last reads one value from the latest request, in
  // XML or JSON: both <ns:mode>NORMAL< and "mode":"NORMAL" give NORMAL, and a field that was not
  // sent gives undefined.
  const enter = (changes = {}) => {
    const backEnd = simulatedBackEnd({ device, language: '102', ...changes })
    const [bin] = backEnd.store.bins
    const last = (name: string) => {
      const { body } = backEnd.requests.at(-1)!
      return new RegExp(device === 'store' ? `[<:]${name}>([^<]*)<` : `"${name}":"?([^",}]*)`).exec(body)?.[1]
    }
    return { ...backEnd, bin: bin!, sgln: bin!.sgln, last }
  }

  test('what was counted is what the bin holds, and nobody else can count meanwhile', async () => {
    const { user, store, bin, sgln, last } = enter()
    const { auditStartTime } = await BeginAudit({ user, sgln, isStoreInAnnualInventory: false })
    // The user's language is 102, yet the store's server is sent 101; only the gateway gets the
    // user's own. Outside the annual inventory, the mode and the flag are left out altogether.
    expect([last('languageCode'), last('mode'), last('isStoreInAnnualInv')]).toEqual([
      device === 'store' ? '101' : '102',
      undefined,
      undefined,
    ])
    // The refusal ends with the id of the associate who is already counting.
    await expect(BeginAudit({ user: { ...user, userid: 'tnguyen' }, sgln })).rejects.toMatchObject({
      errorCode: '402',
      errorDesc: expect.stringMatching(` ${user.userid}$`),
    })

    // The item comes from the second bin, so for the bin being counted it is in another bin and
    // has a current quantity of 0.
    const ask = { user, sgln, upc: store.bins[1]!.items[0]!.upc, sensitivityLevel: 3, scannedInd: true }
    const found = await BackroomToolServices.GetOruItemInfoCheckBinPick({ ...ask, currentQty: 7 })
    expect(found).toMatchObject({
      item: { displayQuantity: 7, inAnotherBinInd: true, numAndDesc: expect.stringMatching(/^\d+ \w/) },
      currentBinQty: '0',
    })
    await expect(
      BackroomToolServices.GetOruItemInfoCheckBinPick({ ...ask, upc: '9', currentQty: 0 }),
    ).rejects.toMatchObject({ errorCode: '400' })

    // Recording replaces the contents: the bin's former items are gone and only the counted one is
    // left, with 7. It also ends the count, so cancelling afterwards finds none and fails with
    // 404.
    await RecordAudit({ user, sgln, auditStartTime, itemList: [found], isDeleteCompletedPreCount: false })
    expect([last('upc'), last('deleteCompletedPreCount')]).toEqual([String(found.item.upc), 'false'])
    expect(bin.items).toMatchObject([{ upc: ask.upc, quantity: 7 }])
    await expect(CancelAudit({ user, sgln, auditStartTime })).rejects.toMatchObject({ errorCode: '404' })
  })

  test('an emptied bin holds nothing; a count that was given up changes nothing', async () => {
    const { user, store, bin, sgln } = enter()
    const given = await BeginAudit({ user, sgln })
    await CancelAudit({ user, sgln, ...given })
    expect([bin.items.length, store.binAudits]).toEqual([3, []])
    // The cancelled count cannot be recorded, so a new one is begun. An empty list is a valid
    // result and clears the three items.
    await RecordAudit({ user, sgln, ...(await BeginAudit({ user, sgln })), itemList: [] })
    expect(bin.items).toEqual([])
  })

  test('ahead of the annual inventory, the store hears what kind of count it is', async () => {
    const { user, sgln, last } = enter({ precounts: ['0614141000012.1000'] })
    const inventory = { isStoreInAnnualInventory: true, locationId: 'L1', eventId: 'E1' }
    // INVAUDITCAP goes out as NORMAL and without the location. The 401 comes in the resolved
    // answer, not as a rejection, so a caller has to look at error.
    const begun = await BeginAudit({ user, sgln, mode: 'INVAUDITCAP', ...inventory })
    expect(begun.error?.code).toBe('401')
    expect([last('mode'), last('isStoreInAnnualInv'), last('locationID')]).toEqual([
      'NORMAL',
      'true',
      undefined,
    ])
    // A PRECOUNT keeps its mode and sends location and event. The event's field is spelled
    // differently on the two transports.
    await BeginAudit({ user, sgln, mode: 'PRECOUNT', ...inventory })
    expect([last('mode'), last('locationID'), last(device === 'store' ? 'eventID' : 'eventId')]).toEqual([
      'PRECOUNT',
      'L1',
      'E1',
    ])
  })
})
