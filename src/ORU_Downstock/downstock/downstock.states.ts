/*
 * Registers the downstock screens with the router when it is imported, and offers their
 * translations as `texts`. The URLs narrow from the department to the category and on to the
 * section, and the last two screens also take the section itself.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { DownstockCategoryController } from './downstock-category.controller'
import CategoryPage from './downstock-category.vue'
import { DownstockMainController } from './downstock-main.controller'
import MainPage from './downstock-main.vue'
import { DownstockPartOneController } from './downstock-part-one.controller'
import PartOnePage from './downstock-part-one.vue'
import { DownstockPartTwoController } from './downstock-part-two.controller'
import PartTwoPage from './downstock-part-two.vue'

// Both parts name `section` under `params` because it is a whole object and not text for the
// address. Part one writes its marks onto that object and passes it on, so the two declarations
// have to stay alike.
routerHelper.configureStates([
  defineState('downstockMain', {
    url: '/downstock',
    cache: false,
    page: MainPage,
    controller: DownstockMainController,
  }),
  defineState('downstockCategory', {
    url: '/downstock/category?deptNbr&reloadDept',
    cache: false,
    page: CategoryPage,
    controller: DownstockCategoryController,
  }),
  defineState('downstockPartOne', {
    url: '/downstock/part-one?deptNbr&categoryNbr&sectionNbr',
    params: ['section'],
    cache: false,
    page: PartOnePage,
    controller: DownstockPartOneController,
  }),
  defineState('downstockPartTwo', {
    url: '/downstock/part-two?deptNbr&categoryNbr&sectionNbr',
    params: ['section'],
    cache: false,
    page: PartTwoPage,
    controller: DownstockPartTwoController,
  }),
])

/**
 * The path is relative to this folder, and each match is a function that loads its locale when
 * called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
