/*
 * Exercises the item form and its vendor search together on simulated screens, with a back end
 * that records requests and can be made to fail. The tests cover which entries are refused and
 * how, repeated sending after a cancelled request, the currency sign while typing, and the passing
 * of the vendor and the entries between the two screens. Many set up localItem directly, in place
 * of walking through the vendor screen.
 */
import { nextTick } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { header, screens } from '@/core/screens/screens'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import {
  answer,
  backEnd,
  choose,
  edit,
  enterStore,
  front,
  open,
  reads,
  tap,
  told,
  type,
} from '@/tests/test-kit'
import type { VendorNofController } from './create-local-70-type-vendor.controller'
import type { NOFCreateItemController } from './create-local-70-type.controller'
import { localItem } from './local-item/local-item'

beforeEach(() => enterStore())
// localItem is shared by the whole module, so entries kept by one test would otherwise fill the
// form of the next.
afterEach(() => localItem.forget())

const openForm = (params: object = { UPC: '7' }) =>
  open<typeof NOFCreateItemController>('create-local-70-type', params)
const openVendors = (vendor: string) =>
  open<typeof VendorNofController>('create-local-70-type-vendor', { vendor })

const created = 'NOF Local 70-type created'

/**
 * A complete set that passes every rule once the vendor is chosen. The sign on the price and its
 * absence on the cost are both accepted, and so is a pack quantity of 0.
 */
const filled = {
  itemDescription: 'Jam',
  deptNbr: '92',
  packQty: '0',
  price: '$3.5',
  cost: '2',
  vendor: 'ALDERWOOD FOODS',
}

// The toast is the last one shown. With cost and price both "x", the price is checked later and
// its message remains. Fields that are merely empty are marked without a toast, hence undefined in
// the last row.
test.each<[object, missing: string[], toast: string | undefined]>([
  [{}, [], created],
  [{ price: '.5' }, [], 'Invalid Price'],
  [{ price: '$3.' }, [], 'Invalid Price'],
  [{ price: '$3,5' }, [], created],
  [
    { price: '$1.500' },
    [],
    'Invalid Price\nWrite thousands without a point or comma, and at most two decimals: 1500.50',
  ],
  [{ cost: '7.150' }, [], created],
  [{ packQty: '0.750' }, [], 'Invalid Pack Quantity\nPieces are whole numbers'],
  [{ vendor: '', cost: 'x', price: 'x' }, ['vendor'], 'Invalid Price'],
  [{ vendor: 'Alder' }, ['vendor'], 'Vendor not found. Search a valid vendor name'],
  [{ deptNbr: '', itemDescription: '' }, ['itemDescription', 'deptNbr'], undefined],
])('with %j, the missing fields are %j', async (given, missing, toast) => {
  localItem.keepVendor({ name: filled.vendor, id: backEnd.store.suppliers[0].id })
  // Just the UPC is kept. The absent input and flags are harmless, since Object.assign ignores
  // undefined sources.
  localItem.keepFields({ upc: '7' } as never)
  const vm = await openForm()
  Object.assign(vm.input, filled, given)
  await vm.create70typeItem()
  // Keys appear in the order in which the rules marked them, so the description comes before the
  // department.
  expect(Object.keys(vm.invalidInput).filter((field) => vm.invalidInput[field as 'cost'])).toEqual(missing)
  expect(told()).toBe(toast)
  expect(backEnd.sent('createItemMobileNofSmart')).toHaveLength(toast === created ? 1 : 0)
})

test.each([
  ['has created', undefined],
  ['may still create', 'Record it again'],
])('after a cancelled request, what the store %s is not created twice', async (_, decision) => {
  localItem.keepVendor({ name: filled.vendor, id: '417001' })
  const vm = await openForm({ UPC: '07099099991' })
  Object.assign(vm.input, filled)
  backEnd.spoilNext('silence', 'createItemMobileNofSmart')
  // Not awaited, because the silent back end leaves the request open until Cancel is tapped.
  void vm.create70typeItem()
  await vi.waitFor(() => expect(backEnd.sent('createItemMobileNofSmart')).toHaveLength(1))
  await tap('Cancel')
  await reads('Jam: this may have been recorded. You will be asked before it is sent again.')
  // Makes the store look as if the cancelled request had arrived after all.
  if (!decision) Object.assign(backEnd.store.items[0]!, { upc: '07099099991' })
  const creating = vm.create70typeItem()
  // The question has to be answered while the second attempt is still running, so that attempt is
  // awaited afterwards.
  if (decision) expect(await answer(decision)).toBe('Jam')
  await creating
  expect(told()).toBe(created)
  // The count includes the cancelled request: one if the item was found in the store, two if the
  // associate chose to record it again.
  expect(backEnd.sent('createItemMobileNofSmart')).toHaveLength(decision ? 2 : 1)
})

test('a chosen vendor is valid only while the field shows its name', async () => {
  localItem.keepVendor({ name: filled.vendor, id: '417001' })
  localItem.keepFields({ upc: '7' } as never)
  const vm = await openForm({})
  // The screen has no UPC parameter here, so the number can only come from the kept fields.
  expect(vm.upcNumbr).toBe('7')
  Object.assign(vm.input, { ...filled, vendor: 'ALDERWOOD' })
  // The mark can be checked without awaiting, because isComplete runs before the first await.
  void vm.create70typeItem()
  expect(vm.invalidInput.vendor).toBe(true)
  vm.input.vendor = filled.vendor
  vm.requiredValidate()
  expect(vm.invalidInput.vendor).toBe(false)
})

