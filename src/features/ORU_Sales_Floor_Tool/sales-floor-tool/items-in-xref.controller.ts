/*
 * Shows the cross reference chain of one item and fills in the details of its rows as they come
 * into view. One request gets the chain, and each entry becomes a row with a quiet request of its
 * own for the details. The first ten rows load as soon as the chain arrives, the others after
 * scrolling. These requests and the log events share one session variable, which the chain request
 * sets first and each scroll run replaces.
 */
import type { ItemXRefEntry } from '@/back-end/adapters/item-lookup'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { LoggingServices, type LoggingSession } from '@/back-end/operations/logging'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

const ASKED_AT_ONCE = 10
const BETWEEN_SCROLL_REPORTS = 2000
const UNTIL_THE_RUN = 1000

export function ItemsInXRefController(screen: Screen<'items-in-xref'>) {
  screen.header(() => ({ title: text('crossRefTitle') }))
  let session: LoggingSession

  const chain = useAnswer(screen, {
    async ask() {
      const { itemNbr = '' } = screen.params
      session = LoggingServices.StartSession()
      const options = { user: user.getUser(), itemNbr }
      return (await session.callService(ItemLookupServicesPublic.GetItemXRefChain, options)).map(withDetails)
    },
    whenAnswered: (rows) => loadDetails(rows.slice(0, ASKED_AT_ONCE)),
    whenFailed(failure) {
      // There are no rows to load, but the call still logs an event, with an empty list of items.
      loadDetails([])
      void leaveAfter(failure)
    },
  })

  // The details request reads the session when it runs, not when the row is made, so a row loaded
  // after scrolling belongs to the session of that scroll run.
  const withDetails = (entry: ItemXRefEntry) => ({
    entry,
    details: useAnswer(screen, {
      async ask() {
        const options = { user: user.getUser(), upc: entry.upc }
        return (await session.callService(PickingServicesPublic.GetOruItemInfoForUPC, options)).oruItemInfo
      },
      isQuiet: true,
    }),
  })
  type Row = ReturnType<typeof withDetails>

  async function leaveAfter(failure: unknown) {
    // A cancelled request shows no error, but still leads back if this screen is in front.
    if (!wasCancelled(failure)) await $kvBasicPopup.show({ title: text('errText'), msg: text('errCrossRef') })
    // The back key may have closed this screen while the popup was open.
    if (screen.inFront) void screens.back()
  }

  /** Loads the details of each row once. A row whose request failed keeps the data from the chain. */
  function loadDetails(rows: Row[]) {
    for (const { details } of rows)
      if (!details.answer && !details.isAsking && !details.hasFailed) void details.ask()
    // The event names the rows passed in, including those whose details were loaded before.
    LoggingServices.LogEvent(
      {
        appSection: 'Sales Floor Tool',
        version: appScope.appVersion,
        primeItemNbr: screen.params.itemNbr,
        items: rows.map(({ entry }) => entry),
      },
      session,
    )
  }

  let paused = false
  let scrolledMeanwhile = false
  const timers = new Set<ReturnType<typeof setTimeout>>()

  /** Loads the visible rows shortly after scrolling starts, at intervals while it goes on, and once after it ends. */
  function scrolled(list: Element) {
    // A call during the pause only leaves a note that scrolling went on. With scrolls at 0 and
    // 1500 ms, the rows load at 1000 ms, the pause ends at 2000 ms, and the noted scroll starts
    // another round that loads at 3000 ms.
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

  // Without this, a run could measure the list and send requests after the screen is gone.
  screen.onDestroyed(() => timers.forEach(clearTimeout))

  function getInfoForItemsInView(list: Element) {
    const { top, bottom } = list.getBoundingClientRect()
    const rows = list.querySelectorAll('button')
    // Rows and buttons are matched by position, so the list must hold one button per row, in the
    // order of the chain. A row counts as in view if its top edge lies strictly between the edges
    // of the list.
    const inView = (chain.answer ?? []).filter((_, index) => {
      const edge = rows[index]!.getBoundingClientRect().top
      return edge > top && edge < bottom
    })
    session = LoggingServices.StartSession()
    loadDetails(inView)
  }

  void chain.ask()
  return {
    chain,
    lookUpItem: ({ upc }: ItemXRefEntry) => $stateLoader.go('item-lookup', { upc }),
    scrolled,
  }
}
