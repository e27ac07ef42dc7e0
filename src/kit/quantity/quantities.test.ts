/*
 * Puts two quantity inputs through the same helper: first each by itself, then both in tests that
 * run once per widget, and finally the first one together with the popup for adding cases.
 * `showQuantity` goes to a screen, mounts a widget and writes each emitted quantity back into the
 * parent's props. The first input hands typed quantities over as text, and its events depend on
 * the screen, so several checks compare strings or convert before comparing.
 */
import { nextTick, type Component } from 'vue'
import { describe, expect, test } from 'vitest'
import { broadcast, on } from '@/core/events'
import { layers } from '@/core/overlays/layers'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { addScreen, answer, edit, show, type } from '@/test-kit'
import QtyInput from './qty-input.vue'
import RefactoredQtyInput from './refactored-qty-input.vue'

const states = ['edit-inventory', 'annualAuditReview', 'manual-order-main', 'print-signs'] as const
for (const state of states) addScreen(state)

interface Setting {
  state?: (typeof states)[number]
  qty?: number | string
  [prop: string]: unknown
}

/** A quantity on a screen, as the associate and the host see it. */
async function showQuantity(widget: Component, { state = 'print-signs', qty, ...props }: Setting = {}) {
  await screens.go(state)
  const told: unknown[][] = []
  const host = await show(widget, {
    ...props,
    qty,
    'onUpdate:qty': (changed: number | string) => (host.qty = changed),
    onQtyChanged: (...values: unknown[]) => told.push(values),
  })
  const field = document.querySelector('input')!
  // With `hideButtons` there is no button to find, so both are undefined in spite of the `!`
  // below.
  const [minus, plus] = document.querySelectorAll('button')

  return {
    host,
    told,
    field,
    minus: minus!,
    plus: plus!,
    /** Over what was selected on focus, key by key. */
    type(text: string) {
      field.setSelectionRange(0, field.value.length)
      return type(field, text)
    },
    erase: () => edit(field, '', 0, field.value.length),
    async leave() {
      field.dispatchEvent(new Event('blur'))
      await nextTick()
    },
    async tap(button?: HTMLButtonElement) {
      button!.click()
      await nextTick()
    },
  }
}

const settled = () => new Promise((resolve) => setTimeout(resolve))

describe('the first quantity input', () => {
  // Characters that do not fit are dropped, and the rest stays: 12345 ends as 1234, and 1.2.3
  // loses its second dot and gives 1.23. A number above the limit becomes the limit, so 150 ends
  // as 99. In the printer setup, .5 gets no leading zero.
  test.each([
    ['12345', '1234', {}],
    ['1234.567', '1234.56', {}],
    ['12.345', '12.34', {}],
    ['1.2.3', '1.23', {}],
    ['.89', '0.89', {}],
    ['.5', '.5', { isPrinterSetup: true }],
    ['150', '99', { isPrinterSetup: true, limit: 99 }],
    ['99.5', '99', { isPrinterSetup: true, limit: 99 }],
    ['1234', '999', { state: 'manual-order-main' as const, limit: 999, max: 3 }],
    ['999.5', '999', { limit: 999 }],
  ])('typing %s shows %s', async (typed, shown, setting) => {
    const { field, host, type } = await showQuantity(QtyInput, { qty: 7, ...setting })
    await type(typed)
    expect([field.value, String(host.qty)]).toEqual([shown, shown])
  })

  test('a value above the limit is cut, told and closes the plus button', async () => {
    const { plus, minus, type, tap } = await showQuantity(QtyInput, { qty: 5, limit: 99 })
    await type('150')
    expect([plus.disabled, toasts.length]).toEqual([true, 1])
    await tap(minus)
    expect(plus.disabled).toBe(false)
    const order = await showQuantity(QtyInput, { state: 'manual-order-main', qty: 998, limit: 999 })
    await order.tap(order.plus)
    expect([order.host.qty, order.plus.disabled]).toEqual([999, true])
    // Emptied so that only the next entry counts. On the order screen 1000 is cut to 999 without a
    // message, unlike the 150 above.
    toasts.length = 0
    await order.type('1000')
    expect([order.host.qty, toasts.length]).toEqual([999, 0])
  })

  // After a step, a quantity with a part is handed over as text with two decimals and a whole one
  // as a number: 1 minus 0.5 is '0.50', and 0.5 more is 1 again. No step down is taken from the
  // lower limit, nor where it would end below 0, so 0.75 stays.
  test.each<[string, number | string, 'plus' | 'minus', number | string, object]>([
    ['nothing more to add', 9999, 'plus', 9999, {}],
    ['a half down', 1, 'minus', '0.50', { lowerLimit: 0.5, incrementAmt: 0.5 }],
    ['no further down', '0.50', 'minus', '0.50', { lowerLimit: 0.5, incrementAmt: 0.5 }],
    ['a half up', '0.50', 'plus', 1, { lowerLimit: 0.5, incrementAmt: 0.5 }],
    ['below one', 0.75, 'minus', 0.75, {}],
    ['at the lower limit', 1, 'minus', 1, { lowerLimit: 1 }],
    ['from an empty field', '', 'plus', 1, {}],
    ['from no number', NaN, 'plus', 1, {}],
  ])('%s: from %s by %s to %s', async (_, qty, button, then, setting) => {
    const input = await showQuantity(QtyInput, { qty, ...setting })
    expect(input.field.value).toBe(String(qty || ''))
    await input.tap(input[button])
    // `toBe` also compares the type, so '0.50' and 0.5 would not match.
    expect(input.host.qty).toBe(then)
    expect(input.field.value).toBe(String(then))
  })

  test('the minus button closes at the lower limit where the host wishes it', async () => {
    const input = await showQuantity(QtyInput, { qty: 1.5, lowerLimit: 1, shouldDisableMinus: true })
    // The button closes only once the limit is reached or passed: 1.5 is above 1, so one more step
    // down to 0.50 is taken.
    await input.tap(input.minus)
    expect([input.host.qty, input.minus.disabled]).toEqual(['0.50', true])
  })

  test('the host hears what the field shows, in the form of its screen', async () => {
    const edit = await showQuantity(QtyInput, { state: 'edit-inventory', qty: 3, inputType: 'br' })
    await edit.type('12.345')
    // The sixth key adds a third decimal, which is cut, so the text stays 12.34 and no sixth event
    // follows.
    expect(edit.told).toEqual([
      ['1', 'br'],
      ['12', 'br'],
      ['12.', 'br'],
      ['12.3', 'br'],
      ['12.34', 'br'],
    ])
    await edit.erase()
    await edit.leave()
    // Skips the five events from typing. Emptying and leaving together emit just one more.
    expect(edit.told.slice(5)).toEqual([[undefined, 'br']])

    const audit = await showQuantity(QtyInput, { state: 'annualAuditReview', qty: 3, inputType: 'br' })
    await audit.type('4')
    // On this screen the event carries only the quantity, without the input type.
    expect(audit.told).toEqual([['4']])

    const signs = await showQuantity(QtyInput, { qty: 3 })
    await signs.type('4')
    // On this screen no `qtyChanged` comes; the quantity reaches the parent through `update:qty`
    // alone.
    expect([signs.told, signs.host.qty]).toEqual([[], '4'])
  })

  test('a field that cannot be typed in keeps its quantity when it is left', async () => {
    const { host, leave, plus, minus } = await showQuantity(QtyInput, { disableAll: true })
    await leave()
    expect([host.qty, plus.disabled, minus.disabled]).toEqual([undefined, true, true])
  })
})

