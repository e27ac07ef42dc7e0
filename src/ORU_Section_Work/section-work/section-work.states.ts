import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { SectionWorkCatgController } from './section-work-catg.controller'
import CatgPage from './section-work-catg.vue'
import { SectionWorkCheckModController } from './section-work-check-mod.controller'
import CheckModPage from './section-work-check-mod.vue'
import { SectionWorkMainController } from './section-work-main.controller'
import MainPage from './section-work-main.vue'
import { SectionWorkStartController } from './section-work-start.controller'
import StartPage from './section-work-start.vue'

routerHelper.configureStates([
  defineState('sectionWorkDepts', {
    url: '/sectionWorkDepts',
    page: MainPage,
    controller: SectionWorkMainController,
  }),
  defineState('sectionWorkCatg', {
    url: '/sectionWorkCatg?deptNbrs&deptPicks&huntsCount&sectionID',
    cache: false,
    page: CatgPage,
    controller: SectionWorkCatgController,
  }),
  defineState('sectionWorkScanAL', {
    url: '/sectionWorkScanAL?section&aisleLoc',
    page: StartPage,
    controller: SectionWorkStartController,
  }),
  defineState('sectionWorkCheckMod', {
    url: '/sectionWorkCheckMod?section&aisleLoc',
    page: CheckModPage,
    controller: SectionWorkCheckModController,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
