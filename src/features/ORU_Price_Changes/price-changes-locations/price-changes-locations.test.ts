/*
 * Walks through the department and aisle screens against a simulated back end. The tests cover the
 * permission check before loading, scanned aisle labels, the order of aisles and the closing of a
 * finished screen. Pending work is put into the simulated store, and the requests are read back to
 * see which filters were sent.
 */
import { expect, test } from 'vitest'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { backEnd, enterStore, open, opened, reads, tap, told } from '@/tests/test-kit'
import { soapReply } from '../../../../simulator/back-end/soap'
import type { PriceChangesAislesController } from './price-changes-aisles.controller'

/**
 * Builds pending work with the code PRT, so the items are ready for a label without a count.
 */
const priceChange = (upc: string, id: string) => ({
  id,
  upc,
  exception: 'PRICE_CHANGE',
  workType: 'PC',
  screenActionCode: 'PRT',
  retailGroup: '1',
  newRetail: 2,
})

/**
 * Keeps the last part of each request path, which names the operation, in the order of sending.
 */
const asked = () => backEnd.requests.map(({ url }) => url.split('/').pop())

test('departments are requested only if price changes are permitted, always from the store’s server', async () => {
  await enterStore({ device: 'personal', features: ['@UA-BYOD-PRICE-CHG'] })
  const department = (deptNbr: string, pendingExceptionCount: number) => ({
    deptNbr,
    deptName: `dept ${deptNbr}`,
    pendingExceptionCount,
  })
  // The two counts lie on either side of the limit: 999 is shown as it is, while 1000 becomes
  // "Greater Than 1000".
  const deptExceptionSummary = [department('5', 999), department('7', 1000)]
  backEnd.spoilNext(
    soapReply({
      getDeptExceptionSummaryResponse: {
        totalDeptPendingExceptions: 1999,
        deptExceptionSummaryList: { deptExceptionSummary },
      },
    }),
    'getDeptExceptionSummary',
  )
  await open('price-changes-departments')
  await reads(/5 Dept 5 ?999.*7 Dept 7 ?Greater Than 1000/)
  // The summary is expected twice because departments and clearances are loaded by separate calls
  // to the same operation. The permission check has to come before both.
  expect(asked()).toEqual([
    'checkPriceChangesPermitted',
    'getDeptExceptionSummary',
    'getDeptExceptionSummary',
  ])

  // An audit in progress stands for the annual inventory. The permission check must then be the
  // sole request, with no summary after it.
  await enterStore({ audits: [{ id: '1', status: 'INPROGRESS' }] })
  await open('price-changes-departments')
  await opened('landingPage')
  expect(told()).toBe('Price Changes cannot be worked during annual inventory.')
  expect(asked()).toEqual(['checkPriceChangesPermitted'])
})

test('scanning the label of an aisle opens its work, other labels are refused', async () => {
  await enterStore()
  await open('price-changes-departments')
  await reads('92 Dry Goods')
  broadcast('scanned', '07092010515')
  await expect.poll(told).toBe('Invalid value scanned. Please scan valid aisle location.')

  // The ID is taken from the simulated store, so the label is sure to belong to aisle 92.
  broadcast('scanned', backEnd.store.aisles.find(({ aisle }) => aisle === '92')!.id)
  await opened('price-changes-pre-work-tab', { aisle: '92', aisleZone: 'A' })
  await reads('Rolled Oats')
  const { body } = backEnd.sent('getPendingPriceChangeDetails')[0]!
  expect(body).toContain('<ns:aisleLocation><zone>A</zone><aisle>92</aisle></ns:aisleLocation>')
  // A scanned aisle is worked for all departments, so no department may narrow the request.
  expect(body).not.toContain('deptNbr')
})

test('the aisles of a department are sorted, and the screen closes when all is done', async () => {
  // Aisle 9 must come before aisle 10, which a plain comparison of text would reverse. The empty
  // place yields an item without a sales floor, and this one is expected last under "No Location".
  const items = ['B 10', 'B 9', 'A 3', ''].map((place, number) => {
    const [zone, aisle] = place.split(' ')
    return {
      upc: `0700000000${number}`,
      acctDeptNbr: '5',
      salesFloor: place ? [{ zone, aisle, section: '1' }] : [],
    }
  })
  const pendingPriceChanges = items.map(({ upc }, number) => priceChange(upc, String(number)))
  await enterStore({ items, pendingPriceChanges })
  await open('price-changes-departments')
  await reads('5 Frozen')
  const aisles = await open<typeof PriceChangesAislesController>('price-changes-aisles', {
    deptNum: '5',
    deptName: 'FROZEN',
  })
  await reads(/A-3.*B-9.*B-10.*No Location/)
  aisles.openUnlocated()
  // The controller goes to the pre-work tab, but the items here are all ready to print, and the
  // print tab is what opens.
  await opened('price-changes-print-tab', { deptNum: '5' })
  expect(backEnd.sent('getPendingPriceChangeDetails')[0]!.body).toContain('<ns:noLocation>true')

  // Emptied before going back, so that the aisles screen finds nothing on its reload, reports the
  // department as completed and closes in turn.
  backEnd.store.pendingPriceChanges = []
  await tap('Back')
  await opened('price-changes-departments')
  expect(told()).toBe('5 FROZEN Completed')
  await reads('No Departments To Work')

  // A failed load is not the same as an empty list. The screen must stay in front and offer
  // another try, with the failure shown in the list and not as a toast.
  backEnd.spoilNext({ status: 500 }, 'getDeptExceptionSummaryByLocation')
  await open('price-changes-aisles', { deptNum: '5' })
  await reads(/Failed to load aisles to work.*Try Again/)
  expect(told() ?? '').not.toContain('Failed')
  expect(screens.front?.state).toBe('price-changes-aisles')
})
