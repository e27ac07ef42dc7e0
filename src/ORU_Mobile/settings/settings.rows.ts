/*
 * Plain data that maps the settings states to their controller paths; of the three, `languages`
 * alone needs a widget, the `Footer`.
 */
import type { FeatureRows } from '../core/app-module.constant'

export default {
  module: 'oru.settings',
  states: {
    settings: { controller: 'ORU_Mobile/settings/settings.controller', services: [], widgets: [] },
    about: { controller: 'ORU_Mobile/settings/about.controller', services: [], widgets: [] },
    languages: { controller: 'ORU_Mobile/settings/languages.controller', services: [], widgets: ['Footer'] },
  },
} satisfies FeatureRows
