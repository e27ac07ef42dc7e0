/*
 * Registers the feature's screens, each with its page and controller. This happens as a side
 * effect of importing the module, which `load` in the feature module does. Both details states
 * share one page and controller, which tells them apart by the `pid` parameter: with it, one plan
 * is loaded, and without it, the features of the item `id`.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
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

routerHelper.configureStates([
  defineState('featureSpaceSales', {
    page: HomePage,
    controller: FSSHomeController,
  }),
  defineState('fss-feature-details-scan', {
    page: ScanPage,
    controller: ScanController,
  }),
  defineState('fss-feature-details', {
    page: DetailsPage,
    controller: FSSFeatureDetailsController,
  }),
  defineState('fss-feature-plan-details', {
    page: DetailsPage,
    controller: FSSFeatureDetailsController,
  }),
  defineState('fss-feature-confirmation', {
    page: ConfirmationPage,
    controller: FSSFeatureConfirmationController,
  }),
  defineState('fss-readytoset', {
    cache: false,
    page: ReadyToSetPage,
    controller: FSSReadyToSetController,
  }),
  defineState('fss-viewallfeatures', {
    cache: false,
    page: ViewAllPage,
    controller: FSSViewAllFeaturesController,
  }),
])

/**
 * Without the `eager` option, the glob gives a function for each translation file, which imports
 * it when called. The pattern is relative to this folder, so it has to change if the module moves.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
