import type { NodeLocation } from '@/back-end/operations/store'
import { appCache } from '@/core/app-cache'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { inPopup, tellAndLeave } from '@/kit/telling'
import { countTask } from '../../common/count-task'
import { $invAuditPrint } from '../../common/inventory-print.service'
import { precountsAt } from '../../common/new-precounts'
import { binParams } from '../../common/places'
import { labelOf } from '../../common/precounts-as-seen'
import { openAuditScreen } from '../../common/render-time'
import { displayOfFixture } from '../../common/tag-location'

type ScanAisle = Screen<'annualPrecountScanAisle'>

/** Leads on to the count of a section that has no precount to be done. */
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

/** The same for a bin. Its label is printed when it was counted: it waits for a printer, whoever links one. */
export function binToCount(screen: ScanAisle) {
  let waiting: NodeLocation | undefined
  screen.on('scannedModal', () => setTimeout(open))

  function open() {
    if (!waiting || !appCache().has('printer') || !screen.inFront) return
    void $stateLoader.go('backroomToolMain', binParams(waiting, 'count'))
    waiting = undefined
  }

  return async (bin: NodeLocation) => {
    if (!(await precountsToAddTo(screen, bin))) return
    waiting = bin
    if (appCache().has('printer')) return open()
    void $invAuditPrint.showPrinterPopup()
  }
}

/**
 * The precounts that a place has by now. Answers nothing when no other one is to be added: because one of them is still
 * to be counted, or because the associate hears that the place has been counted, and wants no second count.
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
