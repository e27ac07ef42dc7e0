/*
 * Maps each screen's name to its address and to the records handed over with it, purely as types:
 * nothing here runs, and the imports vanish when compiled, so naming a feature's type doesn't load
 * the feature. An entry is either the address alone or a pair of the address and an object type.
 * The `url` and `params` of a `defineState` call repeat the same facts at run time, as for
 * `managePallet`, so both places have to change together.
 */
import type { FoundBins } from '@/ORU_Binning/binning/bin-list-search.controller'
import type { ItemToMove } from '@/ORU_Binning/binning/move-item-bin-list.controller'
import type { FreshFreightResult } from '@/ORU_Backroom_Tool/services/adapters/backroomTool-adapter.service'
import type { PrintOptions } from '@/ORU_Aisle_Location/aisle-loc/aisle-location'
import type { OutNotScannedItem } from '@/ORU_Section_Work/services/adapters/sectionWork-adapter.service'
import type { SectionBatch } from '@/ORU_Aisle_Location/aisle-loc/aisle-loc-scan-mod.controller'
import type { SectionTab } from '@/ORU_Aisle_Location/aisle-loc/section-content/side'
import type { Pallet } from '@/ORU_Aisle_Location/services/adapters/aisleLocation-adapter.service'
import type { DownstockSection } from '@/ORU_Downstock/services/adapters/downstock-adapter.service'
import type {
  AisleInHand,
  ModularDeptEntry,
  SectionInHand,
  ZoneInHand,
} from '@/ORU_Mobile/services/commonAisleServices.service'
import type { FilterDept } from '@/ORU_Mobile/services/filter.service'
import type { PalletDetails, PalletPlace } from '@/ORU_Mobile/services/pallet-steps'
import type { WantedResults } from '@/ORU_Overstock_Audit/overstock-audit/results/result-row'
import type { LabelledItem } from '@/ORU_Printing/printing/printing-labels/labels'
import type { ItemOnScreen } from '@/ORU_Sales_Floor_Tool/sales-floor-tool/item-on-screen/item-on-screen'
import type { PrecountAssignmentLocation } from '@/ORU_Inventory_Audit/annual-audit/assign-precount/assignment'
import type { AuditedPrecount } from '@/ORU_Inventory_Audit/annual-audit/precount-view/audited-precount'
import type { CountDetails } from '@/ORU_Inventory_Audit/annual-audit/precount-view/count-details'
import type { CounterErrors } from '@/ORU_Inventory_Audit/services/progress.operations'
import type { PrecountLabel } from '@/ORU_Inventory_Audit/annual-audit/precount-view/following-precounts/precount-label'
import type { AuditTask } from '@/ORU_Inventory_Audit/services/adapters/audit-task'
import type { ModularToPrint } from '@/ORU_Widgets_Components/widgets/mod-print/print-mod-label.service'
import type { Reprint } from '@/ORU_VESK/vesk_markdowns/services/print-label'
import type {
  Markdown,
  MarkdownItem,
  MarkdownOfUnits,
} from '@/ORU_VESK/vesk_markdowns/services/vesk-markdown-item.service'

/**
 * Every screen of the app, also those still to be built: its name, and its address with the parameters that the
 * address carries. A list adds the records that are handed over live; `object` stands until the record has a type.
 * Whoever builds a screen corrects its line, and the compiler names everybody whom that concerns.
 */
export interface Places {
  /**
   * An address alone means that there is nothing to hand over besides what stands after its
   * question mark, which here is nothing.
   */
  landingPage: '/landingPage'
  settings: '/settings'
  about: '/about'
  languages: '/languages'
  sendFeedback: '/sendFeedback'
  visualMerch: '/visualMerch'
  /**
   * The address says nothing of the list, so whoever opens the screen has to hand it over. It is
   * readonly: the screen may not change the caller's list in place.
   */
  deptsFilter: ['/deptsFilter', { deptsToFilter: readonly FilterDept[] }]

  'videos-playlist-selection': '/videos-playlist-selection'
  'videos-video-selection': '/videos-video-selection?playlistId'
  'videos-video-player': '/videos-video-player?playlistId&videoId'

