import { reactive } from 'vue'
import type { NodeLocation } from '@/back-end/operations/store'
import { appCache } from '@/core/app-cache'
import { scanner } from '@/core/device/scanner'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { inPopup, tellAndLeave } from '@/kit/telling'
import { countTask } from '../../common/count-task'
import { $invAuditPrint, printAction } from '../../common/inventory-print.service'
import { binParams, findPlaces } from '../../common/places'
import { refuseInPopup } from '../../common/refuse'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import SelectPrecountPopup from './annual-audit-select-precount-popup.vue'
import type { PrecountWish } from './assignment'

const instructions: Record<string, TextKey> = {
  ACTIONALLEY: 'assignInstructionsActionAlly',
  BIN: 'assignInstructionsBackroomBin',
}

/** Where a precount begins: its place is scanned, to be counted now or to be assigned. */
export function AnnualPrecountScanAisleController(screen: Screen<'annualPrecountScanAisle'>) {
  const { fixtureType = '', view, precounts } = screen.params
  const isCount = view === 'count'
  const kind = fixtureType.toUpperCase()
  const isBin = kind === 'BIN'
  const nodeLocation = isBin ? 'StoreBin' : 'StoreSection'

  screen.header(() => ({
    title: text(isCount ? 'countTxt' : 'assignCountTxt'),
    actions: [
      ...(isBin ? [] : [{ label: text('searchText'), icon: 'search', onTap: typeLocation }]),
      printAction(),
    ],
  }))
  logRenderTime(screen, 'Scan Aisle', isCount ? 'count' : 'assign')

  screen.on('scanned', (scanned = '') => void find(scanned, isBin ? 'barcodeString' : 'legacyId'))

  async function typeLocation() {
    void find(await $kvSearchBar.showSearchBar({ placeholder: text('searchAisleLocation') }), 'locationName')
  }

  async function find(entered: string, selector: 'barcodeString' | 'legacyId' | 'locationName') {
    const number = parseInt(entered, 10)
    const value = Number.isNaN(number) ? entered : String(number)
    if (!value) return
    const found = await answerTo(findPlaces({ [selector]: value, nodeLocation }), inPopup('errGetLocDetails'))
    if (!found || !screen.inFront) return
    const place = found.find(({ stereoType }) => stereoType === nodeLocation)
    if (!place) return refuseInPopup(isBin ? 'errInvalidBinLabel' : 'errInvalidALLabel')
    if (!isCount) return assign(place)
    if (hasPrecount(place)) return tellAndLeave(screen, text('errExistingPrecountAvailable'))
    return isBin ? countBin(place) : countSection(place)
  }

  const hasPrecount = ({ sgln }: NodeLocation) =>
    precounts?.some(
      ({ location, fixtureType }) =>
        String(location).trim() === sgln.trim() && fixtureType?.toUpperCase() === kind,
    )

  function countSection({ sgln, locationName }: NodeLocation) {
    const place = { location: sgln, locationName, isNew: true }
    countTask.set({ fixtureType: kind, locationType: 'SF', taskType: 'COUNT', ...countTask.get(), ...place })
    return openAuditScreen('annualAuditScanItem', { view, state: 'ANNUAL' })
  }

  /** Its label is printed when it was counted: it waits for a printer, also for one that is linked by the menu. */
  let waitingBin: NodeLocation | undefined
  screen.on('scannedModal', () => setTimeout(openWaitingBin))

  function countBin(bin: NodeLocation) {
    waitingBin = bin
    if (appCache().has('printer')) return openWaitingBin()
    void $invAuditPrint.showPrinterPopup()
  }

  function openWaitingBin() {
    if (!waitingBin || !appCache().has('printer') || !screen.inFront) return
    void $stateLoader.go('backroomToolMain', binParams(waitingBin, 'count'))
    waitingBin = undefined
  }

  const wish = reactive<PrecountWish>({ comments: '' })

  async function assign({ sgln: location, locationName: name, legacyId: id }: NodeLocation) {
    await $kvTemplatePopup.show({
      holdsScans: true,
      title: text('scannedAisleSelectionTxt'),
      content: { component: SelectPrecountPopup, props: { wish, isWhole: kind === 'ACTIONALLEY' } },
      leftText: text('cancel').toUpperCase(),
      leftTap: () => (wish.comments = ''),
      rightText: text('okText').toUpperCase(),
      rightTap(event) {
        const { itemChoice, comments } = wish
        if (!itemChoice) return event.preventDefault()
        const place = { type: 'SF', location, name, id, itemChoice, comments } as const
        void openAuditScreen('annualPrecountScanItem', { fixtureType, place })
      },
    })
  }

  return {
    isBin,
    fixtureType,
    instruction: text(instructions[kind] ?? 'assignInstructions'),
    hint: text(isBin ? 'scanBinLoc' : 'scanNearestAL'),
    scan: () => scanner.showCameraBarcodeScanner(),
  }
}
