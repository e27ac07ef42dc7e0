/*
 * Checks that the reading operations of the service give the same empty result for each form of an
 * empty reply. Every row names an operation, the reply field it reads and, unless that is an empty
 * list, the result expected.
 */
import { expect, test } from 'vitest'
import { simulatedBackEnd } from '../../../../simulator/in-process'
import { AnnualAuditServices } from './annualAudit.service'

/**
 * One set of options serves all rows; each operation picks what it needs.
 */
const options = { deptNbr: 92, location: '7', fixtureType: 'ENDCAP', taskType: 'RECOUNT', list: [17] }
const error = { code: '100', description: 'Completed' }
const none: unknown[] = []
const noTasks = { totalCount: 0, counts: none }

test.each<[name: keyof typeof AnnualAuditServices, element: string, nothing?: object]>([
  ['GetAuditId', 'audit'],
  ['GetZones', 'tagzones'],
  ['GetPreCountSummary', 'precountDetails', { COUNT: noTasks, AUDIT: noTasks }],
  ['GetPreCountLocations', 'task'],
  ['GetPreCountItems', 'quantities'],
  ['GetInventoryPrep', 'quantities'],
  ['GetPrepInfo', 'inventoryPrepStatusDetail'],
  ['GetReprints', 'reprintList'],
  ['GetLocationRecount', 'task'],
  ['GetLocationItemsMissed', 'itemTask'],
  ['GetCountMismatch', 'itemMismatchDetails', { items: none }],
  ['GetRecountMismatch', 'recountMismatchDetails'],
  ['GetItemsInventoryStatus', 'recountMismatchDetails'],
  ['GetZoneSummary', 'zoneInventoryStatus'],
  ['GetCounterDetail', 'CounterSummary'],
  ['GetQuarnBasicInfo', 'basicInfoDetails'],
])('%s finds nothing in an empty reply, in whatever form it comes', async (name, element, nothing = none) => {
  const { user, spoilNext } = simulatedBackEnd()
  const ask = AnnualAuditServices[name] as (asked: object) => Promise<unknown>
  // Six replies: no body at all, an empty object, and the named field as null, empty text, empty
  // list and empty object.
  for (const reply of [undefined, {}, ...[null, '', [], {}].map((empty) => ({ error, [element]: empty }))]) {
    spoilNext({ body: JSON.stringify(reply) })
    // The reply stands on both sides, so that a failing comparison shows which form caused it.
    expect([reply, await ask({ user, ...options })]).toEqual([reply, nothing])
  }
})
