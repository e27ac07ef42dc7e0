/*
 * Ties each settings state to its URL, page and controller.
 */
import type { StateDefinition } from '../core/screens/screen'
import { AboutController } from './about.controller'
import AboutPage from './about.vue'
import { LanguagesController } from './languages.controller'
import LanguagesPage from './languages.vue'
import { SettingsController } from './settings.controller'
import SettingsPage from './settings.vue'

/**
 * This is only exported data: importing it registers nothing by itself. The state names must match
 * those in the module and rows files, and `SettingsController` navigates by them.
 */
export const settingsStates: StateDefinition[] = [
  {
    state: 'settings',
    config: { url: '/settings', cache: false, page: SettingsPage, controller: SettingsController },
  },
  {
    state: 'about',
    config: { url: '/about', cache: false, page: AboutPage, controller: AboutController },
  },
  {
    state: 'languages',
    config: { url: '/languages', cache: false, page: LanguagesPage, controller: LanguagesController },
  },
]
