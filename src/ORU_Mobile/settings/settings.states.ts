import type { StateDefinition } from '../core/screens/screen'
import { LanguagesController } from './languages.controller'
import LanguagesPage from './languages.vue'
import { SettingsController } from './settings.controller'
import SettingsPage from './settings.vue'

export const settingsStates: StateDefinition[] = [
  {
    state: 'settings',
    config: { url: '/settings', cache: false, page: SettingsPage, controller: SettingsController },
  },
  {
    state: 'languages',
    config: { url: '/languages', cache: false, page: LanguagesPage, controller: LanguagesController },
  },
]
