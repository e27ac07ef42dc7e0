/*
 * Shows the chain of items cross-referenced with one item and fills in description and price row
 * by row. The chain is fetched first, then the details of its first rows; scrolling asks for the
 * rows that come into view. The loading and loaded marks on each row are shared by these paths and
 * keep them from asking twice. A chain that cannot be had leads back to the screen before.
 */
import { ref } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { currency } from '@/ORU_Mobile/core/number-formats'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import type { ItemXRefEntry } from '@/ORU_SOAPClient/adapters/itemLookup-adapter.service.public'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { LoggingServices, type LoggingSession } from '@/ORU_SOAPClient/services/logging.service.public'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { user } from '@/ORU_Widgets_Components/components/user/user'

interface Row extends ItemXRefEntry {
  price?: string
  /** Stays set when the details cannot be had: each row asks for them once, unless that was cancelled. */
  loading?: boolean
  loaded?: boolean
}

/**
 * Limits just the first batch: of 25 rows, 10 are asked for at the start and the others once they
 * are scrolled into view.
 */
const ASKED_AT_ONCE = 10
const BETWEEN_SCROLL_REPORTS = 2000
const UNTIL_THE_RUN = 1000

export function ItemsInXRefController(screen: Screen<'items-in-xref'>) {
  screen.header(() => ({ title: text('crossRefTitle') }))
  const xrefList = ref<Row[]>([])
  const isLoaded = ref(false)

  // Runs at once up to its first await, so until then it may touch only what is declared above;
  // cancelled, further down, is first used after that await.
  void getItemsInXRef()

  async function getItemsInXRef() {
    const session = LoggingServices.StartSession()
    $oruLoading.show()
    try {
      const { itemNbr = '' } = screen.params
      xrefList.value = await session.callService(ItemLookupServicesPublic.GetItemXRefChain, {
        user: user.getUser(),
        itemNbr,
      })
      isLoaded.value = true
    } catch (failure) {
      // Not awaited, so that the loading sign goes away while the popup is still open. The list is
      // empty then, and no details are asked for.
      void leaveAfter(failure)
    }
    $oruLoading.hide()
    loadDetails(xrefList.value.slice(0, ASKED_AT_ONCE), session)
  }

  async function leaveAfter(failure: unknown) {
    if (!screen.inFront) return
    if (!wasCancelled(failure)) await $kvBasicPopup.show({ title: text('errText'), msg: text('errCrossRef') })
    // The back key may have led away while the popup was open.
    if (screen.inFront) void screens.back()
  }

  function loadDetails(items: Row[], session: LoggingSession) {
    for (const item of items) void getItemDescriptionAndPrice(item, session)
    LoggingServices.LogEvent(
      {
        appSection: 'Sales Floor Tool',
        version: appScope.appVersion,
        primeItemNbr: screen.params.itemNbr,
        items,
      },
      session,
    )
  }

  async function getItemDescriptionAndPrice(item: Row, session: LoggingSession) {
    if (item.loaded || item.loading) return
    item.loading = true
    try {
      const { oruItemInfo } = await session.callService(PickingServicesPublic.GetOruItemInfoForUPC, {
        user: user.getUser(),
        upc: item.upc,
      })
      item.description = oruItemInfo.description
      item.price = currency(oruItemInfo.retail)
      item.loaded = true
      item.loading = false
    } catch (failure) {
      // The row keeps what the chain said of it.
      if (!wasCancelled(failure)) return
      item.loading = false
      cancelled.push(item)
    }
  }

  /** Opening an item cancels what is still on its way: that is asked for again once the list is back. */
  const cancelled: Row[] = []
  // The splice empties the list as it hands it over, so a later return does not ask for the same
  // rows again.
  screen.onEntered(() => loadDetails(cancelled.splice(0), LoggingServices.StartSession()))

  let paused = false
  let scrolledMeanwhile = false
  const timers = new Set<ReturnType<typeof setTimeout>>()

  /** Looks at the rows a moment after the scrolling began, every now and then while it goes on, and after its end. */
  function scrolled(list: Element) {
    // False for the scroll that starts a pause, true for those during it. Scrolling at 0 and 500
    // ms gives a look at 1000; at 2000 the pause ends and a new round starts, with a look at 3000.
    // With no more scrolling it stops at 4000.
    scrolledMeanwhile = paused
    if (paused) return
    paused = true
    after(UNTIL_THE_RUN, () => getInfoForItemsInView(list))
    after(BETWEEN_SCROLL_REPORTS, () => {
      paused = false
      if (scrolledMeanwhile) scrolled(list)
    })
  }

  function after(delay: number, run: () => void) {
    timers.add(setTimeout(run, delay))
  }

  // Drops pending looks, which would otherwise measure a list that is gone.
  screen.onDestroyed(() => timers.forEach(clearTimeout))

  function getInfoForItemsInView(list: Element) {
    const { top, bottom } = list.getBoundingClientRect()
    // Buttons are matched to rows by index, so the page must draw one button per row, in the order
    // of xrefList.
    const rows = list.querySelectorAll('button')
    const inView = xrefList.value.filter((_, index) => {
      // Only the top edge counts: in a list reaching from 100 to 500, a row starting at 480 is in
      // view, one starting at 90 is not.
      const edge = rows[index]!.getBoundingClientRect().top
      return edge > top && edge < bottom
    })
    loadDetails(inView, LoggingServices.StartSession())
  }

  return {
    xrefList,
    isLoaded,
    lookUpItem: ({ upc }: Row) => $stateLoader.go('item-lookup', { upc }),
    scrolled,
  }
}
