/*
 * Connects each downstock address to its page and controller, as a side effect of being imported.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { DownstockCategoryController } from './downstock-category.controller'
import CategoryPage from './downstock-category.vue'
import { DownstockMainController } from './downstock-main.controller'
import MainPage from './downstock-main.vue'
import { DownstockPartOneController } from './downstock-part-one.controller'
import PartOnePage from './downstock-part-one.vue'
import { DownstockPartTwoController } from './downstock-part-two.controller'
import PartTwoPage from './downstock-part-two.vue'

// The two lists aren't cached, so returning to one asks the back end again and finished work
// disappears. The two steps stay cached, and both name `downstockMain` as their beginning because
// they need a section object chosen from the lists.
routerHelper.configureStates([
  defineState('downstockMain', {
    cache: false,
    page: MainPage,
    controller: DownstockMainController,
  }),
  defineState('downstockCategory', {
    cache: false,
    page: CategoryPage,
    controller: DownstockCategoryController,
  }),
  defineState('downstockPartOne', {
    beginsAt: 'downstockMain',
    cache: 'always',
    page: PartOnePage,
    controller: DownstockPartOneController,
  }),
  defineState('downstockPartTwo', {
    beginsAt: 'downstockMain',
    cache: 'always',
    page: PartTwoPage,
    controller: DownstockPartTwoController,
  }),
])

/**
 * Without the eager option, Vite gives a loader function for each text file, so a language is
 * fetched only when its loader is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
