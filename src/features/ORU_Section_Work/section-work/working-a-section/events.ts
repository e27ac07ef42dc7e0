/*
 * Sends what happens during section work to the cloud events service. Other code calls `logEvent`
 * directly, or publishes on the bus, where the handlers registered by `reportEdits` and
 * `reportPrints` pick it up, filter it and pass it to `logEvent`. The user, the screen in front
 * and the section in hand are read at the moment of each event, so callers hand over only what
 * these can't tell. Scans go through an operation of their own instead of `logEvent`.
 */
import { v1 as newId } from 'uuid'
import { OruCloudEventsServicePublic } from '@/back-end/operations/oru-cloud-events'
import { isFlagTrue } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { bus } from '@/core/bus'
import type { ShownQuantity } from '@/core/formats/quantity'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import type { ItemMessage } from '@/shared/items/item-messages'
import type { SectionPlace } from './section'
import { sectionInHand } from './section-in-hand'

/**
 * The name is sent unchanged as `actionPerformed.action`, so renaming one here also changes what
 * the receiver gets.
 */
export type Action =
  | 'ADD_TO_GET_LIST'
  | 'AL_SELECTED'
  | 'BIN'
  | 'BIN_REMOVE_PRECOUNT'
  | 'DEPT_SELECTED'
  | 'DOWNSTOCK_ALL_FIT'
  | 'DOWNSTOCK_NOT_ALL_FIT'
  | 'DOWNSTOCK_NOT_FIT_DONE'
  | 'EDIT_INVENTORY'
  | 'FILTER'
  | 'GETS_FINALIZED'
  | 'GETS_TAB_SELECTED'
  | 'GO_BACK'
  | 'IMPROMPTU_AUDIT_STARTED'
  | 'ITEM'
  | 'ITEM_BIN'
  | 'ITEM_CANNOT_FIND'
  | 'ITEM_DELETED'
  | 'ITEM_FEATURE'
  | 'ITEM_MULTIPLE_LOCATIONS'
  | 'ITEM_NON_SELLABLE'
  | 'ITEM_OUT'
  | 'ITEM_OUT_BACKROOM'
  | 'ITEM_OUT_FEATURE'
  | 'ITEM_OUT_LONG_TERM'
  | 'ITEM_OUT_MULTIPLE_LOCATIONS'
  | 'ITEM_OUT_OVERSTATED'
  | 'ITEM_OUT_PREVIOUS_TOPSTOCK'
  | 'ITEM_OUT_RECENTLY_DELIVERED'
  | 'ITEM_OVERSTATED'
  | 'ITEM_RECALLED'
  | 'ITEM_RECENTLY_DELIVERED'
  | 'LOG_CHECK_XREFS'
  | 'LOG_EVALUATE_ORU_RULE'
  | 'LOG_GET_PRODUCTS_IN_LOCATION'
  | 'LOG_SET_SECTION_AUDIT_DETAILS'
  | 'MOD_INTEGRITY_DONE'
  | 'ON_HAND_EDIT'
  | 'OUTS_NOT_SCANNED'
  | 'PICK'
  | 'PICK_CANCELED'
  | 'PRINTER'
  | 'PRINT_LABEL'
  | 'RETURN_OVERSTOCK_FINALIZED'
  | 'SECTIONS_TAB_SELECTED'
  | 'SECTION_WORK_FINALIZED'
  | 'SECTION_WORK_SELECTED'
  | 'SECTION_WORK_STARTED'
  | 'SET_FILTER'
  | 'SET_TO_ZERO'
  | 'SHELF_CAP_EDIT'
  | 'SHELF_LABEL_MISSING'
  | 'TOPSTOCK_FINALIZED'
  | 'TOPSTOCK_PICK'
  | 'UNCAPPED_BINS'

interface Told {
  /** Only for events outside a section. */
  departments?: readonly string[]
  /**
   * Numbers may arrive as text here. `logEvent` turns them into integers, except for `upc`, which
   * is sent as it is.
   */
  item?: { upc?: string; itemNbr?: string; oldQty?: ShownQuantity; newQty?: ShownQuantity }
}

