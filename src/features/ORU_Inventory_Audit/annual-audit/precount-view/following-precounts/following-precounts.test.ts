/*
 * Drives the precount screens through a simulated store and back end, and checks both what the
 * screen shows and what was requested. The setup before each test enters a store with audit A2 and
 * a head-office user; a test then changes `backEnd.store`, or uses `spoilNext` to replace a coming
 * reply, before the step that makes the request. Taps, scans and typed counts follow, and `reads`,
 * `opened` or `told` wait for or check the outcome. Faults are queued only after the screen has
 * settled wherever its own loading could use them up.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import { LoggingServices } from '@/back-end/operations/logging'
import { waits } from '@/core/overlays/layers'
import { screens } from '@/core/screens/screens'
import {
  answer,
  backEnd,
  enterStore,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
  type,
} from '@/tests/test-kit'

/**
 * `vi.waitFor` repeats the assertion until it holds and rejects at its timeout, so a wait that
 * never ends fails here and not at some later tap.
 */
const settled = () => vi.waitFor(() => expect(waits).toHaveLength(0))

/**
 * Returns as soon as the scan is handed over, not when its effects are visible. Callers therefore
 * go on with `reads` or `opened` unless the effect is immediate, such as the message for an
 * invalid place.
 */
async function scan(value: string) {
  await settled()
  scanner.scanReceived(value, '')
}

/**
 * The code sits in `error.code` of the body, where a 412 carries its reason. Without a code the
 * reason is an empty string, which has no entry among the known refusals, so the general message
 * appears.
 */
const refused = (status: number, code = '') => ({ status, body: JSON.stringify({ error: { code } }) })

// `invAuditId` must name the audit that the store was entered with. The status INITIAL and the
// domain HO are what the tests of the inventory day release start from.
beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }], user: { domain: 'HO' } })
  appCache().add('invAuditId', 'A2')
})

/** Types the count of an item. The first item has the index 0. */
async function enter(place: number, count: string) {
  // The index counts the inputs of all elements with the class `screen` in document order. The
  // field is returned so that a test can blur it or read its value later.
  const field = document.querySelectorAll<HTMLInputElement>('.screen input')[place]!
  await type(field, count)
  return field
}

/** Gives a precount an audit that agrees with it. Only then can it be corrected. */
function audited(place: number) {
  // Changes the store's own object, so it has to run before the screen loads the precounts. The
  // caller gets that same object.
  const precount = backEnd.store.inventory.precounts[place]!
  for (const item of precount.items) item.audited = item.quantity
  return precount
}

// The reply lists OTHER first and BIN last, so the expected order on the screen can only come from
// sorting.
test('the progress of all precounts and of each fixture type, with other fixtures last', async () => {
  const counts = { precountTotal: 20, precountCompleted: 12, auditTotal: 20, auditCompleted: 3 }
  // Zero of zero precounts reads "Not Started" although both numbers are equal, because zero is
  // tested before the comparison. Two of two audits reads "Complete".
  const none = { precountTotal: 0, precountCompleted: 0, auditTotal: 2, auditCompleted: 2 }
  const fixtureTypeList = [
    { fixtureType: 'OTHER', ...counts },
    { fixtureType: 'TOPSTOCK', ...none },
    { fixtureType: 'BIN', ...counts },
  ]
  const inventoryPrepStatusSummary = { ...counts, fixtureTypeList }
  backEnd.spoilNext({ body: JSON.stringify({ inventoryPrepStatusSummary }) })
  await open('annualAuditInventoryPrep')
  await reads(
    /12\/20.*3\/20.*Backroom Bins.*12 of 20.*In Progress.*Topstock.*Not Started.*2 of 2.*Complete.*Other/,
  )
})

