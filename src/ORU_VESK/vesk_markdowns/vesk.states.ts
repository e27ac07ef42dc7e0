/*
 * Registers the markdown screens with the router as a side effect of being loaded, pairing each
 * state with its url, its Vue page and its controller. Three states share the item scanner's page
 * and controller, so whatever sets them apart has to come from the state that is open and not from
 * what is registered for it. Where a state lists params, those are the names of the values that go
 * with it. The module's only export is a map of loaders for the translations, which has no part in
 * the registration.
 */
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { defineState } from '@/ORU_Mobile/core/screens/define-state'
import { VeskGetPriceController } from './vesk-get-price/vesk-get-price.controller'
import GetPricePage from './vesk-get-price/vesk-get-price.vue'
import { VeskItemScanner } from './vesk-item-scanner/vesk-item-scanner.controller'
import ItemScannerPage from './vesk-item-scanner/vesk-item-scanner.vue'
import { VeskMarkdownCorrection } from './vesk-markdown-correction/vesk-markdown-correction.controller'
import MarkdownCorrectionPage from './vesk-markdown-correction/vesk-markdown-correction.vue'
import { VeskMarkdownZero } from './vesk-markdown-zero/vesk-markdown-zero.controller'
import MarkdownZeroPage from './vesk-markdown-zero/vesk-markdown-zero.vue'
import { VeskMultipleScanItem } from './vesk-multiple-scan-item/vesk-multiple-scan-item.controller'
import MultipleScanItemPage from './vesk-multiple-scan-item/vesk-multiple-scan-item.vue'
import { VeskPrintSetup } from './vesk-printer-setup/vesk-printer-setup.controller'
import PrinterSetupPage from './vesk-printer-setup/vesk-printer-setup.vue'
import { VeskReprintLastLabel } from './vesk-reprint-last-label/vesk-reprint-last-label.controller'
import ReprintLastLabelPage from './vesk-reprint-last-label/vesk-reprint-last-label.vue'
import { VeskSingleMarkdown } from './vesk-single-markdown/vesk-single-markdown.controller'
import SingleMarkdownPage from './vesk-single-markdown/vesk-single-markdown.vue'
import { VeskWasteItemEntry } from './vesk-waste-entry-item/vesk-waste-entry-item.controller'
import WasteItemEntryPage from './vesk-waste-entry-item/vesk-waste-entry-item.vue'

routerHelper.configureStates([
  defineState('vesk-single-markdown', {
    url: '/vesk-single-markdown',
    params: ['item'],
    page: SingleMarkdownPage,
    controller: VeskSingleMarkdown,
  }),
  defineState('vesk-item-scanner', {
    url: '/vesk-item-scanner',
    page: ItemScannerPage,
    controller: VeskItemScanner,
  }),
  defineState('vesk-printer-setup', {
    url: '/vesk-printer-setup',
    params: ['markdown', 'reprint'],
    page: PrinterSetupPage,
    controller: VeskPrintSetup,
  }),
  defineState('vesk-get-price', {
    url: '/vesk-get-price',
    params: ['markdown'],
    page: GetPricePage,
    controller: VeskGetPriceController,
  }),
  defineState('vesk-reprint-last-label', {
    url: '/vesk-reprint-last-label',
    page: ReprintLastLabelPage,
    controller: VeskReprintLastLabel,
  }),
  defineState('vesk-markdown-correction', {
    url: '/vesk-markdown-correction',
    params: ['item'],
    page: MarkdownCorrectionPage,
    controller: VeskMarkdownCorrection,
  }),
  defineState('vesk-markdown-correction-scanner', {
    url: '/vesk-markdown-correction-scanner',
    page: ItemScannerPage,
    controller: VeskItemScanner,
  }),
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
  defineState('vesk-multiple-scan-item', {
    url: '/vesk-multiple-scan-item',
    params: ['markdown'],
    page: MultipleScanItemPage,
    controller: VeskMultipleScanItem,
  }),
])

/**
 * Without the eager option the glob gives an object from path to import function, so no
 * translation is fetched until its function is called. The pattern is relative to this folder and
 * has to stay a literal, because Vite resolves it at build time.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
