/*
 * Lists the places of one fixture type and leads from a place to its count or audit. A bin has to
 * be scanned, while any other place is chosen from the list. Both ways build the task with
 * `taskOf` and hand the row over with `read`, so that it is checked before a screen opens. When
 * the associate returns from auditing a bin, `reviewBin` runs before the list is asked for and may
 * lead on to the comparison of the counts.
 */
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { countTask } from '../../common/count-task'
import { $invAuditLockOut } from '../../common/inventory-audit-lock-out.service'
import { $invAuditPrint, printAction } from '../../common/inventory-print.service'
import { binParams, placeAt } from '../../common/places'
import { leaveWithout, refuse } from '../../common/refuse'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { mismatchOf } from './audited-precount'
import { isListed, takeListed, taskOf } from './choosing-a-place/listed-task'
import { locationRows, precountsToDo, type LocationRow } from './choosing-a-place/location-rows'
import { leftFor } from '@/shared/left-for'
import { linkedPrinter } from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'

/** The places of a fixture type that are to be precounted, or whose precounts are to be audited. */
export function AnnualAuditLocController(screen: Screen<'annualAuditAisleLoc'>) {
  const { view = 'count', state = 'ANNUAL', fixtureType = '' } = screen.params
  const isCount = view === 'count'

  screen.header(() => ({
    title: text(isCount ? 'countTxt' : 'auditpreCountTxt'),
    actions: [printAction()],
  }))
  logRenderTime(screen, 'Locations', view)

  const taskType = isCount ? 'COUNT' : 'AUDIT'
  const read = () => precountsToDo(fixtureType, taskType)
  const locations = useAnswer(screen, {
    ask: () => locationRows(fixtureType, taskType),
    whenFailed: leaveWithout(screen, 'errGetLocations'),
  })

  // If the review opens, this screen is being left and its list isn't asked for. In every other
  // case the list loads.
  $invAuditLockOut.askOnVisit(screen, async () => {
    if (!(await reviewBin())) void locations.ask()
  })

  /**
   * Runs after the audit of a bin. If the audit differs from the precount, it opens the screen that compares the two.
   */
  async function reviewBin(): Promise<boolean> {
    const task = countTask.get()
    // The record of the bin is taken only if there is a task to compare it with. A record with
    // another mode than 'AUDIT' leads to the plain list.
    const counted = task && leftFor.annualInventory.take()
    if (!task || counted?.mode !== 'AUDIT') return false
    const mismatch = await mismatchOf(task)
    if (!mismatch) return false
    const barcode = { barCode: counted.barCode, seqNumber: task.seqNbr }
    // The result of opening the review is passed on. If it is false, the caller loads the list
    // after all.
    return openAuditScreen('annualAuditReview', { state, view, mismatch, barcode })
  }

  async function start(row: LocationRow) {
    if (fixtureType === 'BIN') return refuse('errScanBinOrDni')
    if (await takeListed(taskOf(row), row, read, locations.ask))
      openAuditScreen('annualAuditScanItem', { view, state })
  }

  // Scans count only for bins. Before the list has been answered no row can match, so an early
  // scan gets the same popup as an unknown label.
  screen.on('scanned', async (scanned = '') => {
    if (fixtureType !== 'BIN') return
    const row = locations.answer?.find(({ barcodeId, binLabel }) => [barcodeId, binLabel].includes(scanned))
    if (!row) return inPopup('errRecognizeLocation')(undefined)
    // The bin's label is printed as soon as it has been audited.
    if (!linkedPrinter()) await $invAuditPrint.showPrinterPopup()
    // The associate may close the popup without linking a printer, or leave the screen while it is
    // open. Either ends the scan here, before anything is asked about the bin.
    if (!linkedPrinter() || !screen.inFront) return
    const task = taskOf(row)
    const explain = inPopup('errGetLocDetails')
    // Neither question needs the other's answer, so they run together. The screen may be left
    // meanwhile, which is why `inFront` is tested again afterwards.
    const [isOpen, bin] = await Promise.all([
      isListed(task, row, read, locations.ask),
      answerTo(placeAt(String(row.location)), explain),
    ])
    if (!isOpen || !bin || !screen.inFront) return
    if (!bin.legacyId) return explain(undefined)
    // The task is set before the bin's screen opens, because `reviewBin` reads it when the
    // associate comes back.
    countTask.set(task)
    void $stateLoader.go('backroomToolMain', binParams(bin, view))
  })

  const addPrecount = () => openAuditScreen('annualPrecountScanAisle', { fixtureType, view })

  return { fixtureType, isCount, locations, start, addPrecount }
}
