/*
 * Registers the feature-space screens as a side effect of being imported, and exports the loaders
 * of their translations. Each state ties a URL to a page and a controller. The state names must
 * match those in the module and rows files, since navigation goes by name.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { FSSFeatureConfirmationController } from './feature-confirmation/feature-confirmation.controller'
import ConfirmationPage from './feature-confirmation/feature-confirmation.vue'
import { FSSFeatureDetailsController } from './feature-details/feature-details.controller'
import DetailsPage from './feature-details/feature-details.vue'
import { ScanController } from './feature-details/scan.controller'
import ScanPage from './feature-details/scan.vue'
import { FSSHomeController } from './home/home.controller'
import HomePage from './home/home.vue'
import { FSSReadyToSetController } from './ready-to-set/ready-to-set.controller'
import ReadyToSetPage from './ready-to-set/ready-to-set.vue'
import { FSSViewAllFeaturesController } from './view-all-features/view-all-features.controller'
import ViewAllPage from './view-all-features/view-all-features.vue'

// Both detail states show the same page with the same controller and differ in their parameter:
// `id` is an item, as when a scan opens `fss-feature-details`, and `pid` comes with the plan
// state. The extra `item` segment keeps the two URLs apart. The two list screens turn caching off;
// the others leave it at the default.
routerHelper.configureStates([
  defineState('featureSpaceSales', {
    url: '/feature-space-sales',
    page: HomePage,
    controller: FSSHomeController,
  }),
  defineState('fss-feature-details-scan', {
    url: '/feature-space-sales/feature-details/scan',
    page: ScanPage,
    controller: ScanController,
  }),
  defineState('fss-feature-details', {
    url: '/feature-space-sales/feature-details/details/item/:id',
    page: DetailsPage,
    controller: FSSFeatureDetailsController,
  }),
  defineState('fss-feature-plan-details', {
    url: '/feature-space-sales/feature-details/details/:pid',
    page: DetailsPage,
    controller: FSSFeatureDetailsController,
  }),
  defineState('fss-feature-confirmation', {
    url: '/feature-space-sales/feature-confirmation?retRoute',
    page: ConfirmationPage,
    controller: FSSFeatureConfirmationController,
  }),
  defineState('fss-readytoset', {
    url: '/feature-space-sales/readytoset',
    cache: false,
    page: ReadyToSetPage,
    controller: FSSReadyToSetController,
  }),
  defineState('fss-viewallfeatures', {
    url: '/feature-space-sales/viewallfeatures',
    cache: false,
    page: ViewAllPage,
    controller: FSSViewAllFeaturesController,
  }),
])

/**
 * Vite expands this pattern at build time, so it has to stay a literal. Without the eager option
 * it yields a map from path to import function, and a locale file such as
 * `../translate/fss/locale-en.json` loads only when its function is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
