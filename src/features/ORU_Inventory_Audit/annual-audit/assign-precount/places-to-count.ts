import type { NodeLocation } from '@/back-end/operations/store'
import { appCache } from '@/core/app-cache'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { tellAndLeave } from '@/kit/telling'
import { countTask } from '../../common/count-task'
import { $invAuditPrint } from '../../common/inventory-print.service'
import { binParams } from '../../common/places'
import { openAuditScreen } from '../../common/render-time'
import { displayOfFixture } from '../../common/tag-location'

type ScanAisle = Screen<'annualPrecountScanAisle'>

/** Leads on to the count of a section that has no precount yet. */
export const sectionToCount = (screen: ScanAisle) => (section: NodeLocation) => {
  const { fixtureType = '', view } = screen.params
  if (hasPrecount(screen, section)) return tellPrecount(screen)
  countTask.set({
    fixtureType: fixtureType.toUpperCase(),
    locationType: 'SF',
    taskType: 'COUNT',
    location: section.sgln,
    locationName: section.locationName,
    locationDisplayStatus: displayOfFixture(fixtureType.toUpperCase()),
    isNew: true,
  })
  return openAuditScreen('annualAuditScanItem', { view, state: 'ANNUAL' })
}

/** The same for a bin. Its label is printed when it was counted: it waits for a printer, whoever links one. */
export function binToCount(screen: ScanAisle) {
  let waiting: NodeLocation | undefined
  screen.on('scannedModal', () => setTimeout(open))

  function open() {
    if (!waiting || !appCache().has('printer') || !screen.inFront) return
    void $stateLoader.go('backroomToolMain', binParams(waiting, 'count'))
    waiting = undefined
  }

  return (bin: NodeLocation) => {
    if (hasPrecount(screen, bin)) return tellPrecount(screen)
    waiting = bin
    if (appCache().has('printer')) return open()
    void $invAuditPrint.showPrinterPopup()
  }
}

const hasPrecount = ({ params: { fixtureType = '', precounts } }: ScanAisle, { sgln }: NodeLocation) =>
  precounts?.some(
    (precount) =>
      String(precount.location).trim() === sgln.trim() &&
      precount.fixtureType?.toUpperCase() === fixtureType.toUpperCase(),
  )

const tellPrecount = (screen: ScanAisle) => tellAndLeave(screen, text('errExistingPrecountAvailable'))