  'main-sales-floor-tool': '/main-sales-floor-tool'
  'item-lookup': '/item-lookup?upc&editMode&success'
  'sw-item-lookup': '/sw-item-lookup?upc&editMode&success&shouldPrint&isFoF'
  'items-in-xref': '/items-in-mod?itemNbr'
  'vml-item-reprint': '/vml-item-reprint?itemNbr'
  'manual-order-main': [
    '/manual-order-main?itemNbr&desc&casePackQty&deptNbr&maxOrderableQty&isOrderable&outType&isOut',
    { item: ItemOnScreen },
  ]
  'create-local-70-type': '/create-local-70-type?UPC&vendorId'
  'create-local-70-type-vendor': '/create-local-70-type-vendor?vendor'

  'sales-floor-tool': '/sales-floor-tool'
  'sales-floor-tool.activities-dept-list': '/sales-floor-tool/activities-dept-list'
  /**
   * The department goes into the address as text, so a number has to be parsed again by the screen
   * that reads it.
   */
  activities: '/activities?dept'
  'multi-sku-counts': '/multi-sku-counts?dept'
  'activities-dept-item-list': '/activities-dept-item-list?dept'
  'activities-bin-search': '/activities-bin-search?binSearchStr'
  'counts-on-demand-dept-list': '/counts-on-demand-dept-list'
  'edit-inventory': '/edit-inventory?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason&isFoF&scannedGets&isSipc&allowZeroOh'
  'edit-inventory-tallis-and-intl': '/edit-inventory-tallis-and-intl?upc&isItemCounted&countedQty&deptNbr&alwaysSaveSalesFloorOnUpdate&applicationName&isScanned&countReason'

  managerApprovalsDepts: '/managerApprovalsDepts'
  /**
   * The same string is the `url` in `manager-approvals.states.ts`. A parameter added, renamed or
   * dropped in one has to follow in the other.
   */
  managerApprovalsMain: '/managerApprovalsMain?deptNbr&deptQty&deptName'

  'printer-setup': ['/printer-setup?labelContext&labelId&modItem', { itemInfo: LabelledItem }]
  'print-signs': '/print-signs'
  'batch-queue': '/batch-queue?state&upc'
  'print-mod-label': ['/print-mod-label', { modular: ModularToPrint }]

  /**
   * Name and address differ in the case of the first letter in this group, so an address can't be
   * taken over as a name.
   */
  aisleLocZone: '/AisleLocZone'
  /**
   * From here the screens go down level by level, and each gets the record of the level above: the
   * aisles get their zone, the sections their aisle, and the setup its section.
   */
  aisleLocAisle: ['/AisleLocAisle', { zone: ZoneInHand }]
  aisleLocSection: ['/AisleLocSection', { aisle: AisleInHand }]
  /**
   * `tab` tells which part of the section is meant, and goes along with the section's record
   * instead of in the address.
   */
  aisleLocSetup: ['/AisleLocSetup', { section: SectionInHand; tab: SectionTab }]
  aisleLocSetupAdd: ['/AisleLocSetupAdd', { section: SectionInHand; pallets: Pallet[] }]
  aisleLocPrint: ['/AisleLocPrint', { printOptions: PrintOptions }]
  /**
   * Name and address have little in common here. Look the screen up by its name, and copy the
   * address letter by letter where it is needed.
   */
  aisleLocUnconfirmedMod: ['/UnconfimredMod', { department: ModularDeptEntry }]
  /**
   * The type itself stands in the second place, not an object around it: the fields of
   * `SectionBatch` are the parameters. A field added to that type becomes a parameter of this
   * screen.
   */
  aisleLocScanMod: ['/AisleLocScanMod', SectionBatch]
  /**
   * `itemNbr` and `noManConf` are plain values, yet they are handed over live like records.
   * Someone who builds only the address leaves both out.
   */
  aisleLocFlexItem: ['/flex-item?oldMods&dept&nbr&desc&itemType', { itemNbr: string; noManConf: boolean }]

