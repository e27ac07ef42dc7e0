import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { VeskItemScanner } from './vesk-item-scanner/vesk-item-scanner.controller'
import ItemScannerPage from './vesk-item-scanner/vesk-item-scanner.vue'
import { VeskMarkdownZero } from './vesk-markdown-zero/vesk-markdown-zero.controller'
import MarkdownZeroPage from './vesk-markdown-zero/vesk-markdown-zero.vue'
import { VeskWasteItemEntry } from './vesk-waste-entry-item/vesk-waste-entry-item.controller'
import WasteItemEntryPage from './vesk-waste-entry-item/vesk-waste-entry-item.vue'

routerHelper.configureStates([
  defineState('vesk-waste-entry-scan', {
    url: '/vesk-waste-entry-scan',
    page: ItemScannerPage,
    controller: VeskItemScanner,
  }),
  defineState('vesk-waste-item-entry', {
    url: '/vesk-waste-item-entry',
    params: ['item'],
    page: WasteItemEntryPage,
    controller: VeskWasteItemEntry,
  }),
  defineState('vesk-markdown-zero', {
    url: '/vesk-markdown-zero',
    page: MarkdownZeroPage,
    controller: VeskMarkdownZero,
  }),
])

export const texts = import.meta.glob('../translate/*/locale-*.json')