describe('the second quantity input', () => {
  // The limit decides how many whole digits fit: 12345.678 becomes 1234.67 without a `limit` prop,
  // but 12345.67 with 99999. Digits in excess are dropped, and the entry is not refused.
  test.each([
    ['12.345', '12.34', {}],
    ['007', '7', {}],
    ['.89', '0.89', {}],
    ['12345.678', '1234.67', {}],
    ['12345.678', '12345.67', { limit: 99999 }],
    ['600', '500', { limit: 500 }],
  ])('typing %s shows %s', async (typed, shown, setting) => {
    const { field, host, type, told } = await showQuantity(RefactoredQtyInput, { qty: '1234', ...setting })
    await type(typed)
    expect([field.value, String(host.qty), String(told.pop()![0])]).toEqual([shown, shown, shown])
  })

  // A step that is cut short gives a message: 0.5 - 1 ends at 0, and 9999 + 1 ends at 9999.99. At
  // 0 already, minus still emits 0, but shows nothing.
  test.each<[string, 'plus' | 'minus', number, number, number]>([
    ['keeps the decimals', 'minus', 2.3, 1.3, 0],
    ['ends at the lower limit', 'minus', 0.5, 0, 1],
    ['stays at the lower limit', 'minus', 0, 0, 0],
    ['ends at the upper limit', 'plus', 9999, 9999.99, 1],
  ])('%s: %s from %d to %d', async (_, button, qty, then, messages) => {
    const input = await showQuantity(RefactoredQtyInput, { qty, inputType: 'w' })
    await input.tap(input[button])
    expect([input.host.qty, input.told, toasts.length]).toEqual([then, [[then, 'w']], messages])
    expect(input.plus.disabled).toBe(then === 9999.99)
  })

  // Once the field is left, a price has two decimals, even a 0. A lone dot is no number and leaves
  // the field empty.
  test.each([
    ['5', '5.00'],
    ['1.', '1.00'],
    ['1.5', '1.50'],
    ['.1', '0.10'],
    ['0', '0.00'],
    ['.', ''],
  ])('a price typed as %s is left as %s', async (typed, left) => {
    const price = await showQuantity(RefactoredQtyInput, {
      inputType: 'priceQty',
      limit: 99999,
      hideButtons: true,
    })
    await price.type(typed)
    await price.leave()
    expect([price.field.value, price.plus]).toEqual([left, undefined])
  })

  test('an emptied price is told once', async () => {
    const price = await showQuantity(RefactoredQtyInput, { qty: '5.00', inputType: 'priceQty' })
    await price.erase()
    await price.leave()
    expect(price.told).toEqual([[undefined, 'priceQty']])
  })
})

