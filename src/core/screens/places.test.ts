import { test } from 'vitest'
import { SettingsController } from '@/shell/settings/settings.controller'
import SettingsPage from '@/shell/settings/settings.vue'
import { text } from '../text'
import { defineState } from './define-state'
import type { Screen } from './screen'
import { $stateLoader } from './state-loader'

/** The type check is the test: it fails if it accepts one of these lines. */
test('unknown screens, parameters and texts do not compile', () => {
  void (() => {
    const page = SettingsPage
    const controller = SettingsController
    // @ts-expect-error no such screen
    void $stateLoader.go('item-lokup')
    // @ts-expect-error no such parameter
    void $stateLoader.go('item-lookup', { ucp: '1' })
    // @ts-expect-error a screen without parameters
    void $stateLoader.go('settings', { upc: '1' })
    // @ts-expect-error no such text
    text('sav')
    // @ts-expect-error another screen's address
    defineState('settings', { url: '/about', page, controller })
    // @ts-expect-error a controller that lacks what the page shows
    defineState('settings', { url: '/settings', page, controller: () => ({ rows: [] }) })
    // @ts-expect-error a controller of another screen
    defineState('settings', { url: '/settings', page, controller: (_: Screen<'about'>) => controller(_) })
    // @ts-expect-error a live record that the state does not declare
    defineState('aisleLocPrint', { url: '/AisleLocPrint', page, controller })
  })
})
