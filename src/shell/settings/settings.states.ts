/*
 * Importing this registers the settings, about and languages screens, each as a pair of page and
 * controller. The names are the keys of `places` in the settings module, where the addresses
 * stand. None is cached.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { AboutController } from './about.controller'
import AboutPage from './about.vue'
import { LanguagesController } from './languages.controller'
import LanguagesPage from './languages.vue'
import { SettingsController } from './settings.controller'
import SettingsPage from './settings.vue'

routerHelper.configureStates([
  defineState('settings', {
    cache: false,
    page: SettingsPage,
    controller: SettingsController,
  }),
  defineState('about', { cache: false, page: AboutPage, controller: AboutController }),
  defineState('languages', {
    cache: false,
    page: LanguagesPage,
    controller: LanguagesController,
  }),
])
