/*
 * Tells the app the addresses of the fresh production screens and how to load their code. The
 * names after a question mark are the parameters that the controllers read from `screen.params`.
 */
import { type FeatureModule } from '@/core/screens/place'

const places = {
  'fresh-production-department-selection': '/fresh-production-department-selection',
  'fresh-production-item-selection': '/fresh-production-item-selection?freshProductionCategoryId',
  'fresh-production-filter': '/fresh-production-filter?freshProductionCategoryId',
  'fresh-production-item-list-production': '/fresh-production-item-list-production',
  'fresh-production-item-production': '/fresh-production-item-production?selectedItem',
  'fresh-production-printer-setup': '/fresh-production-printer-setup',
  'fresh-production-planning-department-selection': '/fresh-production-planning-department-selection',
  'fresh-production-planning-item-selection':
    '/fresh-production-planning-item-selection?freshProductionCategoryId',
  'fresh-production-planning-item-list-production': '/fresh-production-planning-item-list-production',
  'fresh-production-planning-item-production': '/fresh-production-planning-item-production?selectedItem',
} as const

/**
 * The import runs only when `load` is called, so the controllers and pages aren't needed before
 * that.
 */
export default { places, load: () => import('./fresh-production.states') } satisfies FeatureModule

/**
 * Adds these places to the app's types, so a change of a name above shows up there as well.
 */
declare module '@/core/screens/place' {
  interface Features {
    'fresh-production': typeof places
  }
}
