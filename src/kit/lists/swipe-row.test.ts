/*
 * Leads two swipe rows and a plain button through one series of taps and swipes, and checks after
 * each step which row is open and which actions ran. Each step starts from what the one before has
 * left, so their order matters.
 */
import { h, nextTick } from 'vue'
import { expect, test } from 'vitest'
import { show } from '@/tests/test-kit'
import SwipeRow from './swipe-row.vue'

const done: string[] = []
const button = (name: string) => h('button', { id: name, onClick: () => done.push(name) })
const row = (name: string) =>
  h(SwipeRow, { id: name, actions: [{ name: 'Print', onTap: () => done.push(`Print ${name}`) }] }, () =>
    button(`+${name}`),
  )

async function tap(which: string) {
  document.querySelector<HTMLElement>(which)!.click()
  await nextTick()
}

/**
 * No `touchend` is sent, so the row has to react to the move itself.
 */
async function swipe(which: string, across: number, down = 0) {
  const at = (name: string, clientX: number, clientY: number) =>
    document
      .querySelector(which)!
      .dispatchEvent(Object.assign(new Event(name), { touches: [{ clientX, clientY }] }))
  at('touchstart', 200, 200)
  at('touchmove', 200 + across, 200 + down)
  await nextTick()
}

test('one row is open at a time, and the tap that closes it does nothing else there', async () => {
  await show(() => [row('A'), row('B'), button('Finalize')])
  const open = () => [...document.querySelectorAll('.swipe-row.open')].map(({ id }) => id).join()

  // With 40 across, 30 down is too steep to count as a swipe, but 10 down is not. A tap on the
  // content of the open row only closes it, while a tap elsewhere also does its own work.
  for (const [act, isOpen, does] of [
    [() => tap('#A .handle'), 'A'],
    [() => tap('#B .handle'), 'B'],
    [() => swipe('#A', -40, 30), 'B'],
    [() => swipe('#A', -40, 10), 'A'],
    [() => tap('#\\+A'), ''],
    [() => tap('#\\+A'), '', '+A'],
    [() => swipe('#A', -40), 'A'],
    [() => swipe('#A', 40), ''],
    [() => swipe('#A', -40), 'A'],
    [() => tap('#\\+B'), '', '+B'],
    [() => tap('#B .handle'), 'B'],
    [() => tap('#Finalize'), '', 'Finalize'],
    [() => tap('#B .handle'), 'B'],
    [() => tap('#B .actions button'), '', 'Print B'],
  ] as const) {
    await act()
    // `splice(0)` empties the record, so each step only reports its own actions.
    expect([open(), done.splice(0).join()]).toEqual([isOpen, does ?? ''])
  }
})
