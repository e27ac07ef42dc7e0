/*
 * Drives the screens for unconfirmed modulars against a simulated back end, from the list of
 * departments through a category to the placing of a modular. The helpers wait for what a screen
 * shows before they act on it, since answers arrive later than the screens open. The tests cover
 * finishing a category, failing or empty replies, and a scan that belongs to a dialog instead of
 * the screen behind it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { $aisleLocSearch } from '@/shared/aisles/find-aisle-location'
import { answer, backEnd, edit, enterStore, front, open, opened, told, type } from '@/tests/test-kit'
import type { flexItemController } from './aisle-loc-flex-item.controller'
import type { AisleLocScanModController } from './aisle-loc-scan-mod.controller'
import type { AisleLocUnconfirmedModController } from './aisle-loc-unconfirmed-mod.controller'

const honey = '07092012022'
const jam = '07092011200'

beforeEach(() => enterStore())

const scan = (value: string) => scanner.scanReceived(value, 'LABEL-TYPE-CODE128')
/**
 * Undefined until the answer has arrived, which is why `row` retries and `listed()` is read with
 * `?.`.
 */
const listed = () => front<typeof AisleLocUnconfirmedModController>('aisleLocUnconfirmedMod').rows.answer
const row = (name: string) =>
  vi.waitFor(() => listed()?.find((row) => row.name === name) ?? expect.fail(`no ${name}`))

const shownCategory = () =>
  vi.waitFor(() => {
    // The front screen is read again on every attempt, because it may still be the previous one
    // when the wait begins.
    const { category } = front<typeof flexItemController>('aisleLocFlexItem')
    expect(category!.modulars.answer).toBeDefined()
    return category!
  })

/** Chooses a department, then one of its categories. */
async function choose(department: string, category: string) {
  // Departments and categories are rows of the same list, so the second `row` call waits until the
  // categories have replaced the departments.
  await (await row(department)).open()
  await (await row(category)).open()
  return shownCategory()
}

// BREAKFAST has two modulars. After the first gets a place the category is shown again; after the
// second nothing is left to do there, and the list returns.
test('a category is done when all its modulars have a place, or when it is confirmed by hand', async () => {
  await open('aisleLocUnconfirmedMod')
  await choose('DRY GOODS', 'BREAKFAST')
  for (const [place, item, next] of [
    ['40002', jam, 'aisleLocFlexItem'],
    ['40003', honey, 'aisleLocUnconfirmedMod'],
  ] as const) {
    // A place scanned before the modulars are loaded would reach a screen that is not ready for
    // it.
    await shownCategory()
    scan(place)
    await opened('aisleLocScanMod')
    const { modular, done } = front<typeof AisleLocScanModController>('aisleLocScanMod')
    scan(item)
    await vi.waitFor(() => expect(modular!.choices).toHaveLength(2))
    // The item offers two modulars, and the second one is added here.
    modular!.add(modular!.choices[1]!)
    await done()
    await opened(next)
  }

  await (await row('CANNED FOOD')).open()
  // Not awaited, because the promise stays open until the question is answered on the next line.
  void front<typeof flexItemController>('aisleLocFlexItem').category!.confirm!()
  await answer('Confirm')
  // BREAKFAST was finished by placing and CANNED FOOD by hand, so PAPER GOODS is the one row left.
  await vi.waitFor(() => expect(listed()?.map(({ name }) => name)).toEqual(['PAPER GOODS']))
})

test.each([
  [{ status: 500 }, 'An error occurred while getting the list of departments'],
  [
    { body: '<Envelope><Body><ALGetModularDeptListResponse/></Body></Envelope>' },
    'No departments found for unconfirmed modulars',
  ],
  ['silence', undefined],
] as const)('without a list of departments, the screen closes: %j', async (answered, said) => {
  backEnd.spoilNext(answered, 'ALGetModularDeptList')
  await open('aisleLocUnconfirmedMod')
  // The request must be under way before it is cancelled; otherwise the case of silence would have
  // nothing to cancel.
  await vi.waitFor(() => expect(backEnd.sent('ALGetModularDeptList')).toHaveLength(1))
  if (answered === 'silence') $kvServiceManager.cancelAllRequests()
  if (said) {
    await vi.waitFor(() => expect(document.querySelector('.said')?.textContent).toBe(said))
    await answer('OK')
  }
  // Even the cancelled request, which shows no message, ends on the landing page.
  await opened('landingPage')
})

test('a department without categories closes the screen, and a refused confirmation keeps it open', async () => {
  await open('aisleLocUnconfirmedMod')
  // Set before the department is opened, since opening it sends the request for the categories.
  backEnd.spoilNext({ status: 500 }, 'ALGetModularCatgList')
  await (await row('DRY GOODS')).open()
  await answer('OK')
  await opened('landingPage')

  await open('aisleLocUnconfirmedMod')
  const category = await choose('DRY GOODS', 'CANNED FOOD')
  backEnd.spoilNext({ status: 500 }, 'ALConfirmModStatus')
  void category.confirm!()
  await answer('Confirm')
  await vi.waitFor(() => expect(told()).toBe('An error occurred while confirming the category'))
  expect(screens.front!.state).toBe('aisleLocFlexItem')
})

test('a printer that is scanned during the search for a missing label is not taken for a location', async () => {
  await open('aisleLocUnconfirmedMod')
  await choose('DRY GOODS', 'BREAKFAST')
  void $aisleLocSearch.start()
  const fields = await vi.waitFor(() => {
    const found = document.querySelectorAll<HTMLInputElement>('.dialog input')
    expect(found).toHaveLength(3)
    return found
  })
  // Types one character into each field: "a", "5" and "7".
  for (const [field, typed] of [...fields].map((field, place) => [field, 'a57'[place]!] as const))
    await type(field, typed)
  await answer('PRINT LABEL')
  expect(await answer('CANCEL')).toBe('Scan a printer to link it')
  scan('00A0F8123456')
  await vi.waitFor(() => expect(document.querySelector('.dialog')!.textContent).toContain('Invalid Section'))
  // With the dialog open, the scanned value must not be looked up as a section.
  expect(backEnd.sent('ALValidateZoneAisleSectionByID')).toEqual([])

  // Changes the third field alone; the refused attempt has left the dialog and its other fields in
  // place.
  await edit(fields[2]!, '3', 0, 1)
  await answer('PRINT LABEL')
  await vi.waitFor(() => expect(told()).toBe('Label(s) sent to printer'))
  expect(document.querySelector('.dialog')).toBeNull()
})
