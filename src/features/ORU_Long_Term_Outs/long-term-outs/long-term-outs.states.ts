/*
 * Registers both screens with their page and controller as soon as the module is imported, and
 * exports the loaders of its translations.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
import { LongTermOutsDeptsController } from './long-term-outs-depts.controller'
import DeptsPage from './long-term-outs-depts.vue'
import { LongTermOutsMainController } from './long-term-outs-main.controller'
import MainPage from './long-term-outs-main.vue'

routerHelper.configureStates([
  defineState('longTermOutsDepts', {
    cache: false,
    page: DeptsPage,
    controller: LongTermOutsDeptsController,
  }),
  defineState('longTermOutsMain', {
    cache: false,
    page: MainPage,
    controller: LongTermOutsMainController,
  }),
])

/**
 * Maps each matching path to a function that imports it, so a language is loaded only when its
 * function is called.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
