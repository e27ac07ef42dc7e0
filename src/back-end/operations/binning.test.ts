/*
 * Checks the searches for bins and the removal of an item against a simulated store, as a store
 * device and as a personal one. Expected values are taken from the simulated store itself, and a
 * removal is checked by looking at the bin's own `items` afterwards.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { appScope } from '@/core/app-scope'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { AuditServicePublic } from './audit'
import { BinningServicesPublic } from './binning'

const { GetBinList, GetBinListTallis, RemoveItemFromBin } = BinningServicesPublic

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('bins are found by their label and by their place', async () => {
    const { user, store, requests } = simulatedBackEnd({ device, language: '102' })
    const { barcode, sgln } = store.bins[1]!
    expect(await GetBinList({ user, binBarcode: barcode })).toMatchObject([{ SGLN: sgln, slot: '2' }])
    expect(requests.at(-1)!.body).toMatch(device === 'store' ? /languageCode>101</ : /"languageCode":"102"/)
    // Empty strings for rack and slot don't narrow the search, so the whole aisle with its 8 bins
    // is returned.
    expect(await GetBinList({ user, aisle: '1', rack: '', slot: '' })).toHaveLength(8)
    // Unlike the audit lists, a search without a match resolves to an empty array.
    expect(await GetBinList({ user, aisle: '99' })).toEqual([])
  })

  test('a club’s bins are sections, and their labels are found with or without leading zeros', async () => {
    const { user, store } = simulatedBackEnd({ device, division: '18' })
    const { id, sgln, zone, aisle } = store.sections[0]!
    // With three zeros put before the id, the section is still found, because the operation strips
    // them.
    expect(await GetBinListTallis({ user, alBarCode: `000${id}` })).toMatchObject([{ sgln }])
    expect((await GetBinListTallis({ user, zone, aisle })).length).toBeGreaterThan(1)
  })

  test('an item is taken out of a bin, and the bin’s precount is deleted', async () => {
    const { user, store } = simulatedBackEnd({ device })
    const { sgln, items } = store.bins[0]!
    const item = store.items.find(({ upc }) => upc === items[0]!.upc)!
    await RemoveItemFromBin({ user, sgln, item })
    expect(items).toHaveLength(2)
    // The item is already gone, so a second removal fails with 404 instead of passing silently.
    await expect(RemoveItemFromBin({ user, sgln, item })).rejects.toMatchObject({ errorCode: '404' })
    const { error } = await AuditServicePublic.DeleteCompletedPreCountAudit({ user, sgln })
    expect(error).toMatchObject({ code: '200' })
  })
})
