import { computed, reactive } from 'vue'
import { OutScannerServicesPublic } from '@/back-end/operations/out-scanner'
import { wasCancelled } from '@/back-end/service-error'
import { bus } from '@/core/bus'
import { $audio } from '@/core/device/audio'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import type { ItemMessage } from '@/shared/items/item-messages'
import { leftFor } from '@/shared/left-for'
import { isOut, readLabel, useOuts } from '@/shared/outs'
import { SectionWorkServices } from '../services/sectionWork.service'
import { explainOut } from './scanning-outs/explain-out'
import { printOutLabel, useOutLabels } from './scanning-outs/out-labels'
import { closeSection } from './working-a-section/close-section'
import { logEvent, reportEdits, reportScan } from './working-a-section/events'
import { keepProgress, reportOut } from './working-a-section/section-audit'
import type { ScannedOut } from './working-a-section/section'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

/**
 * The associate scans the shelf labels of missing items, then closes the section. Items without stock that nobody
 * scanned are shown before.
 */
export function SectionWorkFinalizeController(screen: Screen<'sectionWorkScanOuts'>) {
  const section = useSection(screen)
  const outs = (section.outs ??= reactive([]))
  const { unknown, record } = useOuts(outs)
  /** The list of outs that nobody scanned shows only once. The next attempt closes the section. */
  let isClosing = false

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(leave) }))
  useOutLabels(screen, section, search)

  function leave() {
    delete section.outLabels
    void screens.back()
  }

  screen.onEntered(() => {
    const get = leftFor.getList.take()
    if (get) reportOut(section, { ...get, taskType: 'O' })
    for (const out of outs.filter(({ isLabelDue }) => isLabelDue)) {
      out.isLabelDue = false
      printLabel(out)
    }
  })
  screen.onLeft(() => void (unknown.value = undefined))

  async function search(scanned: string) {
    const item = readLabel(scanned)
    reportScan({ upc: item.upc, eventId: '2', eventName: 'scanOuts' })
    logEvent('ITEM_OUT', 'SCANNED', { item })
    const found = await record(scanned, () =>
      OutScannerServicesPublic.ItemNotOnShelf({
        user: user.getUser(),
        upc: scanned,
        applicationName: 'SW_SCANOUTS',
      }),
    )
    if (found?.message === 'FINDORFIX' || found?.message === 'OVERSTATED')
      Object.assign(outs[outs.length - 1]!, { doubt: found.message, isLabelDue: found.printOutOfStockLabel })
    keepProgress()
    const doubtful = outs.find((out) => out.doubt && isOut(scanned)(out))
    if (doubtful) return correct(doubtful)
    if (!found) return
    // An item that will be missing for weeks gets no out-of-stock label, because its shelf space goes to other items.
    if (found.printOutOfStockLabel && found.message !== 'LTO') printLabel(found.item)
    await explainOut(screen, section, found)
  }

  /** Opens the item's screen. Until the associate decides there, another scan opens it again. */
  function correct({ upc, itemNbr, doubt }: ScannedOut) {
    logEvent('ITEM_OUT_OVERSTATED', 'SYSTEM', { item: { upc, itemNbr } })
    if (!screen.inFront) return
    $audio.notify()
    reportEdits()
    for (const topic of ['SET_TO_ZERO_SYSTEM', 'ON_HAND_EDIT_SYSTEM', 'ADD_TO_GET_LIST'] as const)
      screen.onDestroyed(bus.on(topic, settle))
    void $stateLoader.go('sw-item-lookup', { upc, isFoF: String(doubt === 'FINDORFIX') })
  }

  function settle({ item }: ItemMessage) {
    for (const out of outs) if (out.upc === item.upc) delete out.doubt
    keepProgress()
  }

  /** The label prints quietly, because the previous screen may just have shown a message. */
  const printLabel = ({ itemNbr }: { itemNbr: string }) =>
    void printOutLabel(section, { itemNbr, whenPrinted: 'printOutOfStockLabel', isQuiet: true })

  function finish() {
    logEvent('SECTION_WORK_FINALIZED', 'CLICKED')
    return closeSection(section, async () => isClosing || (await isAllScanned()))
  }

  async function isAllScanned() {
    const missed = await findMissed(section.sectionId!)
    isClosing = missed?.length === 0
    if (missed?.length) {
      logEvent('OUTS_NOT_SCANNED', 'SYSTEM')
      void $stateLoader.go('sectionWorkOutsNotScanned', { work: section, outs: missed })
    }
    return isClosing
  }

  return {
    section,
    outs,
    unknown,
    hasStarted: computed(() => !!unknown.value || outs.length > 0),
    finish,
  }
}

/**
 * Finds items without stock that nobody scanned. Resolves to undefined if the associate cancels. If the request
 * fails, the list is empty, so the section can still be closed.
 */
async function findMissed(sectionID: string) {
  const asked = SectionWorkServices.GetOutsNotScannedInLocation({ user: user.getUser(), sectionID })
  logEvent('SECTION_WORK_FINALIZED', 'SYSTEM')
  return $oruLoading
    .during(asked, { isChange: true })
    .catch((failure) => (wasCancelled(failure) ? undefined : []))
}