/** Sends an event to the chain about an action of the associate or the app. */
export function logEvent(
  action: Action,
  inputSource: 'CLICKED' | 'SCANNED' | 'SYSTEM',
  { departments = departmentsInFront(), item }: Told = {},
) {
  if (!isFlagTrue('@UA-CLOUD-PILOT')) return
  // Outside a section, these are all undefined. The department then comes from `departments`; with
  // a section in hand, its first modular decides, even if the caller passed departments.
  const { aisleLoc, modulars, impromptuAudit, sessionId } = sectionInHand() ?? {}
  OruCloudEventsServicePublic.sendEvents(
    {
      user: user.getUser(),
      eventType: 'sectionWork',
      context: 'Section Work',
      componentVersion: appScope.appVersion,
      sessionId,
      screenState: screens.front?.state,
    },
    {
      payloadTime: Date.now(),
      payloadId: newId(),
      aisleLocation: aisleLoc,
      modulars: modulars?.map(({ modCatSec, modlrPlanID }) => ({ modCatSec, modPlanId: whole(modlrPlanID) })),
      modDeptNumbers: (modulars ? [modulars[0]!.modlrDeptNbr] : departments)?.map(whole),
      item: item && {
        upc: item.upc,
        itemNumber: whole(item.itemNbr),
        oldQuantity: whole(item.oldQty),
        newQuantity: whole(item.newQty),
      },
      isImpromptuAudit: impromptuAudit,
      actionPerformed: { action, inputSource },
    },
    true,
  )
}

/**
 * The screen keeps its departments as one text: "7,82" becomes ["7", "82"], which `logEvent` sends
 * as 7 and 82. Without a screen or this parameter, the result is undefined.
 */
const departmentsInFront = (): string[] | undefined => screens.front?.params.deptNbrs?.split(',')

/** Sends an event about an item that was scanned in the current section. */
export const reportScan = (scan: { upc?: string; eventId: string; eventName: string }) =>
  OruCloudEventsServicePublic.sendItemEvents({
    user: user.getUser(),
    section: sectionInHand() as SectionPlace,
    entityType: 'SectionWork',
    actionType: 'scan',
    ...scan,
  })

/** Sends events when an item is edited on the screens that section work opens. */
export function reportEdits() {
  for (const topic of editTopics) bus.on(topic, edits[topic])
}

/**
 * The screen is checked when the message arrives, not when the handler is registered, so one
 * registration serves the whole session.
 */
const reported =
  (action: Action, inputSource: 'CLICKED' | 'SYSTEM') =>
  ({ item: { upc, itemNbr, oldQty, newQty } }: ItemMessage) =>
    isInFront() && logEvent(action, inputSource, { item: { upc, itemNbr, oldQty, newQty } })

/**
 * The keys are bus topics, and `reportEdits` subscribes to each of them, so a new entry needs no
 * other change. Two topics may share an action: both SET_TO_ZERO topics send the same one and
 * differ only in the input source.
 */
const edits = {
  ADD_TO_GET_LIST: reported('ADD_TO_GET_LIST', 'CLICKED'),
  EDIT_INVENTORY_CLICKED: reported('EDIT_INVENTORY', 'CLICKED'),
  ON_HAND_EDIT_SYSTEM: reported('ON_HAND_EDIT', 'SYSTEM'),
  SHELF_CAP_EDIT_SYSTEM: reported('SHELF_CAP_EDIT', 'SYSTEM'),
  SET_TO_ZERO_CLICKED: reported('SET_TO_ZERO', 'CLICKED'),
  SET_TO_ZERO_SYSTEM: reported('SET_TO_ZERO', 'SYSTEM'),
}
const editTopics = Object.keys(edits) as (keyof typeof edits)[]

/** Other features edit items, too. Only edits from section work are sent. */
const isInFront = () => /^(sectionWork|sw-)/.test(screens.front?.state ?? '')

/** Sends events when labels are printed from now on. */
export function reportPrints() {
  bus.on('PRINT_LABEL_CLICKED', tellClicked)
  bus.on('PRINT_SUCCESS', tellPrinted)
  // Either outcome of a print is sent as the same SYSTEM event.
  bus.on('PRINT_FAILED', tellPrinted)
}

/** Other features print labels, too. Only labels for the current section are sent. */
const tellClicked = ({ item }: Told) => sectionInHand() && logEvent('PRINT_LABEL', 'CLICKED', { item })
const tellPrinted = ({ item }: Told) => sectionInHand() && logEvent('PRINT_LABEL', 'SYSTEM', { item })

/**
 * Decimals are cut off and anything without a leading number becomes 0: "12.5" gives 12, while
 * undefined is read as the text "undefined" and gives 0.
 */
const whole = (value?: ShownQuantity) => parseInt(String(value), 10) || 0