test.each([QtyInput, RefactoredQtyInput])(
  'quantity input %#: only a number is a quantity, and it is raised to the lower limit when it is left',
  async (widget) => {
    const { host, field, leave, type, erase } = await showQuantity(widget, { lowerLimit: 1 })
    const left = async () => {
      await leave()
      return [host.qty, field.value]
    }
    // An untouched or emptied field, or one with a lone dot, has no quantity and is not raised to
    // the lower limit. Only the 0 typed last is a number, and becomes 1.
    expect(await left()).toEqual([undefined, ''])
    await type('7')
    await erase()
    expect(await left()).toEqual([undefined, ''])
    await type('.')
    expect(await left()).toEqual([undefined, ''])
    await type('0')
    expect(await left()).toEqual([1, '1'])
  },
)

test.each([QtyInput, RefactoredQtyInput])(
  'quantity input %#: the first digit can be corrected',
  async (widget) => {
    const { field, type, leave, host } = await showQuantity(widget, { qty: 100 })
    // Turns 100 into "00", which must not be shortened to "0", as the 5 would then make it 50.
    await edit(field, '', 0, 1)
    await edit(field, '5', 0, 0)
    expect(Number(host.qty)).toBe(500)
    await type('007.')
    await leave()
    expect(host.qty).toBe(7)
  },
)

test.each([QtyInput, RefactoredQtyInput])(
  'quantity input %#: what a scan added can be taken back',
  async (widget) => {
    const { host, minus } = await showQuantity(widget, { qty: 0, shouldDisableMinus: true })
    expect(minus.disabled).toBe(true)
    host.qty = 2
    await nextTick()
    expect(minus.disabled).toBe(false)
  },
)

test('a key pressed as soon as the field has the focus stays', async () => {
  const { field, host } = await showQuantity(QtyInput, { qty: 0 })
  field.focus()
  for (const key of '12') {
    field.dispatchEvent(new KeyboardEvent('keydown', { key }))
    await edit(field, key)
    // Gives timers from the focus or the key their turn before the next key. If one of them
    // selected the text again, only the 2 would be left.
    await settled()
  }
  expect(host.qty).toBe('12')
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
    if (!dialog) return
    await type(dialog.querySelector('input')!, cases)
    const newTotal = Number([...dialog.querySelectorAll('b')].pop()!.textContent)
    await answer(button)
    await settled()
    ends.forEach((end) => end())
    return { heard, newTotal }
  }

  test('three cases of 12 on top of 10 are 46, told once', async () => {
    const { host, told } = await showQuantity(QtyInput, {
      state: 'edit-inventory',
      qty: 10,
      inputType: 'sf',
      itemInfo,
    })
    expect(await addCases('sf', '3', 'ADD')).toMatchObject({ heard: [[46, 'sf'], 'complete'], newTotal: 46 })
    // 3 * 12 + 10 = 46. The total goes out as a broadcast, while the component's own event stays
    // silent, so `told` is empty.
    expect([host.qty, told]).toEqual([46, []])
    expect(await addCases('br', '3', 'ADD')).toBeUndefined()
  })

  test('cancelling, or leaving the screen, changes nothing', async () => {
    const { host, plus } = await showQuantity(QtyInput, { qty: 10, inputType: 'br', itemInfo, limit: 50 })
    expect(await addCases('br', '60', 'CANCEL')).toMatchObject({ heard: [] })
    // The single message belongs to the entry of 60 cases, which is above the limit of 50.
    // Cancelling adds none.
    expect([host.qty, plus.disabled, toasts.length]).toEqual([10, false, 1])
    broadcast('addMorePressed', 'br')
    await settled()
    await screens.go('edit-inventory')
    await settled()
    expect([host.qty, layers.length]).toEqual([10, 0])
  })

  test('without cases nothing is counted', async () => {
    const { host } = await showQuantity(QtyInput, { inputType: 'sf', itemInfo })
    // A dot counts as no cases here, just like an empty text and 0: the popup completes, and no
    // quantity is made up.
    for (const cases of ['', '.', '0'])
      expect(await addCases('sf', cases, 'ADD')).toMatchObject({ heard: ['complete'] })
    expect(host.qty).toBeUndefined()
  })

  test('the new quantity ends at the limit, and says so', async () => {
    const { host, plus } = await showQuantity(QtyInput, { qty: 10, inputType: 'sf', itemInfo, limit: 50 })
    // 4 * 12 + 10 = 58, so 8 are cut off to end at 50.
    await addCases('sf', '4', 'ADD')
    expect([host.qty, plus.disabled, toasts.at(-1)?.message]).toEqual([50, true, 'Maximum quantity reached'])
  })
})