test('numbers may arrive as strings, or be missing', async () => {
  // The string '0' is truthy in JavaScript. Unless it is turned into a number, a test for zero
  // would miss it and 0 of 5 would read "In Progress" instead of "Not Started".
  const counts = { precountTotal: '5', precountCompleted: '0', auditTotal: '0', auditCompleted: '0' }
  // The first case also has a single object where a list of fixture types is expected. The second
  // has no numbers at all and must show zeros.
  for (const [inventoryPrepStatusSummary, shown] of [
    [{ ...counts, fixtureTypeList: { fixtureType: 'BIN', ...counts } }, /0\/5.*0\/0.*0 of 5 ?Not Started/],
    [{}, /0\/0.*0\/0/],
  ] as const) {
    backEnd.spoilNext({ body: JSON.stringify({ inventoryPrepStatusSummary }) })
    await open('annualAuditInventoryPrep')
    await reads(shown)
    await screens.back()
  }
})

// A2-5 has to come before A10-2, so the numbers within a place are compared as numbers; plain text
// order would put A10-2 first.
test('the precounts of a fixture type are sorted by place; a precount that has not begun can’t be corrected', async () => {
  const { barcodeId } = audited(1)
  await open('annualAuditInventoryPrep')
  await tap('VIEW Endcap')
  await reads(/Precount Completion for ENDCAP.*A2-5.*Not Started.*A10-2.*EDIT DETAIL.*Completed.*Completed/)
  // The text pattern above would also match if both rows had the button, so the matches are
  // counted.
  expect(textInSight().match(/EDIT DETAIL/g)).toHaveLength(1)
  await tap('EDIT DETAIL')
  await opened('annualAuditPrepStatus', { label: expect.objectContaining({ barcode: barcodeId }) })
})

test.each([
  [refused(412, '001'), 'Audit Needed', 'An audit must be completed before viewing this Precount Detail.'],
  [refused(412, '002'), 'Precount Task Deleted', 'Remove all Precount labels in this section'],
  [refused(412), 'Error', 'Unable to get precount data for this DNI label'],
  [refused(400), 'No Data Available', 'Unable to find data for scanned barcode'],
  [{ body: '{"quantities": []}' }, 'No Data Available', 'Unable to find data for scanned barcode'],
  [refused(500), 'Error', 'Unable to get precount data for this DNI label'],
])('a label whose request returns %j', async (reply, title, said) => {
  // The faulty reply is queued after the screen has settled, so that it meets the request for the
  // label and not one made while the screen opens. An empty list of quantities must look just like
  // error 400.
  await open('annualAuditInventoryPrep')
  await settled()
  backEnd.spoilNext(reply)
  await scan('IAF0001')
  await reads(said)
  expect(await answer('OK')).toBe(title)
  expect(screens.front?.state).toBe('annualAuditInventoryPrep')
})

