/*
 * Runs the cross reference screen against a simulated back end, made anew before each test with
 * its user and the English texts. One test counts the detail requests while an item is opened and
 * left again; the other checks that a failed chain leads back a single step, whichever way the
 * popup is closed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { layers } from '@/ORU_Mobile/core/overlays/layers'
import type { Vm } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { useLanguage } from '@/ORU_Mobile/core/text'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import type { ItemsInXRefController } from './items-in-xref.controller'
import './sales-floor-tool.module'

let backEnd: ReturnType<typeof simulatedBackEnd>

beforeEach(async () => {
  backEnd = simulatedBackEnd()
  Object.assign(user.getUser(), backEnd.user)
  await useLanguage('en')
})

test('rows whose details an opened item cancelled ask again once the list is back, failed ones do not', async () => {
  const { store, requests, spoilNext } = backEnd
  const { itemNbr } = store.items.find((item) => item.isInCrossReferenceChain)!
  await screens.go('items-in-xref', { itemNbr })
  const list = [...screens.alive].find(screens.isFront)!.screens[0]!.vm as Vm<typeof ItemsInXRefController>
  // The order matters: the first row's request fails, while those of rows 2 to 10 get no answer
  // and so are still under way when the item is opened.
  spoilNext({ status: 500 })
  for (let row = 2; row <= 10; row++) spoilNext('silence')
  const asked = () => requests.filter(({ url }) => url.endsWith('getOruItemInfoForUpc')).length
  await vi.waitFor(() => expect(asked()).toBe(10))

  const rows = list.chain.answer!
  await list.lookUpItem(rows[1]!.entry)
  await vi.waitFor(() => expect(asked()).toBe(11))
  await screens.back()
  await vi.waitFor(() => expect(rows.filter(({ details }) => details.answer)).toHaveLength(9))
  expect(rows[0]!.details.answer).toBeUndefined()
  // 10 at first, 1 for the opened item and 9 for the cancelled rows make 20; the failed row adds
  // none.
  expect(asked()).toBe(20)
})

test.each(['OK', 'the back key'])('a chain that cannot be had: %s leads back one step', async (key) => {
  const turn = () => new Promise((resolve) => setTimeout(resolve))
  await screens.go('main-sales-floor-tool')
  await screens.go('item-lookup')
  backEnd.spoilNext({ status: 500 })
  await screens.go('items-in-xref', { itemNbr: '1' })
  await vi.waitFor(() => expect(layers).toHaveLength(1))
  await turn()
  if (key === 'OK') {
    const { buttons } = layers[0]!.props as { buttons: { onTap: (tap: Event) => void }[] }
    buttons[0]!.onTap(new Event('click'))
  } else {
    await screens.back()
  }
  await turn()
  // Ending on main-sales-floor-tool would mean that the back key and the controller had each gone
  // back a step.
  expect([layers.length, screens.front?.state]).toEqual([0, 'item-lookup'])
})
