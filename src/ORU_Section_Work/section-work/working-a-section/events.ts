/*
 * Sends usage events about section work to the cloud event service. A caller gives the action, its
 * source and perhaps an item or departments; logEvent adds the user, the front screen and whatever
 * the section in hand provides. Label prints arrive over the bus instead, once reportPrints has
 * subscribed to them, and end up in the same function.
 */
import { v1 as newId } from 'uuid'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { bus, type Topics } from '@/ORU_Mobile/core/bus'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { isFlagTrue } from '@/ORU_Mobile/landing-page/app-config'
import { OruCloudEventsServicePublic } from '@/ORU_SOAPClient/services/oruCloudEvents.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { sectionInHand } from './section-in-hand'

type Action =
  | 'AL_SELECTED'
  | 'DEPT_SELECTED'
  | 'FILTER'
  | 'GO_BACK'
  | 'IMPROMPTU_AUDIT_STARTED'
  | 'LOG_GET_PRODUCTS_IN_LOCATION'
  | 'PRINT_LABEL'
  | 'SECTION_WORK_SELECTED'
  | 'SECTION_WORK_STARTED'
  | 'SET_FILTER'
  | 'SHELF_LABEL_MISSING'
  | 'UNCAPPED_BINS'

export interface Told {
  /** While no section is in hand. */
  departments?: readonly string[]
  item?: { upc?: string; itemNbr?: string; oldQuantity?: number; newQuantity?: number }
}

/** Reports to the chain what was done, by the associate or by the app. */
export function logEvent(
  action: Action,
  inputSource: 'CLICKED' | 'SCANNED' | 'SYSTEM',
  { departments, item }: Told = {},
) {
  // Without this flag nothing is gathered or sent, so callers need no check of their own.
  if (!isFlagTrue('@UA-CLOUD-PILOT')) return
  // With no section in hand these are all undefined. Once there are modulars, the department
  // reported is that of the first one, and `departments` from the caller is ignored.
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
        oldQuantity: whole(item.oldQuantity),
        newQuantity: whole(item.newQuantity),
      },
      isImpromptuAudit: impromptuAudit,
      actionPerformed: { action, inputSource },
    },
    true,
  )
}

/** Reports the labels that are printed from here on. */
export function reportPrints() {
  subscribe('PRINT_LABEL_CLICKED', tellClicked)
  subscribe('PRINT_SUCCESS', tellPrinted)
  subscribe('PRINT_FAILED', tellPrinted)
}

const tellClicked = (about: Told) => logEvent('PRINT_LABEL', 'CLICKED', about)
/**
 * A print result is reported only while a section is in hand, whereas a click is reported in
 * either case.
 */
const tellPrinted = ({ item }: Told) => sectionInHand() && logEvent('PRINT_LABEL', 'SYSTEM', { item })

/** However often it is asked for, the listener hears each message once. */
export function subscribe<Name extends keyof Topics>(topic: Name, listener: (message: Topics[Name]) => void) {
  // Removing first keeps a repeated call from adding a second entry. This works only if the same
  // function object is passed each time, which is why the two print listeners are constants of the
  // module.
  bus.off(topic, listener)
  bus.on(topic, listener)
}

/**
 * Cuts to a whole number and gives 0 for anything unreadable: "12.7" becomes 12, and a missing
 * quantity becomes 0 rather than staying undefined.
 */
const whole = (value?: string | number) => parseInt(String(value), 10) || 0
