/*
 * Mounts the quantity field on a screen, works it by keys, buttons and broadcasts, and compares
 * the text in the field, the quantity its parent holds and the events it emits. `showQuantity`
 * writes each emitted quantity back into the parent's props, so a test sees the same round trip as
 * with `v-model`. Toasts, popup layers and the event bus are shared by the tests and not owned by
 * a field.
 */
import { h, nextTick, reactive } from 'vue'
import { describe, expect, test } from 'vitest'
import { broadcast, on } from '@/core/events'
import { layers } from '@/core/overlays/layers'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { addScreen, answer, edit, show, type } from '@/tests/test-kit'
import OruQtyInput from './oru-qty-input.vue'

addScreen('print-signs')
addScreen('edit-inventory')

/** Shows a quantity field on a screen. `host` holds the props of its parent component. */
async function showQuantity(props: { qty?: number | string; [prop: string]: unknown } = {}) {
  await screens.go('print-signs')
  const told: unknown[][] = []
  // `host` has no value until `show` has resolved, so the update handler below is for changes
  // after mounting. A field that changes its quantity during setup needs a parent state that
  // exists beforehand, as `row` does further down.
  const host = await show(OruQtyInput, {
    qty: undefined,
    ...props,
    'onUpdate:qty': (changed?: number) => (host.qty = changed),
    onQtyChanged: (...values: unknown[]) => told.push(values),
  })
  const field = document.querySelector('input')!
  const [minus, plus] = document.querySelectorAll('button')

  return {
    host,
    told,
    field,
    minus: minus!,
    plus: plus!,
    /** Types key by key, and replaces the old text as after a tap into the field. */
    type(text: string) {
      return type(field, text)
    },
    erase: () => edit(field, '', 0, field.value.length),
    async leave() {
      field.dispatchEvent(new Event('blur'))
      await nextTick()
    },
    async tap(button: HTMLButtonElement) {
      button.click()
      await nextTick()
    },
  }
}

