import { ItemUpdateServicesPublic } from '@/back-end/operations/item-update'
import { failedWith, wasCancelled, wasOffline } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { markup, type LiveContent } from '@/core/markup'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { untilHandedOver, user } from '@/core/user'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import IconText from '@/kit/dialogs/icon-text.vue'
import { $kvLoadingPopup } from '@/kit/dialogs/loading-popup'
import { showPopup, type PopupHandle } from '@/kit/dialogs/popup'
import { upcOf } from './typed-number'

/** The next popup waits these milliseconds, so that the last one has closed. */
const AFTER_ANSWER = 700
const AFTER_FAILURE = 100

/**
 * What the associate can do about a UPC that is not on file. Clubs have no such lookup. The event "nofPop" ends the
 * flow, and "rerunSearch" tells that the item can now be looked up.
 */
export const nofServices = {
  async loadNofHOItem(upc: string) {
    if (appScope.isKorvoOrTallis !== 'Korvo') return
    // No item has such a number, so the head office can't know it and no local item can be created.
    if (!upcOf(upc)) return $kvToastr.error(text('errScanEnterUPC'), 5000)
    const isLeft = screens.whetherLeft()
    const others = $kvServiceManager.changesUnderWay()
    const waiting = $kvLoadingPopup.show({
      msg: withIcon('loading_circle', text('retrieveNofHO'), true),
      btnText: capitals('cancel'),
    })
    let isAnswered = false
    void nofServices.addNofHOItem(upc, waiting).then(() => (isAnswered = true))
    await waiting
    // The lookup goes on if the associate has left the screen without cancelling.
    if (isAnswered || isLeft()) return
    $kvServiceManager.cancelAllRequests(others)
    broadcast('nofPop')
  },

  /** Asks the head office to copy its item into the store's file. */
  async addNofHOItem(upc: string, waiting?: PopupHandle) {
    const isLeft = screens.whetherLeft()
    let answer
    try {
      answer = await untilHandedOver(
        ItemUpdateServicesPublic.HostLookupMobileNofSmart({ user: user.getUser(), upcNbr: upc }),
      )
    } catch (failure) {
      if (!wasCancelled(failure)) explain(failure, upc, isLeft, waiting)
      else if (isLeft()) broadcast('nofPop')
      return
    }
    nofServices.checkServiceCode(waiting, upc, String(answer?.error?.code), isLeft)
  },

  checkServiceCode(
    waiting: PopupHandle | undefined,
    upc: string,
    code: string,
    isLeft = screens.whetherLeft(),
  ) {
    // A scan before the next popup opens would start a second flow.
    if (waiting && !isLeft()) scanner.suspendForModal()
    if (waiting) setTimeout(waiting.close)
    if (code === '510') return askLater(AFTER_ANSWER, isLeft, () => nofServices.confirmItemNotFound(upc))
    if (code === '514') return askLater(AFTER_ANSWER, isLeft, () => nofServices.promptTryAgain(upc))
    scanner.resume()
    const outcome = outcomes[code]
    if (outcome) $kvToastr.success(text(outcome, { '^^^': upc }), 5000)
    else $kvToastr.error(text('serverNotResp', { '^^^': upc }), 5000)
    broadcast('nofPop')
    if (code === '200' && !isLeft()) broadcast('rerunSearch', upc)
  },

  async promptTryAgain(upc: string, why: TextKey = 'serverNotResp') {
    scanner.resume()
    let isWanted = false
    await $kvAdvPopup.show({
      title: withIcon('warning', text(why)),
      msg: text('tryNOFAgain', { '^^^': upc }),
      leftText: capitals('cancel'),
      rightText: capitals('tryAgain'),
      rightTap: () => (isWanted = true),
    })
    if (isWanted) setTimeout(() => nofServices.loadNofHOItem(upc), AFTER_FAILURE)
    else broadcast('nofPop')
  },

  async confirmItemNotFound(upc: string) {
    scanner.resume()
    await $kvAdvPopup.show({
      title: text('UPCNotFoundHO', { '^^^': upc }),
      msg: text('create70Type'),
      leftText: capitals('cancel'),
      rightText: capitals('create'),
      rightTap: () => nofServices.createLocal70(upc),
    })
    broadcast('nofPop')
  },

  createLocal70: (upc: string) => $stateLoader.go('create-local-70-type', { UPC: upc }),

  /** Asks the associate first, then searches without a waiting popup. No screen uses this function. */
  promptNofHOItem(upc: string) {
    void $kvAdvPopup.show({
      title: text('NOFTitle'),
      msg: markup`<b>${text('errNOFMsg', { '^^^': upc })}</b><br><br>${text('searchHO')}`,
      leftText: capitals('cancel'),
      rightText: capitals('searchText'),
      rightTap: () => setTimeout(() => nofServices.addNofHOItem(upc), AFTER_FAILURE),
    })
  },

  async confirmDeptBlocked() {
    scanner.resume()
    await showPopup({ contents: [text('deptBlocked')], buttons: [{ text: capitals('okText') }] })
    broadcast('nofPop')
  },

  /** The UPC with 13 digits, the last of which is 0 instead of the check digit. No screen uses this function. */
  formatUPC: (upc: string) => `${upc}0`.padStart(13, '0'),

  /** No screen uses this function. */
  hideLoading: () => $oruLoading.hide(),
}

const outcomes: Record<string, TextKey> = { 200: 'UpcAdded', 204: 'upcProcessing' }

/** Asks a question about the item, unless the associate has left the item's screen. */
function askLater(milliseconds: number, isLeft: () => boolean, ask: () => void) {
  setTimeout(() => {
    if (!isLeft()) return ask()
    scanner.resume()
    broadcast('nofPop')
  }, milliseconds)
}

function explain(failure: unknown, upc: string, isLeft: () => boolean, waiting?: PopupHandle) {
  if (waiting) setTimeout(waiting.close)
  // The store has disabled the lookup at the head office.
  if (failedWith(failure, 513)) return broadcast('nofPop')
  const isBlocked = failedWith(failure, 518)
  if (isBlocked) console.log('the department allows no local items', failure)
  askLater(AFTER_FAILURE, isLeft, () =>
    isBlocked
      ? nofServices.confirmDeptBlocked()
      : nofServices.promptTryAgain(upc, wasOffline(failure) ? 'noConnection' : undefined),
  )
}

const capitals = (key: TextKey) => text(key).toUpperCase()

const withIcon = (icon: string, words: string, waiting = false): LiveContent => ({
  component: IconText,
  props: { icon, text: words, waiting },
})
