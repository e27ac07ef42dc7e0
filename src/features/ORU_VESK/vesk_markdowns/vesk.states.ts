/*
 * Ties each screen name of the markdown feature to its page and controller, and registers them as
 * a side effect of the import. One scanner page and controller serve three names, for markdown,
 * correction and waste entry, so these flows differ by the state that is open. Screens that define
 * `isAbout` are also cached, and tell by it which UPC they are about.
 */
import { defineState } from '@/core/screens/define-state'
import { routerHelper } from '@/core/screens/router-helper'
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

// Every name here must be a key of `places` in vesk.module.ts, which holds its address.
routerHelper.configureStates([
  defineState('vesk-single-markdown', {
    beginsAt: 'vesk-item-scanner',
    cache: 'always',
    // The UPC is a plain value, so two separately loaded objects for one item give the same
    // result, which the objects themselves would not. Without an item this gives undefined.
    isAbout: ({ item }) => item?.upc,
    page: SingleMarkdownPage,
    controller: VeskSingleMarkdown,
  }),
  defineState('vesk-item-scanner', {
    page: ItemScannerPage,
    controller: VeskItemScanner,
  }),
  defineState('vesk-printer-setup', {
    cache: 'always',
    // Only the markdown counts here: the same UPC with another `reprint` gives the same value.
    isAbout: ({ markdown }) => markdown?.item.upc,
    page: PrinterSetupPage,
    controller: VeskPrintSetup,
  }),
  defineState('vesk-get-price', {
    beginsAt: 'vesk-item-scanner',
    cache: 'always',
    // If there is no markdown, `?.` skips the rest of the chain too, so `.item.upc` is not read.
    isAbout: ({ markdown }) => markdown?.item.upc,
    page: GetPricePage,
    controller: VeskGetPriceController,
  }),
  defineState('vesk-reprint-last-label', {
    cache: 'always',
    page: ReprintLastLabelPage,
    controller: VeskReprintLastLabel,
  }),
  defineState('vesk-markdown-correction', {
    beginsAt: 'vesk-markdown-correction-scanner',
    cache: 'always',
    isAbout: ({ item }) => item?.upc,
    page: MarkdownCorrectionPage,
    controller: VeskMarkdownCorrection,
  }),
  defineState('vesk-markdown-correction-scanner', {
    page: ItemScannerPage,
    controller: VeskItemScanner,
  }),
  defineState('vesk-waste-entry-scan', {
    page: ItemScannerPage,
    controller: VeskItemScanner,
  }),
  defineState('vesk-waste-item-entry', {
    beginsAt: 'vesk-waste-entry-scan',
    cache: 'always',
    isAbout: ({ item }) => item?.upc,
    page: WasteItemEntryPage,
    controller: VeskWasteItemEntry,
  }),
  defineState('vesk-markdown-zero', {
    cache: 'always',
    page: MarkdownZeroPage,
    controller: VeskMarkdownZero,
  }),
  defineState('vesk-multiple-scan-item', {
    beginsAt: 'vesk-item-scanner',
    page: MultipleScanItemPage,
    controller: VeskMultipleScanItem,
  }),
])

/**
 * Without `eager`, each entry is a function that imports its file when called, so listing the
 * files loads none of them. The pattern must stay a literal, because Vite expands it at build
 * time.
 */
export const texts = import.meta.glob('../translate/*/locale-*.json')