/**
 * A timer runs after the promise callbacks that are already queued. Longer chains, such as the
 * closing of a popup, may need more than one `nextTick`.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

const fractions = true
const price = { inputType: 'priceQty', hideButtons: true }

describe('what is typed', () => {
  // Each row gives the typed text, the field while typing, the field after it is left, and the
  // quantity. As many digits are allowed as the limit has, but at least four: 150 with a limit of
  // 99 is read and reduced to 99, while 123456 with a limit of 99999 is refused and stays in the
  // field. A 2 below the lower limit of 3 is cleared on leaving instead.
  test.each<[typed: string, shown: string, left: string, then: number | undefined, props: object]>([
    ['12345', '12345', '12345', undefined, {}],
    ['007', '7', '7', 7, {}],
    // Pieces are whole.
    ['2.5', '2.5', '2.5', undefined, {}],
    ['.5', '0.5', '0.5', undefined, {}],
    ['12.', '12.', '12', 12, {}],
    ['1234,56', '1234.56', '1234.56', 1234.56, { fractions }],
    ['1.500', '1.500', '1.500', undefined, { fractions }],
    ['1.000', '1.000', '1.000', undefined, {}],
    ['1.250,5', '1.250.5', '1.250.5', undefined, { fractions }],
    ['.5', '0.5', '0.50', 0.5, { fractions }],
    ['12345.67', '12345.67', '12345.67', 12345.67, { fractions, limit: 99999 }],
    ['123456', '123456', '123456', undefined, { fractions, limit: 99999 }],
    ['5', '5', '5.00', 5, price],
    ['.1', '0.1', '0.10', 0.1, price],
    ['1.', '1.', '1.00', 1, price],
    // Only a number is a quantity.
    ['.', '.', '.', undefined, price],
    ['0', '0', '0', 0, {}],
    ['0', '0', '', undefined, { lowerLimit: 1 }],
    ['0', '0', '0', 0, { lowerLimit: 1, canBeNone: true }],
    ['02', '2', '', undefined, { lowerLimit: 3 }],
    ['0,35', '0.35', '0.35', 0.35, { fractions, lowerLimit: 1 }],
    // What is too much ends at the limit.
    ['150', '99', '99', 99, { limit: 99 }],
    ['500.5', '500', '500', 500, { fractions, limit: 500 }],
  ])('"%s" shows "%s", then "%s", and is %s', async (typed, shown, left, then, props) => {
    const { field, host, type, leave } = await showQuantity({ qty: 1234, ...props })
    await type(typed)
    expect(field.value).toBe(shown)
    await leave()
    expect([field.value, host.qty]).toEqual([left, then])
  })

  // Typing the dot emits nothing, because "12." is still 12. The list also holds just one
  // undefined, although the field is left twice and emptied in between.
  test('is emitted whenever it changes the number', async () => {
    const { told, type, erase, leave } = await showQuantity({ qty: 3, inputType: 'br', fractions })
    await type('12.345')
    await leave()
    await erase()
    await leave()
    expect(told).toEqual([1, 12, 12.3, 12.34, undefined].map((quantity) => [quantity, 'br']))
  })

  test('shows a message if it is too much, which the parent component can choose', async () => {
    const messages = async (props: object) => {
      const { type } = await showQuantity({ qty: 5, limit: 99, ...props })
      await type('150')
      return toasts.map(({ message }) => message)
    }
    expect(await messages({})).toEqual(['Maximum quantity reached'])
    expect(await messages({ limitText: 'maxSectionError' })).toEqual(['Maximum number of Section is 99'])
    expect(await messages({ limitText: '' })).toEqual([])
  })

  test.each([
    [100, 500, 0],
    [100, 500, 1],
    [10, 50, 1],
  ])(
    'can be corrected at its first digit: %d to %d, with a lower limit of %d',
    async (qty, meant, lowerLimit) => {
      const { field, host } = await showQuantity({ qty, lowerLimit })
      // Turns 100 into "00". With a lower limit of 1 that counts as no quantity, yet the text has
      // to stay, or the 5 would lose its zeros.
      await edit(field, '', 0, 1)
      await edit(field, '5', 0, 0)
      expect(host.qty).toBe(meant)
    },
  )

  test('does not come back after the quantity was changed in another way', async () => {
    const { host, field, type, leave } = await showQuantity()
    await type('.')
    await leave()
    // The 7 has to come first. After "." the quantity is already undefined, so only the change
    // from 7 back to undefined can show whether the dot returns.
    for (const [qty, shown] of [
      [7, '7'],
      [undefined, ''],
    ] as const) {
      host.qty = qty
      await nextTick()
      expect(field.value).toBe(shown)
    }
  })

  test('is accepted even if the row was out of view when the item turned out to be weighed', async () => {
    const row = reactive<{ qty?: number | string; refusedEntry?: string }>({ refusedEntry: '2.5' })
    const changes = {
      'onUpdate:qty': (to?: number | string) => (row.qty = to),
      'onUpdate:refusedEntry': (to?: string) => (row.refusedEntry = to),
    }
    // Mounted without `showQuantity`, because 2.5 becomes the quantity while the field is set up,
    // and the handlers then write to `row`. Spreading `row` inside the render function passes its
    // changes on to the field.
    await show(() => h(OruQtyInput, { ...row, ...changes, fractions }))
    // `toEqual` ignores keys that are undefined, so this also expects `refusedEntry` to be
    // cleared.
    expect([document.querySelector('input')!.value, row]).toEqual(['2.5', { qty: 2.5 }])
  })

  test('stays if the first key comes as soon as the field has the focus', async () => {
    const { field, host } = await showQuantity({ qty: 0 })
    field.focus()
    for (const key of '12') {
      field.dispatchEvent(new KeyboardEvent('keydown', { key }))
      await edit(field, key)
      // Lets timers started by the focus or the key run before the next key. If one of them
      // selected the text again, the 2 would replace the 1 and the quantity would be 2.
      await settled()
    }
    expect(host.qty).toBe(12)
  })
})

describe('the buttons', () => {
  const half = { fractions, lowerLimit: 0.5, incrementAmt: 0.5 }

  // A step starts from 0 if there is no quantity, and its result is kept between the two limits.
  // From an empty field with a lower limit of 1, minus gives -1, which becomes 1; from 98.5, plus
  // gives 99.5, which becomes 99.
  test.each<[string, number | string | undefined, 'plus' | 'minus', number, string, object]>([
    ['a half down', 1, 'minus', 0.5, '0.50', half],
    ['a half up', '0.50', 'plus', 1, '1', half],
    ['decimals stay', 2.3, 'minus', 1.3, '1.30', { fractions }],
    ['not below the lower limit', 0.5, 'minus', 0, '0', { fractions }],
    ['not above the limit', 98.5, 'plus', 99, '99', { fractions, limit: 99 }],
    ['up from none', undefined, 'plus', 1, '1', {}],
    ['up from no number', NaN, 'plus', 1, '1', { lowerLimit: 1 }],
    ['down from none', '', 'minus', 1, '1', { lowerLimit: 1 }],
  ])('%s: from %s by %s to %s', async (_, qty, button, then, shown, props) => {
    const input = await showQuantity({ qty, ...props })
    await input.tap(input[button])
    expect([input.host.qty, input.field.value, input.told]).toEqual([then, shown, [[then, undefined]]])
  })

  test('are disabled at the limits, whatever changes the quantity', async () => {
    const { host, minus, plus } = await showQuantity({ qty: 1, lowerLimit: 1, limit: 3 })
    const closed = async (qty?: number) => {
      host.qty = qty
      await nextTick()
      return [minus.disabled, plus.disabled]
    }
    expect(await closed(1)).toEqual([true, false])
    expect(await closed(2)).toEqual([false, false])
    expect(await closed(3)).toEqual([false, true])
    // Without a quantity neither limit is reached, so both buttons stay open.
    expect(await closed()).toEqual([false, false])
  })

  test('and "Add More" do nothing after an entry of 12.5 pieces, even if its row was out of view', async () => {
    // Kept outside the field, so that the entry outlives the first mounted field and the second
    // one can show 12.5 from it.
    let refusedEntry: string | undefined
    const shown = {
      inputType: 'sf',
      itemInfo: { upc: '1234', caseQty: '12' },
      'onUpdate:refusedEntry': (entry?: string) => (input.host.refusedEntry = refusedEntry = entry),
    }
    let input = await showQuantity({ ...shown, refusedEntry })
    await input.type('12.5')
    input = await showQuantity({ ...shown, refusedEntry })
    const { host, field, plus, minus, tap, type } = input
    for (const act of [() => tap(plus), () => tap(minus), async () => broadcast('addMorePressed', 'sf')]) {
      toasts.length = 0
      await act()
      expect([host.qty, field.value, layers.length]).toEqual([undefined, '12.5', 0])
      expect(toasts.map(({ message }) => message)).toEqual([
        'Invalid Quantity: 12.5\nPieces are whole numbers',
      ])
    }
    await type('12')
    await tap(plus)
    expect(host.qty).toBe(13)
  })

  test('and the field can be disabled', async () => {
    const { host, field, leave, plus, minus } = await showQuantity({
      qty: 0,
      lowerLimit: 1,
      disableAll: true,
    })
    // In a field that can be edited, leaving would clear this 0, as it is below the lower limit of
    // 1.
    await leave()
    expect([host.qty, field.readOnly, plus.disabled, minus.disabled]).toEqual([0, true, true, true])
  })
})

describe('adding cases', () => {
  const itemInfo = { description: 'Oats', upc: '1234', caseQty: '12' }

  /** Presses "Add More", types the cases and taps a button of the popup. */
  async function addCases(kind: 'sf' | 'br', cases: string, button: 'CANCEL' | 'ADD') {
    const heard: unknown[] = []
    const ends = [
      on('qtyChanged', (...values) => heard.push(values)),
      on('bulkAddComplete', () => heard.push('complete')),
    ]
    broadcast('addMorePressed', kind)
    await nextTick()
    const dialog = document.querySelector('.dialog')
    // No popup opens when `kind` differs from the input type of the field; the caller then gets
    // undefined.
    if (!dialog) return
    await type(dialog.querySelector('input')!, cases)
    // The last bold text in the popup is the new total. It is read before a button is tapped, as
    // the popup may be gone afterwards.
    const newTotal = Number([...dialog.querySelectorAll('b')].pop()!.textContent)
    await answer(button)
    await settled()
    ends.forEach((end) => end())
    return { heard, newTotal }
  }

  test('adds three cases of 12 to 10, and emits the total once', async () => {
    const { host, told } = await showQuantity({ qty: 10, inputType: 'sf', itemInfo })
    // 3 * 12 + 10 = 46. The new quantity is broadcast first, and the completion after it.
    expect(await addCases('sf', '3', 'ADD')).toMatchObject({ heard: [[46, 'sf'], 'complete'], newTotal: 46 })
    expect([host.qty, told]).toEqual([46, [[46, 'sf']]])
    expect(await addCases('br', '3', 'ADD')).toBeUndefined()
  })

  test('a part of a case adds its weight', async () => {
    const { host } = await showQuantity({ qty: 10, inputType: 'sf', itemInfo, fractions })
    expect(await addCases('sf', '.3', 'ADD')).toMatchObject({ newTotal: 13.6 })
    expect(host.qty).toBe(13.6)
  })

  test.each([
    ['.', '.'],
    ['1.5', '1.5\nPieces are whole numbers'],
    ['0.750', '0.750\nPieces are whole numbers'],
  ])('the popup stays open after the entry "%s", and shows it in a message', async (typed, named) => {
    const { host } = await showQuantity({ qty: 10, inputType: 'sf', itemInfo })
    broadcast('addMorePressed', 'sf')
    await nextTick()
    const field = document.querySelector<HTMLInputElement>('.dialog input')!
    await type(field, typed)
    // Tapping a button takes the focus from the field, so the entry has to survive being left.
    field.dispatchEvent(new Event('blur'))
    await answer('ADD')
    await settled()
    expect([host.qty, layers.length, toasts.at(-1)?.message]).toEqual([10, 1, `Invalid Quantity: ${named}`])
  })

  test('cancelling, or leaving the screen, changes nothing', async () => {
    const { host, plus } = await showQuantity({ qty: 10, inputType: 'br', itemInfo, limit: 50 })
    expect(await addCases('br', '60', 'CANCEL')).toMatchObject({ heard: [] })
    // The one message comes from the popup, whose cases have the same limit: 60 is reduced to 50
    // there. The quantity itself stays at 10.
    expect([host.qty, plus.disabled, toasts.length]).toEqual([10, false, 1])
    broadcast('addMorePressed', 'br')
    await settled()
    await screens.go('edit-inventory')
    await settled()
    expect([host.qty, layers.length]).toEqual([10, 0])
  })

  test('an entry without cases leaves the quantity empty', async () => {
    const { host } = await showQuantity({ inputType: 'sf', itemInfo })
    // No cases give a total of 0, which equals having no quantity, so the model is left alone and
    // only the completion is heard.
    for (const cases of ['', '0'])
      expect(await addCases('sf', cases, 'ADD')).toMatchObject({ heard: ['complete'] })
    expect(host.qty).toBeUndefined()
  })

  test('the new quantity is reduced to the limit, with a message', async () => {
    const { host, plus } = await showQuantity({ qty: 10, inputType: 'sf', itemInfo, limit: 50 })
    // 4 * 12 + 10 = 58, which is above the limit of 50.
    await addCases('sf', '4', 'ADD')
    expect([host.qty, plus.disabled, toasts.at(-1)?.message]).toEqual([50, true, 'Maximum quantity reached'])
  })
})
