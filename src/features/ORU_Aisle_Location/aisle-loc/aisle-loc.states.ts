/*
 * Registers the screens of this feature by joining each place name with its page and controller.
 * Registration is a side effect of importing the module, so it must be loaded before one of these
 * screens opens. The aisle and section screens share one page, so their controllers have to return
 * the same set of fields. The screens for aisles, sections, printing and setup name the zone
 * screen in beginsAt, while the flex item and unconfirmed modular screens name none.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { AisleLocAisleController } from './aisle-loc-aisle.controller'
import LocationsPage from './aisle-loc-list.vue'
import { flexItemController } from './aisle-loc-flex-item.controller'
import FlexItemPage from './aisle-loc-flex-item.vue'
import { AisleLocPrintController } from './aisle-loc-print.controller'
import PrintPage from './aisle-loc-print.vue'
import { AisleLocScanModController } from './aisle-loc-scan-mod.controller'
import ScanModPage from './aisle-loc-scan-mod_and_flex.vue'
import { AisleLocSectionController } from './aisle-loc-section.controller'
import { AisleLocSetupAddController } from './aisle-loc-setup-add.controller'
import SetupAddPage from './aisle-loc-setup-add.vue'
import { AisleLocSetupController } from './aisle-loc-setup.controller'
import SetupPage from './aisle-loc-setup.vue'
import { AisleLocUnconfirmedModController } from './aisle-loc-unconfirmed-mod.controller'
import UnconfirmedModPage from './aisle-loc-unconfirmed-mod.vue'
import { AisleLocZoneController } from './aisle-loc-zone.controller'
import ZonesPage from './aisle-loc-zone.vue'

/**
 * Most of these screens aren't cached, so that each visit shows what the store has now. Only the scans for a section
 * are kept until the associate returns.
 */
routerHelper.configureStates([
  defineState('aisleLocZone', {
    cache: false,
    startsAfresh: true,
    page: ZonesPage,
    controller: AisleLocZoneController,
  }),
  defineState('aisleLocAisle', {
    beginsAt: 'aisleLocZone',
    cache: false,
    page: LocationsPage,
    controller: AisleLocAisleController,
  }),
  defineState('aisleLocSection', {
    beginsAt: 'aisleLocZone',
    cache: false,
    page: LocationsPage,
    controller: AisleLocSectionController,
  }),
  defineState('aisleLocPrint', {
    beginsAt: 'aisleLocZone',
    cache: false,
    page: PrintPage,
    controller: AisleLocPrintController,
  }),
  defineState('aisleLocSetup', {
    beginsAt: 'aisleLocZone',
    cache: false,
    page: SetupPage,
    controller: AisleLocSetupController,
  }),
  defineState('aisleLocSetupAdd', {
    beginsAt: 'aisleLocZone',
    cache: false,
    page: SetupAddPage,
    controller: AisleLocSetupAddController,
  }),
  defineState('aisleLocScanMod', {
    beginsAt: 'aisleLocZone',
    page: ScanModPage,
    controller: AisleLocScanModController,
  }),
  defineState('aisleLocFlexItem', {
    cache: false,
    page: FlexItemPage,
    controller: flexItemController,
  }),
  defineState('aisleLocUnconfirmedMod', {
    cache: false,
    page: UnconfirmedModPage,
    controller: AisleLocUnconfirmedModController,
  }),
])

/**
 * Without the eager option, Vite turns this into a map from file path to a function that imports
 * the file, so a locale is loaded only when its function is called. The single star covers one
 * folder level under translate, and a new folder with a matching locale file is picked up without
 * a change here.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
