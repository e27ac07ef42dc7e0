/*
 * Registers four of the feature's states, each with its address, page and controller, and hands
 * out the loaders of its translations. The registration is a side effect of importing the module,
 * so the states don't exist before that. Caching is off for each of them.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { AisleLocAisleController } from './aisle-loc-aisle.controller'
import AislesPage from './aisle-loc-aisle.vue'
import { AisleLocPrintController } from './aisle-loc-print.controller'
import PrintPage from './aisle-loc-print.vue'
import { AisleLocSectionController } from './aisle-loc-section.controller'
import SectionsPage from './aisle-loc-section.vue'
import { AisleLocZoneController } from './aisle-loc-zone.controller'
import ZonesPage from './aisle-loc-zone.vue'

/** Each visit shows what the store has now. */
routerHelper.configureStates([
  defineState('aisleLocZone', {
    url: '/AisleLocZone',
    cache: false,
    page: ZonesPage,
    controller: AisleLocZoneController,
  }),
  defineState('aisleLocAisle', {
    url: '/AisleLocAisle',
    cache: false,
    page: AislesPage,
    controller: AisleLocAisleController,
  }),
  defineState('aisleLocSection', {
    url: '/AisleLocSection',
    cache: false,
    page: SectionsPage,
    controller: AisleLocSectionController,
  }),
  defineState('aisleLocPrint', {
    url: '/AisleLocPrint',
    params: ['printOptions'],
    cache: false,
    page: PrintPage,
    controller: AisleLocPrintController,
  }),
])

/**
 * Vite turns the pattern into an object with one loader function for each matching file, so a
 * locale is fetched only when its loader is called. The pattern must stay a literal.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
