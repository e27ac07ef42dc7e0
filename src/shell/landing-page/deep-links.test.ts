/*
 * Checks that a link waits for the associate's answer about unfinished work, and that even a huge
 * link is handled quickly. In the first test the link goes from `navigateToState` through an event
 * to `followLink`, with the real screens, cache and popup.
 */
import { expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { on } from '@/core/events'
import { topLayer, waits } from '@/core/overlays/layers'
import { routerHelper } from '@/core/screens/router-helper'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { followLink, navigateToState } from './deep-links'

test('a link during unsaved work is followed once the associate agrees', async () => {
  const controller = (screen: Screen) =>
    screen.unfinished({
      // The work never counts as finished, so leaving this screen has to bring up the question.
      isThere: () => true,
      ask: async () => (await $kvAdvPopup.show({ rightTap: () => true })) === true,
    })
  routerHelper.configureStates([
    { state: 'edit-inventory', config: { url: '/edit-inventory', page: {}, controller } },
  ])
  await screens.go('edit-inventory')
  on('swappedFromParentApp', (link) => followLink(link, { menus: [] }))
  const data = { parentAppName: 'Orders', parentAppData: { navToState: 'settings' } }

  navigateToState(`inventory://?dataFromParentApp=${encodeURIComponent(JSON.stringify(data))}`)
  // The question appears after the link's screen has loaded.
  await vi.waitFor(() => expect(topLayer()).toHaveProperty('props.buttons'))
  const { buttons } = topLayer()!.props as { buttons: { onTap: (event: Event) => void }[] }
  // While the question is open, no wait may be left and the former screen must still be in front.
  expect([waits.length, screens.front?.state]).toEqual([0, 'edit-inventory'])
  // The second button runs `rightTap`, whose true lets the associate leave.
  buttons[1]!.onTap(new Event('click'))
  await vi.waitFor(() => expect(screens.front?.state).toBe('settings'))
  expect([waits.length, appCache().has('parentAppData')]).toEqual([0, false])
})

test('a very long link doesn’t block the app', () => {
  const start = performance.now()
  // Repeated separators and empty names would expose parsing whose time grows with the square of
  // the length. The five links share the two seconds.
  for (const piece of ['?', '&', '?a', 'a=', '?a=&']) navigateToState(`inventory://${piece.repeat(20_000)}`)
  expect(performance.now() - start).toBeLessThan(2000)
})
