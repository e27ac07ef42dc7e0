/*
 * Mounts small components and compares what they show with the expected texts. Most get their
 * props directly from `show`, and a test then types, clicks or broadcasts as a screen would. The
 * footer's first case needs two real screens, because it is about which screen a broadcast belongs
 * to.
 */
import { h, nextTick, reactive } from 'vue'
import { describe, expect, test, vi } from 'vitest'
import { appScope, type Banner } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import { layers } from '@/core/overlays/layers'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import type { TextKey } from '@/core/text'
import ExpDateInput from '@/kit/fields/exp-date-input.vue'
import KvFooter from '@/kit/kv-footer.vue'
import AuditWeightCount from '@/kit/quantity/audit-weight-count.vue'
import OruCaseEachCalc from '@/kit/quantity/oru-case-each-calc.vue'
import { addScreen, answer, edit, enterStore, show, told, type } from '@/test-kit'
import DeptName from './departments/dept-name.vue'

const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map((found) => found.textContent!.trim())

describe('the footer', () => {
  test('keeps its texts until its own screen changes them', async () => {
    const [left, right, refreshed] = [vi.fn(), vi.fn(), vi.fn()]
    const props = reactive<{ leftButton: TextKey; rightButton: TextKey } & Record<string, unknown>>({
      leftButton: 'cancel',
      rightButton: 'save',
      leftAction: left,
      rightAction: right,
    })
    const built: Screen[] = []
    // The controller notes each screen as it is built, so `built[0]` is 'languages' and `built[1]`
    // is 'about'. Both footers share the same props.
    const config = { page: () => h(KvFooter, props), controller: (own: Screen) => void built.push(own) }
    addScreen('languages', config)
    addScreen('about', config)
    await enterStore()
    await screens.go('languages')
    props.rightButton = 'retry'
    await nextTick()
    const own = '[data-state=languages] button'
    // The changed prop alone doesn't alter the button, which still reads 'Save'.
    expect(texts(own)).toEqual(['Cancel', 'Save'])

    broadcast('refreshFooterText', { rightButtonActn: refreshed }, built[0]!)
    await nextTick()
    document.querySelectorAll<HTMLElement>(own).forEach((button) => button.click())
    // One click on each button: the left action ran once, the replaced right action never, and its
    // successor once. None of them was passed an argument.
    expect([left, right, refreshed].map((action) => action.mock.calls)).toEqual([[[]], [], [[]]])

    broadcast('refreshFooterText', { leftButton: '', rightButton: 'Enregistrer' }, built[0]!)
    await screens.go('about')
    // This is meant for the footer of 'about'. The one of 'languages' is still in the document and
    // must keep its texts.
    broadcast('refreshFooterText', { rightButton: 'retry' }, built[1]!)
    await nextTick()
    expect(texts(own)).toEqual(['', 'Enregistrer'])
  })

  test('shows at its right button that a request is running', async () => {
    await show(KvFooter, { leftButton: 'cancel', rightButton: 'save', disableRightBtn: true })
    const [cancel, save] = document.querySelectorAll('button')
    expect([cancel!.disabled, save!.disabled, !!save!.querySelector('.icon')]).toEqual([false, true, true])
  })
})

// After the equals sign come the full cases and the rest: 25.1 in packs of 12 are 2 cases and 1.1.
// Without a usable pack size everything counts as rest, and an unknown quantity reads as 0. For
// Tallis a single number follows.
test.each<[Banner, unknown, unknown, string]>([
  ['Korvo', 25, 12, '25 = 2 1'],
  ['Korvo', '25', '12', '25 = 2 1'],
  ['Korvo', 25.1, 12, '25.1 = 2 1.1'],
  ['Korvo', undefined, 12, '0 = 0 0'],
  ['Korvo', 7, 0, '7 = 0 7'],
  ['Korvo', 7, undefined, '7 = 0 7'],
  ['Tallis', 3.5, 12, '3.5 = 3'],
])('%s: %s with a case pack of %s reads "%s"', async (banner, qty, casePackQty, line) => {
  appScope.isKorvoOrTallis = banner
  await show(OruCaseEachCalc, { qty, casePackQty })
  expect(texts('.case-each')[0]!.replace(/\s+/g, ' ')).toBe(line)
})

