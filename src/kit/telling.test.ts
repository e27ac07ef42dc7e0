/*
 * Checks how long short messages last: errors go at the associate's next step, warnings outlast
 * it, and the message of `leaveEmpty` appears on the screen behind and goes when that one is left.
 */
import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { $kvToastr, toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { addScreen, show, tap } from '@/tests/test-kit'
import Failed from './failed.vue'
import { $kvSearchBar } from './search-bar/show-search-bar'
import { leaveEmpty } from './telling'

/**
 * Toasts that are fading out are still in the list, so they are left out here.
 */
const shown = () => toasts.filter(({ isFading }) => !isFading).map(({ kind, message }) => [kind, message])

test('an error closes with the next scan, entry or try, but a warning about an unknown outcome stays', async () => {
  const askAgain = vi.fn()
  await show(() => h(Failed, { answer: { whyFailed: 'No answer', askAgain } }))
  const tries = [
    () => scanner.scanReceived('012345678905', 'LABEL-TYPE-UPCA'),
    () => tap('Try Again'),
    () => {
      void $kvSearchBar.showSearchBar()
      $kvSearchBar.getSearchBarInfo().searchBar!.submit()
    },
  ]
  for (const tryAgain of tries) {
    $kvToastr.error('Not on file')
    await tryAgain()
    // From the second round on, this also shows that the warning of the round before has gone.
    expect(shown()).toEqual([])
    $kvToastr.warning('12 oats: this may have been recorded')
    await tryAgain()
    expect(shown()).toHaveLength(1)
  }
  // Only one of the three tries taps the button, and each try is made twice.
  expect(askAgain).toHaveBeenCalledTimes(2)
})

test('the message that there is nothing to do is shown on the next screen', async () => {
  await show({ render: () => null })
  // Three screens are stacked, so leaving languages leads to settings, and about is still behind
  // it for the last step.
  for (const state of ['about', 'settings', 'languages'] as const) {
    addScreen(state)
    await screens.go(state)
  }
  await leaveEmpty('noAppsText')
  expect(screens.front!.state).toBe('settings')
  expect(shown()).toEqual([['info', 'No apps to display']])
  await screens.back()
  await vi.waitFor(() => expect(shown()).toEqual([]))
})