test('only corrected counts are saved, and only if all counts are valid', async () => {
  const { items, location } = backEnd.store.inventory.precounts[0]!
  // The label has another UPC than the one under which the chain is counted.
  const other = backEnd.store.items.find(({ upc, primeUpcNbr }) => upc !== primeUpcNbr)!
  // Replaces an item in the store with one whose two UPCs differ. Scanning `primeUpcNbr` must
  // still find its row, while the saved entry must carry the item's own `upc`.
  items[0] = { upc: other.upc, quantity: 5 }
  await open('annualAuditInventoryPrep')
  await scan('IAF0001')
  await reads(/92 Dry Goods.*Sales Floor.*DNI ID: ...0001.*SKUs 3/)
  // Looks the button up anew at each call, so the check still holds if the screen has drawn
  // another button in the meantime.
  const save = () => [...document.querySelectorAll('button')].find((one) => one.textContent === 'SAVE EDITS')!
  expect(save().disabled).toBe(true)
  await scan(other.primeUpcNbr)
  await reads(/Store Count5/)
  await answer('Locate In List')
  const first = await enter(0, '7')
  expect(save().disabled).toBe(false)
  // One count above 9999 blocks saving even though the first correction is valid. The message
  // comes only when the field loses focus.
  const second = await enter(1, '10000')
  expect(save().disabled).toBe(true)
  second.dispatchEvent(new Event('blur'))
  expect(told()).toBe('Invalid Quantity\nMaximum: 9999')
  // Typing the original quantity again makes the row valid and no longer corrected. That is why
  // only the first item is among the saved entries.
  await enter(1, String(items[1]!.quantity))

  // The cross-references open on top of the precount. Coming back must keep the 7 that was typed
  // but not yet saved.
  await tap(/^UPC/)
  await opened('items-in-xref')
  void screens.back()
  await opened('annualAuditPrepStatus')
  expect(first.value).toBe('7')

  void screens.back()
  expect(await answer('CANCEL')).toBe('Exit?')
  expect(screens.front?.state).toBe('annualAuditPrepStatus')

  const log = vi.spyOn(LoggingServices, 'LogEvent')
  // Only the first save fails. The second one succeeds without any typing in between, which shows
  // that the entries outlive a failed request.
  backEnd.spoilNext({ status: 500 }, 'quantity')
  await tap('SAVE EDITS')
  await reads('An error occurred while trying to complete task')
  await answer('OK')
  await tap('SAVE EDITS')
  await opened('annualAuditInventoryPrep')
  expect(told()).toBe('Precount Saved')
  const record = log.mock.calls.map(([told]) => told).find(({ itemData }) => itemData)
  // The log record has an entry for each item of the label, whereas the request to the back end
  // has only the corrected one.
  expect(record).toMatchObject({ eventType: 'ANNUAL', itemData: items.map(() => expect.anything()) })
  // Takes the last request for quantities, because the failed attempt was made to the same
  // operation.
  const { url, body } = backEnd.sent('quantity').at(-1)!
  expect(url).toContain('/tasks/completed/task/COUNT/ENDCAP/quantity')
  const { task, entries } = JSON.parse(body).quantitysubmition
  expect(task).toEqual({ seqNbr: 1, departmentId: 92, location })
  expect(entries).toEqual([
    expect.objectContaining({ gtin: Number(other.upc), inventoryCount: '7.00', financialCount: '7.00' }),
  ])
})

test.each([
  [412, 'Failed to delete precount at this time'],
  [400, 'Please verify if precount has already been deleted'],
  [500, /Unable to delete precount ?OK/],
])('a precount is deleted after a confirmation; refused with %i, it stays', async (status, said) => {
  const precount = backEnd.store.inventory.precounts[0]!
  await open('annualAuditInventoryPrep')
  await scan('IAF0001')
  await opened('annualAuditPrepStatus')
  await settled()
  // Used twice in each case: first against the refusal, then against a back end that accepts. The
  // second call works only if the precount is still on the screen.
  const remove = async () => {
    await tap('DELETE PRECOUNT')
    expect(await answer('DELETE')).toBe('Delete Precount?')
  }
  // The fault is tied to `dept=92`, with which the address of the deletion ends, so other requests
  // don't use it up.
  backEnd.spoilNext({ status }, 'dept=92')
  await remove()
  await reads(said)
  expect(await answer('OK')).toBe('Could Not Delete Precount')
  await remove()
  await opened('annualAuditInventoryPrep')
  expect(told()).toBe('Precount Deleted')
  expect(precount.status).toBe('DELETED')
  const { url } = backEnd.requests.filter(({ url }) => url.includes('taskdelete')).pop()!
  expect(url).toMatch(/taskdelete\/ENDCAP\?location=[\d.]+&seqNbr=1&dept=92$/)
})

// A label with the department number 0 is shown under the backroom instead of a department name,
// and it must still be possible to delete its precount.
test('a bin’s precount belongs to the backroom, not to a department', async () => {
  const precount = backEnd.store.inventory.precounts.find(({ fixtureType }) => fixtureType === 'BIN')!
  await open('annualAuditInventoryPrep')
  await scan(precount.barcodeId)
  await reads(/Backroom ?DNI ID: ...\d+ ?SKUs/)
  await settled()
  await tap('DELETE PRECOUNT')
  await answer('DELETE')
  await opened('annualAuditInventoryPrep')
  expect(precount.status).toBe('DELETED')
})