describe('the expiration date', () => {
  const former = new Date(2026, 0, 5)
  const done = vi.fn()
  const cancel = vi.fn()

  async function ask(entry: string) {
    vi.clearAllMocks()
    const props = await show(ExpDateInput, {
      expDate: former,
      'onUpdate:expDate': (date?: Date) => (props.expDate = date),
    })
    broadcast('exp-date-popup', { done, cancel })
    await nextTick()
    const field = document.querySelector<HTMLInputElement>('.dialog input')!
    expect(field.value).toBe('01/05/26')
    await edit(field, '', 0, field.value.length)
    await type(field, entry)
    await answer('Done')
    return props
  }

  test('accepts an existing day', async () => {
    // Months count from 0 in a `Date`, so 11 below is December.
    const props = await ask('12/31/27')
    expect([props.expDate, layers.length]).toEqual([new Date(2027, 11, 31), 0])
    expect(document.querySelector('input')!.value).toBe('12/31/27')
    expect([done.mock.calls.length, cancel.mock.calls.length]).toEqual([1, 0])
    // Hiding the field also clears its date.
    broadcast('exp-date-hide')
    await nextTick()
    expect([props.expDate, document.querySelector('input')]).toEqual([undefined, null])
  })

  // One entry lacks leading zeros, one names a day that doesn't exist, one is empty and one has
  // only two parts. The popup stays open after each, so that the associate can correct it or
  // cancel.
  test.each(['2/3/25', '02/30/25', '', '01/25'])(
    '"%s" is refused, and the former date stays',
    async (entry) => {
      const props = await ask(entry)
      expect([props.expDate, layers.length]).toEqual([former, 1])
      expect(told()).toMatch(/^Enter a valid Expiration Date/)
      await answer('Cancel')
      expect([props.expDate, layers.length]).toEqual([former, 0])
      expect([done.mock.calls.length, cancel.mock.calls.length]).toEqual([0, 1])
    },
  )
})

test('weights are added up, and an invalid weight is refused', async () => {
  await show(AuditWeightCount, { itemDetails: { desc: 'Tomatoes' } })
  const field = document.querySelector('input')!
  const enter = async (weight: string) => {
    field.value = weight
    field.dispatchEvent(new Event('input'))
    await nextTick()
    // A weight is only taken over with the Enter key.
    field.dispatchEvent(new KeyboardEvent('keydown', { keyCode: 13 }))
    await nextTick()
    // The total, what is left in the field, and the number of elements marked as bad.
    return [texts('.figure')[0], field.value, texts('.bad').length]
  }
  expect(await enter('1.5')).toEqual(['1.5', '', 0])
  // An invalid weight leaves the total alone but empties the field. The next valid one removes the
  // mark.
  expect(await enter('abc')).toEqual(['1.5', '', 1])
  expect(await enter('2')).toEqual(['3.5', '', 0])
  // A decimal comma works like a point: 3.5 and 2.25 make 5.75.
  expect(await enter('2,25')).toEqual(['5.75', '', 0])
})

test('a department looks the same however the service writes it, even after its row has changed', async () => {
  const shown = await show(DeptName, { desc: '05 Frozen' })
  expect(texts('span')).toContain('5 Frozen')
  // The mounted component gets another department, now with the number in a prop of its own. A
  // name worked out only once, on mounting, would still read '5 Frozen'.
  Object.assign(shown, { nbr: 92, desc: 'Dry Goods' })
  await nextTick()
  expect(texts('span')).toContain('92 Dry Goods')
})