test('the entries for an abandoned item do not appear for the next one', async () => {
  const form = await openForm()
  form.input.itemDescription = 'Jam'
  form.input.vendor = 'n'
  // One letter is too short for a search, so the form stays in front, but the entries have been
  // kept by then.
  form.searchVendor()
  await screens.back()
  const next = await openForm({ UPC: '8' })
  expect([next.upcNumbr, next.input.itemDescription]).toEqual(['8', ''])
})

test('a word composed on a soft keyboard counts like typed keys', async () => {
  const vm = await openForm()
  // Submitting the empty form marks its fields, so that the false values expected below show a
  // mark being removed.
  void vm.create70typeItem()
  const [description, , price] = document.querySelectorAll<HTMLInputElement>('input.field')
  for (const [field, word] of [
    [description!, 'Jam'],
    [price!, '3'],
  ] as const) {
    // The text changes and an input event fires before the composition ends, unlike with single
    // keys.
    field.dispatchEvent(new Event('compositionstart'))
    field.setRangeText(word, 0, 0, 'end')
    field.dispatchEvent(new Event('input', { bubbles: true }))
    field.dispatchEvent(new Event('compositionend', { bubbles: true }))
    await nextTick()
  }
  expect(price!.value).toBe('$3')
  // The cost was not filled in, so its mark must remain.
  expect(vm.invalidInput).toMatchObject({ itemDescription: false, price: false, cost: true })
})

test('a price can be emptied, also where its sign has two characters', async () => {
  await enterStore({ country: 'NI' })
  const vm = await openForm()
  const price = document.querySelectorAll<HTMLInputElement>('input.field')[2]!
  await type(price, '5')
  expect(price.value).toMatch(/^..5$/)
  // Each turn deletes the last character. The first leaves the two-character sign, the second
  // leaves half of it, which the form clears, so the third finds the field empty.
  for (const _ of '..5') if (price.value) await edit(price, '', price.value.length - 1, price.value.length)
  expect([price.value, vm.input.price]).toEqual(['', ''])
})

test('amounts are in the currency of the store, whatever the language', async () => {
  await enterStore({ country: 'UK' })
  const vm = await openForm()
  vm.input.price = '3.5'
  vm.requiredValidate()
  expect(vm.input.price).toBe('£3.5')
})

test('the same vendor can be chosen again after another search', async () => {
  await openForm()
  // The second round makes the same choice from the form that the first one led to, which is why
  // the form is looked up anew each time.
  for (const _ of ['first', 'second']) {
    const form = front<typeof NOFCreateItemController>('create-local-70-type')
    form.input.vendor = 'alder'
    await form.searchVendor()
    await choose('ALDERWOOD FOODS')
    await vi.waitFor(() => expect(screens.front?.state).toBe('create-local-70-type'))
  }
})

test('a vendor search needs three characters, or one character and a blank', async () => {
  const form = await openForm()
  form.input.vendor = 'ab'
  form.searchVendor()
  expect(told()).toBe('Enter at least 3 characters on your search')
  expect(screens.front!.state).toBe('create-local-70-type')

  await openVendors('a')
  const vendors = await openVendors('s ')
  await vi.waitFor(() => expect(vendors.suppliers).not.toEqual([]))
  // The single letter "a" sent no request, so "s " is the one term found, in capitals.
  expect(
    backEnd.sent('getSuppliersMobileNofSmart').map(({ body }) => /SearchTerm>(.*?)</.exec(body)![1]),
  ).toEqual(['S '])
})

test('the vendor field and the list of vendors always show the same search', async () => {
  vi.spyOn($kvSearchBar, 'showSearchBar').mockResolvedValue('cedar' as never)
  const formInFront = () => front<typeof NOFCreateItemController>('create-local-70-type')
  const listed = (name: string) =>
    vi.waitFor(() => {
      // The vendor screen may not be in front yet, or its list may be empty. The failing
      // expectation makes waitFor try again.
      const vendors = front<typeof VendorNofController>('create-local-70-type-vendor')
      expect(vendors.suppliers?.[0]?.name).toContain(name)
      return vendors
    })
  const inForm = (vendor: string) => vi.waitFor(() => expect(formInFront().input?.vendor).toBe(vendor))
  function search(vendor: string) {
    const form = formInFront()
    form.input.vendor = vendor
    form.searchVendor()
  }

  await openForm()
  search('north')
  const vendors = await listed('NORTHFIELD')
  // The first header action opens the search bar, which is mocked to return "cedar".
  header.value.actions![0]!.onTap(new Event('click'))
  await listed('CEDAR')
  vendors.select(vendors.suppliers[0]!)
  await inForm('CEDAR & SONS PRODUCE')
  search('north')
  await listed('NORTHFIELD')

  // Going back from the list hands its search text to the form.
  screens.pressBack()
  await inForm('north')
  screens.pressBack()
  // This is the earlier vendor screen. It searches again on entry, with the "cedar" that replaced
  // "north" in its parameter.
  await listed('CEDAR')
  screens.pressBack()
  await inForm('cedar')
})