/** Prints the label on the screen again. */
async function reprint() {
  // With a printer already linked in the cache, printing starts without asking for one. The
  // label's screen must be open before this is called.
  appCache().add('printer', 'AABBCC112233')
  appCache().add('invAuditPrinterLinked', true)
  await settled()
  await tap('More')
  await tap('Reprint This')
}

test('a label from the list is printed again with the items that were assigned to its precount', async () => {
  // The indicator Y becomes `itemPrcntdFlag: true` in the print request. The list also supplies
  // the name of the place, so it needs no lookup.
  const precount = Object.assign(audited(1), { itemIndicator: 'Y' })
  await open('annualAuditInventoryPrepDetail', { view: 'prep', fixtureType: 'ENDCAP' })
  await tap('EDIT DETAIL')
  await reads(/DNI ID/)
  await reprint()
  await vi.waitFor(() => expect(told()).toBe('Reprint Sent'))
  const { printRequest } = JSON.parse(backEnd.sent('printrequests')[0]!.body)
  expect(printRequest).toMatchObject({
    location: precount.locationName,
    itemPrcntdFlag: true,
    upcList: precount.items.map(({ upc }) => Number(upc)),
    printDNILabelCount: precount.items.length,
  })
})

test('a label is printed again with the name of its place, which is looked up if it is missing', async () => {
  const [section] = backEnd.store.sections
  // The precount gets the `sgln` of a real section, so that the lookup by location can find a name
  // for it.
  Object.assign(backEnd.store.inventory.precounts[0]!, { location: section!.sgln })
  await open('annualAuditInventoryPrep')
  await scan('IAF0001')
  await opened('annualAuditPrepStatus')
  await settled()
  // A scanned label brings no task from a list, so its place has to be looked up first. This fault
  // meets that lookup, and nothing is printed until the second try.
  backEnd.spoilNext({ status: 500 })
  await reprint()
  await reads('An error occurred while getting location details')
  await answer('OK')
  await reprint()
  await vi.waitFor(() => expect(told()).toBe('Reprint Sent'))
  const { body } = backEnd.sent('printrequests')[0]!
  const place = `${section!.zone}${section!.aisle}-${section!.section}`
  const label = { location: place, barcode: 'IAF0001', fixtureType: 'ENDCAP', printLabelType: 'COUNT' }
  expect(JSON.parse(body).printRequest).toMatchObject({ ...label, itemPrcntdFlag: false })
})