  binningEnterBin: '/binningEnterBin'
  binningMain: '/binningMain?sgln'
  /**
   * `NavToState` starts with a capital, unlike its neighbours. Parameter names are keys, so
   * callers have to spell it in just this way.
   */
  binListSearch: ['/binListSearch?binList&pageTitle&NavToState&upc', { binListObject: FoundBins }]
  /**
   * `binListObject` is an `ItemToMove` here but `FoundBins` one line above. The shared name
   * doesn't make the records interchangeable.
   */
  moveItemBinList: ['/moveItemBinList?binList', { binListObject: ItemToMove }]
  'start-binning': '/start-binning?success'
  'select-pallet': '/start-binning/?palletID'
  'multi-bin-select': '/bin-select?palletID'

  auditingDepts: '/auditingDepts'
  auditingBins: '/auditingBins?deptNbr'
  auditingMain: '/auditingMain?sgln'

  backroomToolStart: '/backroomToolStart'
  backroomToolDepts: '/backroomToolDepts'
  backroomToolBins: '/backroomToolBins?deptNbr'
  /**
   * A long address of plain values: besides the department it carries the place, in `zone`,
   * `aisle` and `section`, and the way back in `backState`.
   */
  backroomToolSwBins: '/backroomToolSwBins?deptNbr&backState&desc&sectionID&zone&aisle&section'
  backroomToolMain: '/backroomToolMain?sgln&sensitivityLevel&backState&binName&inlsgln&view&binType&packingLevel'
  /**
   * Only the UPC is in the address, which also goes by another name than the screen; the result of
   * the search comes as a live record.
   */
  backroomFreshMain: ['/new-fresh-main?upc', { oruItem: FreshFreightResult }]
  'backroom-tool-picks': '/backroom-tool-picks?sgln'

  pickingDepts: '/pickingDepts'
  pickingBins: '/pickingBins?deptNbr'
  pickingMainTallis: '/pickingMainTallis?sgln&sensitivityLevel'
  /**
   * Takes the two parameters of `pickingMainTallis` and a title as well, so parameters made for
   * that screen lack `pageTitle` here.
   */
  pickingMainKorvo: '/pickingMainKorvo?sgln&sensitivityLevel&pageTitle'

  managePalletSearch: '/managePalletSearch'
  /**
   * The two parts work together: `palletId` says which pallet is meant, and `pallet` spares a call
   * when the caller has just read it. `ManagePalletController` clears the record after taking it,
   * so that a screen built anew doesn't show an old state.
   */
  managePallet: ['/managePallet?palletId', { pallet: PalletDetails }]
  createPallet: ['/createPallet', { location: PalletPlace }]
  /**
   * There is no pallet number in the address, so the screen knows its target only from the record.
   * `ManagePalletController` hands over the details of its last answer, which are undefined until
   * the pallet has been read.
   */
  combinePallet: ['/combinePallet', { target: PalletDetails }]

  /**
   * The name speaks of an audit and the address of a count; both mean this one screen.
   */
  palletAuditCategory: '/palletCountCategory'
  palletCountLocation: '/palletCountLocations?catNbr&catDesc'
  palletCountPallets: '/palletCountPallets?sgln&deptNbrs&allDepts'

  overstockAuditMain: '/overstockAudit'
  overstockAuditResults: '/overstockAuditResults'
  overstockAuditCatResults: ['/overstockAuditCatResults', { wanted: WantedResults }]
  /**
   * `wanted` needs `catgNbrs` here on top of what `overstockAuditCatResults` takes under the same
   * name. A value for this screen fits that one too, but not the other way round.
   */
  overstockAuditItemView: [
    '/overstockAuditItemView',
    { wanted: WantedResults & { catgNbrs: readonly string[] } },
  ]

  sectionWorkDepts: '/sectionWorkDepts'
  sectionWorkCatg: '/sectionWorkCatg?deptNbrs&deptPicks&huntsCount&sectionID'
  sectionWorkScanAL: '/sectionWorkScanAL?section&aisleLoc'
  sectionWorkCheckMod: '/sectionWorkCheckMod?section&aisleLoc'
  sectionWorkTopStock: '/sectionWorkTopStock'
  sectionWorkStockShelf: '/sectionWorkStockShelf'
  sectionWorkItemsNotfit: '/sectionWorkItemsNotfit'
  sectionWorkReturnOverstock: '/sectionWorkReturnOverstock'
  sectionWorkScanOuts: '/sectionWorkScanOuts?section'
  /**
   * The section and `isBulk` are in the address, while the items that were not scanned are handed
   * over as a list of records.
   */
  sectionWorkOutsNotScanned: ['/sectionWorkOutsNotScanned?section&isBulk', { outs: OutNotScannedItem[] }]

