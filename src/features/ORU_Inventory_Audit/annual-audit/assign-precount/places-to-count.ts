import type { NodeLocation } from '@/back-end/operations/store'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { inPopup, tellAndLeave } from '@/kit/telling'
import { linkedPrinter } from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'
import { countTask } from '../../common/count-task'
import { $invAuditPrint } from '../../common/inventory-print.service'
import { precountsAt } from '../../common/new-precounts'
import { binParams } from '../../common/places'
import { labelOf } from '../../common/precounts-as-seen'
import { openAuditScreen } from '../../common/render-time'
import { displayOfFixture } from '../../common/tag-location'

type ScanAisle = Screen<'annualPrecountScanAisle'>

/** Opens the count of a section, unless the section has a precount that is still to be counted. */
export const sectionToCount = (screen: ScanAisle) => async (section: NodeLocation) => {
  const { fixtureType = '', view } = screen.params
  const there = await precountsToAddTo(screen, section)
  if (!there) return
  countTask.set({
    fixtureType: fixtureType.toUpperCase(),
    locationType: 'SF',
    taskType: 'COUNT',
    location: section.sgln,
    locationName: section.locationName,
    locationDisplayStatus: displayOfFixture(fixtureType.toUpperCase()),
    isNew: true,
    seen: there.map(labelOf),
  })
  return openAuditScreen('annualAuditScanItem', { view, state: 'ANNUAL' })
}

/**
 * Opens the count of a bin, unless the bin has a precount that is still to be counted. The label is printed after the
 * count, so the count first waits until a printer is linked, here or on another screen.
 */
export function binToCount(screen: ScanAisle) {
  let waiting: NodeLocation | undefined
  screen.on('scannedModal', () => setTimeout(open))

  function open() {
    if (!waiting || !linkedPrinter() || !screen.inFront) return
    void $stateLoader.go('backroomToolMain', binParams(waiting, 'count'))
    waiting = undefined
  }

  return async (bin: NodeLocation) => {
    if (!(await precountsToAddTo(screen, bin))) return
    waiting = bin
    if (linkedPrinter()) return open()
    void $invAuditPrint.showPrinterPopup()
  }
}

/**
 * Reads the precounts of a place, before another one is added. Resolves to undefined if none may be added: a precount
 * there is still to be counted, or the associate declines a second count of the place.
 */
async function precountsToAddTo(screen: ScanAisle, { sgln: location, locationName = '' }: NodeLocation) {
  const { fixtureType = '' } = screen.params
  const there = await answerTo(precountsAt({ fixtureType, location }), inPopup('errGetPrecounts'))
  if (!there || !screen.inFront) return
  if (there.some(({ precountStatus }) => precountStatus !== 'COMPLETED'))
    return void tellAndLeave(screen, text('errExistingPrecountAvailable'))
  if (there.length && !(await askToAdd(locationName))) return
  return screen.inFront ? there : undefined
}

const askToAdd = (place: string) =>
  $kvAdvPopup.show({
    title: text('precountAt', { '^^^': place }),
    msg: text('precountIsThere', { '^^^': place }),
    leftText: text('cancel'),
    rightText: text('continueTxt'),
    rightTap: () => true,
  })
