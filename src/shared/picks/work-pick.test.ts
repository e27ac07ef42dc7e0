/*
 * Runs the queue of pick popups on test screens, and one case on the single popup as well. `start`
 * queues items and returns the picks made so far, together with the functions that end them, so a
 * test can hold a pick open while it presses buttons or leaves the screen. The queue lives in its
 * module and outlasts a test, so a screen is entered anew before each one.
 */
import { nextTick, reactive } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { addScreen, answer, backEnd, edit, enterStore, reads, textInSight, told } from '@/tests/test-kit'
import { askForPick } from './pick-popup'
import { $workPickFlow } from './work-pick-flow'

beforeEach(async () => {
  await enterStore()
  addScreen('pickingMainKorvo')
  addScreen('item-lookup')
  await screens.go('pickingMainKorvo')
})

const itemNamed = (description: string) =>
  reactive({ description, upc: 7, acctDeptNbr: '92', numAndDesc: '', retail: '3.48', casePackQty: 12 })

/** Starts the flow for some items. The test decides when each pick ends. */
function start(...names: string[]) {
  const picked: [name: string, quantity: number][] = []
  const finish: ((isDone: boolean) => void)[] = []
  for (const name of names) {
    $workPickFlow.start({
      item: itemNamed(name),
      bin: ' - 001/002/003',
      quantity: 24,
      pick(quantity) {
        picked.push([name, quantity])
        // The pick stays open until the test calls its function. `finish[0]` ends the first pick,
        // whichever item it was for.
        return new Promise((resolve) => finish.push(resolve))
      },
    })
  }
  return { picked, finish }
}

/**
 * The first word after the popup's title, which is the item's name if that is a single word. It is
 * undefined if no such popup is open.
 */
const shown = () => /Pick - 001\/002\/003 *(\w+)/.exec(textInSight())?.[1]

test('items are picked one after the other, and a failed pick keeps its item on the screen', async () => {
  const { picked, finish } = start('Oats', 'Rice')
  // 24 pieces in packs of 12 are 2 cases and 0 single pieces. The department shows its number
  // only, as `numAndDesc` is still empty.
  await reads(/Oats.*\$ 3\.48.*UPC 7Dept 92.*24 = 2 0/)
  const field = document.querySelector<HTMLInputElement>('.dialog input')!
  await edit(field, '0', 0, 2)
  await answer('Pick')
  expect(told()).toBe('Please enter a quantity greater than zero')
  await edit(field, '5', 0, 1)
  await answer('Pick')
  // The second press comes while the first pick is still open, and must not make another.
  await answer('Pick')
  expect(picked).toEqual([['Oats', 5]])
  finish[0]!(false)
  await new Promise((resolve) => setTimeout(resolve))
  expect(shown()).toBe('Oats')

  await answer('Pick')
  // This is the second pick of Oats, as the first one failed. Rice follows only after the pause
  // between popups, hence the wait.
  finish[1]!(true)
  await vi.waitFor(() => expect(shown()).toBe('Rice'))
  await answer('Cancel')
  expect(picked).toHaveLength(2)
  expect(shown()).toBeUndefined()
})

test('a late reply doesn’t close the popup of the next item', async () => {
  const { finish } = start('Oats', 'Rice')
  await answer('Pick')
  broadcast('backKeyPressedModal')
  await vi.waitFor(() => expect(shown()).toBe('Rice'))
  // The popup of Oats is closed already, but its pick was still open. Its success may close only
  // its own popup, not the one for Rice.
  finish[0]!(true)
  await new Promise((resolve) => setTimeout(resolve))
  expect(shown()).toBe('Rice')
})

test('the department’s name appears as soon as it is loaded', async () => {
  const item = itemNamed('Oats')
  $workPickFlow.start({ item, quantity: 1, pick: async () => true })
  await reads('Dept 92')
  // The popup must show the caller's own record and not a copy, or this change would not appear.
  item.numAndDesc = '92 Dry Goods'
  await reads('Dept 92 Dry Goods')
})

test('the queue ends when the associate leaves the screen', async () => {
  start('Oats', 'Rice')
  await answer('Cancel')
  await screens.back()
  // Rice still waits for its pause to end. `start` has to stop that timer and empty the queue, or
  // Beans would be second in line and not open.
  start('Beans')
  await nextTick()
  expect(shown()).toBe('Beans')
})

test('an associate who has left the screen can pick again after coming back', async () => {
  start('Oats', 'Rice')
  await reads('Oats')
  vi.useFakeTimers()
  await screens.go('item-lookup')
  // A pause that began on leaving ends while the other screen is open. `openNext` must then drop
  // Rice instead of opening it.
  vi.runAllTimers()
  vi.useRealTimers()
  await screens.back()
  start('Beans')
  await nextTick()
  expect(shown()).toBe('Beans')
})

// The second entry wraps `onPick` in a pick that succeeds at once, so both kinds of popup take the
// same options.
test.each([
  ['a popup', askForPick],
  [
    'the queue of popups',
    ({ onPick, ...one }: Parameters<typeof askForPick>[0]) =>
      $workPickFlow.start({ ...one, pick: async (quantity) => (onPick(quantity), true) }),
  ],
])('%s waits for the news that an item is weighed, and asks again if they got lost', async (_, ask) => {
  const { upc, description } = backEnd.store.items.find(({ isVariableWeight }) => isVariableWeight)!
  const onPick = vi.fn()
  ask({ item: { upc, description }, quantity: 1, onPick })
  await reads(description)
  backEnd.spoilNext('silence', 'GetProductOffering')
  await edit(document.querySelector<HTMLInputElement>('.dialog input')!, '2.5', 0, 1)
  const pick = document.querySelector<HTMLElement>('.dialog footer button:last-child')!
  pick.click()
  await reads('Loading')
  expect(told()).toBeUndefined()
  // Without the answer, the item isn't known to be weighed, so 2.5 is refused like a fraction of a
  // piece. The second press asks again, and then 2.5 is picked.
  $kvServiceManager.loseAnswers()
  await vi.waitFor(() =>
    expect([told(), onPick.mock.calls]).toEqual(['Invalid Quantity: 2.5\nPieces are whole numbers', []]),
  )
  pick.click()
  await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull())
  expect(onPick.mock.calls).toEqual([[2.5]])
})