  'price-changes-departments': '/price-changes-departments'
  'price-changes-aisles': '/price-changes-aisles?deptNum&deptName'
  'price-changes-pre-work-tab': '/price-changes-pre-work-tab?deptNum&aisle&aisleZone'
  'price-changes-print-tab': '/price-changes-print-tab?deptNum&aisle&aisleZone'
  'price-changes-financial-count': '/price-changes-financial-count?item&isScanCountItem&isSipc'
  'price-changes-reprint': '/price-changes-reprint'
  'price-changes-printer-setup': [
    '/price-changes-printer-setup?retailGroupDescription',
    { whenSettled: () => void },
  ]
  'price-changes-store-initiated-landing': '/price-changes-store-initiated-landing?upc&tpaRejectionReason&storeClearanceRejectionReason'
  'price-changes-store-initiated-creation': '/price-changes-store-initiated-creation?priceChangeType&pricingEventNumber&upc'
  'price-changes-store-initiated-review': '/price-changes-store-initiated-review?startDate&endDate&upc&sipcDescription&xrefIsAligned'
  'price-changes-clearance-tool-activities': '/price-changes-clearance-tool-activities?deptNum&deptName'

  'vesk-item-scanner': '/vesk-item-scanner'
  'vesk-single-markdown': ['/vesk-single-markdown', { item: MarkdownItem }]
  'vesk-get-price': ['/vesk-get-price', { markdown: Markdown }]
  'vesk-printer-setup': ['/vesk-printer-setup', { markdown: Markdown; reprint: Reprint }]
  'vesk-reprint-last-label': '/vesk-reprint-last-label'
  'vesk-multiple-scan-item': ['/vesk-multiple-scan-item', { markdown: MarkdownOfUnits }]
  'vesk-markdown-correction-scanner': '/vesk-markdown-correction-scanner'
  'vesk-markdown-correction': ['/vesk-markdown-correction', { item: MarkdownItem }]
  'vesk-waste-entry-scan': '/vesk-waste-entry-scan'
  'vesk-waste-item-entry': ['/vesk-waste-item-entry', { item: MarkdownItem }]
  'vesk-markdown-zero': '/vesk-markdown-zero'

  /**
   * The slashes in these addresses suggest a nesting, but the names stay flat: `downstockCategory`
   * is an entry of its own beside `downstockMain`.
   */
  downstockMain: '/downstock'
  downstockCategory: '/downstock/category?deptNbr&reloadDept'
  downstockPartOne: ['/downstock/part-one?deptNbr&categoryNbr&sectionNbr', { section: DownstockSection }]
  /**
   * Takes exactly what `downstockPartOne` takes, so the same parameters can be passed on from the
   * one to the other.
   */
  downstockPartTwo: ['/downstock/part-two?deptNbr&categoryNbr&sectionNbr', { section: DownstockSection }]

  outScannerMain: '/outScannerMain'
  outScannerReport: '/outScannerReport'

  longTermOutsDepts: '/longTermOutsDepts'
  /**
   * `long-term-outs.states.ts` has the same address. The screen gets the number of outs along with
   * the department, as text.
   */
  longTermOutsMain: '/longTermOutsMain?deptNbr&numOuts'