test('when the labels of another place are loaded, its name and its list change together', async () => {
  const [one, other] = backEnd.store.sections
  const precount = backEnd.store.inventory.precounts[0]!
  const at = { location: one!.sgln, barcodeId: 'IAF0077', itemIndicator: 'Y' as const }
  // The precount with sequence 2 is added before the one with sequence 1, and the list must still
  // show 1 first. Both belong to the same department, so the sequence number decides.
  backEnd.store.inventory.precounts.push({ ...precount, ...at, seqNbr: 2 }, { ...precount, ...at })
  await open('annualAuditReprintScan', { view: 'inventoryStatus' })
  for (const wrong of ['SHELF', '-5']) {
    await scan(wrong)
    expect(told()).toBe('Invalid Location Scanned')
  }
  expect(backEnd.requests.filter(({ url }) => url.includes('/nodes/'))).toEqual([])
  await scan('0245261231000123456')
  await reads('Invalid Aisle Location')
  await answer('OK')
  // The leading zero is dropped, and the remaining 18 digits exceed what a JavaScript number holds
  // exactly. The quotation marks show that they are sent as a string.
  expect(decodeURIComponent(backEnd.requests.at(-1)!.url)).toContain('"245261231000123456"')
  await scan(one!.id)
  await reads(/Precounts at A92-1.*Endcap92 Dry Goods \| Seq 1 ?PRINT.*Seq 2/)

  // The fault is tied to the `sgln`, so the place itself is found and the request for its labels
  // fails. The former place must then stay whole, with both its name and its list.
  backEnd.spoilNext({ status: 500 }, other!.sgln)
  await scan(other!.id)
  await reads('An error occurred while getting location details')
  await answer('OK')
  await reads('Precounts at A92-1')

  await tap('PRINT')
  await reads('Scan a printer to link it')
  scanner.scanReceived('AABBCC112233', '')
  await reads('Confirm Print')
  await answer('PRINT')
  await vi.waitFor(() => expect(told()).toBe('Label printed successfully'))
  const { printRequest } = JSON.parse(backEnd.sent('printrequests')[0]!.body)
  const label = {
    location: 'A92-1',
    barcode: 'IAF0077',
    printLabelType: 'COUNT',
    printerName: 'AABBCC112233',
  }
  expect(printRequest).toMatchObject({ ...label, scanSequence: '1', printDNILabelCount: 2 })

  await scan(other!.id)
  await reads('No Labels to reprint in this location')
  const [bin] = backEnd.store.bins
  // This code begins with a letter and gives no leading number, so it is looked up as a bin and
  // not as a section.
  bin!.barcode = 'A001R001S00100100'
  await scan(bin!.barcode)
  await reads('Precounts in Backroom 001/001/001')
})

test('the head office can start inventory day', async () => {
  await open('startAnnualAudit')
  await settled()
  await tap('Inventory Prep Status')
  await opened('annualAuditInventoryPrep')
  await settled()
  const release = async () => {
    await tap('PRECOUNT RELEASE')
    expect(await answer('START INVENTORY')).toBe('Start Inventory?')
  }
  backEnd.spoilNext({ status: 500 })
  await release()
  await reads('Cannot Enter Inventory Day Mode.')
  await answer('OK')
  await release()
  await opened('startAnnualAudit')
  expect(told()).toBe('Switched to Inventory Day mode')
  await reads(/My TasksRecount/)
})

test('if a colleague has started inventory day meanwhile, that counts as success', async () => {
  // The confirmation is already open when the status changes in the store, so the screen learns of
  // the colleague's step only after the answer.
  await startInventory()
  backEnd.store.audits[0]!.status = 'INPROGRESS'
  await answer('START INVENTORY')
  await opened('startAnnualAudit')
  expect(told()).toBe('Switched to Inventory Day mode')
})

test('if it is unknown whether inventory day has begun, a message says so', async () => {
  await startInventory()
  // Status 0 leaves open whether the release arrived. The two further faults keep the audit's
  // status from being read afterwards, so neither success nor failure can be reported.
  backEnd.spoilNext({ status: 0 }, 'release')
  for (const _ of [1, 2]) backEnd.spoilNext({ status: 500 }, `store=${backEnd.store.site}`)
  await answer('START INVENTORY')
  await reads('Inventory day: this may have been recorded')
})

/**
 * Stops at the unanswered confirmation so that a test can first change the store or queue faults.
 * `startAnnualAudit` is opened before, as the screen to which a successful start returns.
 */
async function startInventory() {
  await open('startAnnualAudit')
  await settled()
  await open('annualAuditInventoryPrep')
  await settled()
  await tap('PRECOUNT RELEASE')
}

test('a manager can’t start inventory day', async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }], features: ['@UA-INV-AUD-MGR'] })
  appCache().add('invAuditId', 'A2')
  await open('annualAuditInventoryPrep')
  // Waits for the loaded screen first. On an empty screen the missing button would prove nothing.
  await reads('Completion Status')
  expect(textInSight()).not.toContain('PRECOUNT RELEASE')
})