  /**
   * The `state` of these audit addresses is a parameter like any other, not the name of a router
   * state. Some entries write `state&view` and others `view&state`: query parameters go by name,
   * so the order makes no difference.
   */
  startAnnualAudit: '/startAnnualAudit?state'
  annualSelectPrecount: '/annualSelectPrecount'
  /**
   * The tasks are readonly, so the screen must build a new list if it wants another order or
   * selection.
   */
  annualPrecountScanAisle: ['/annualPrecountScanAisle?fixtureType&view', { precounts: readonly AuditTask[] }]
  annualPrecountScanItem: ['/annualPrecountScanItem?fixtureType', { place: PrecountAssignmentLocation }]
  annualAuditDepartment: '/annualAuditDepartment?view&state'
  /**
   * As with `aisleLocScanMod`, the fields of `AuditedPrecount` are the parameters themselves, next
   * to `view` and `state` from the address. A field of that type with one of these two names would
   * clash.
   */
  annualAuditReview: ['/annualAuditReview?view&state', AuditedPrecount]
  annualAuditFixtures: '/annualAuditFixtures?view&state'
  annualAuditAisleLoc: '/annualAuditAisleLoc?view&state&fixtureType'
  annualAuditCountAudit: '/annualAuditCountAudit?dept&deptDesc&view&state'
  annualAuditLocation: '/annualAuditLocation?dept&deptDesc&state&view&locationType'
  annualAuditScanItem: '/annualAuditScanItem?state&view'
  annualAuditMAPM: '/annualAuditMAPM?view&state&percentage1&percentage2'
  annualAuditRecountEval: '/annualAuditRecountEval?view&state'
  annualAuditNotCounted: '/annualAuditNotCounted?state&view'
  annualAuditInventoryStatusZone: '/annualAuditInventoryStatusZone?state&percentage'
  annualAuditInventoryStatusTag: '/annualAuditInventoryStatusTag?tag&zoneid&zone'
  annualAuditInventoryPrep: '/annualAuditInventoryPrep'
  annualAuditInventoryPrepDetail: '/annualAuditInventoryPrepDetail?view&fixtureType&state'
  annualAuditInventoryCounterDetail: ['/annualAuditInventoryCounterDetail?state', { counter: CounterErrors }]
  /**
   * Shares the `counter` record with `annualAuditInventoryCounterDetail`, so a change to
   * `CounterErrors` concerns both screens.
   */
  annualAuditTagsCounted: ['/annualAuditTagsCounted?state', { counter: CounterErrors }]
  annualAuditPrepStatus: ['/annualAuditPrepStatus?view', { label: PrecountLabel }]
  annualAuditReprintScan: '/annualAuditReprintScan?view'
  annualAuditCounterSummary: '/annualAuditCounterSummary?view'
  annualAuditServiceStatus: '/annualAuditServiceStatus'
  /**
   * Everything that the screen edits comes in the live record; the address alone doesn't say which
   * count is meant.
   */
  annualAuditEditDetails: ['/annualAuditEditDetails', { details: CountDetails }]
  freshAuditCountReview: '/freshAuditCountReview'

  /**
   * Some of the addresses below carry a value as a segment of the path, marked by a colon, instead
   * of after a question mark. With an id of 12, `/details/item/:id` ends in `/details/item/12`.
   */
  featureSpaceSales: '/feature-space-sales'
  'fss-feature-details': '/feature-space-sales/feature-details/details/item/:id'
  'fss-feature-plan-details': '/feature-space-sales/feature-details/details/:pid'
  'fss-feature-details-scan': '/feature-space-sales/feature-details/scan'
  'fss-feature-confirmation': '/feature-space-sales/feature-confirmation?retRoute'
  'fss-readytoset': '/feature-space-sales/readytoset'
  'fss-viewallfeatures': '/feature-space-sales/viewallfeatures'

  'fresh-production-department-selection': '/fresh-production-department-selection'
  'fresh-production-item-selection': '/fresh-production-item-selection?freshProductionCategoryId'
  'fresh-production-filter': '/fresh-production-filter?freshProductionCategoryId'
  'fresh-production-item-list-production': '/fresh-production-item-list-production'
  'fresh-production-item-production': '/fresh-production-item-production?selectedItem'
  'fresh-production-printer-setup': '/fresh-production-printer-setup'
  'fresh-production-planning-department-selection': '/fresh-production-planning-department-selection'
  'fresh-production-planning-item-selection': '/fresh-production-planning-item-selection?freshProductionCategoryId'
  'fresh-production-planning-item-list-production': '/fresh-production-planning-item-list-production'
  'fresh-production-planning-item-production': '/fresh-production-planning-item-production?selectedItem'
}
