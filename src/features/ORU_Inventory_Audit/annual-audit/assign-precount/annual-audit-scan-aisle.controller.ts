/*
 * Turns a scanned label or a typed location name into a place and hands it to the next step. Scans
 * and typed names meet in find, which asks for locations of the wanted kind and passes a match to
 * leadOn. The fixture type decides between bins and sections, and the view decides between
 * counting now and assigning.
 */
import { scanner } from '@/core/device/scanner'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { inPopup } from '@/kit/telling'
import { printAction } from '../../common/inventory-print.service'
import { findNodeLocations, leadingNumber } from '../../common/places'
import { refuseInPopup } from '../../common/refuse'
import { logRenderTime } from '../../common/render-time'
import { placeToAssign } from './place-to-assign'
import { binToCount, sectionToCount } from './places-to-count'

const instructions: Record<string, TextKey> = {
  ACTIONALLEY: 'assignInstructionsActionAlly',
  BIN: 'assignInstructionsBackroomBin',
}

/** Finds the place of a new precount. The associate counts it now, or a manager assigns it. */
export function AnnualPrecountScanAisleController(screen: Screen<'annualPrecountScanAisle'>) {
  const { fixtureType = '', view } = screen.params
  const isCount = view === 'count'
  const kind = fixtureType.toUpperCase()
  const isBin = kind === 'BIN'
  const nodeLocation = isBin ? 'StoreBin' : 'StoreSection'
  // Chosen once for the life of the screen. A count of a bin uses binToCount, any other count uses
  // sectionToCount, and without the view "count" placeToAssign applies, even for a bin.
  const leadOn = (isCount ? (isBin ? binToCount : sectionToCount) : placeToAssign)(screen)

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
    const typed = await $kvSearchBar.showSearchBar({ placeholder: text('searchAisleLocation') })
    // Place names are in capitals.
    void find(typed.trim().toUpperCase(), 'locationName')
  }

  async function find(entered: string, selector: 'barcodeString' | 'legacyId' | 'locationName') {
    const value = leadingNumber(entered) ?? entered
    if (!value) return
    const found = await answerTo(
      findNodeLocations({ [selector]: value, nodeLocation }),
      inPopup('errGetLocDetails'),
    )
    // The associate may have left during the lookup, and a late answer must not open another
    // screen.
    if (!found || !screen.inFront) return
    // The answer may hold other kinds of location, so only an exact match of the stereotype is
    // accepted.
    const place = found.find(({ stereoType }) => stereoType === nodeLocation)
    if (place) void leadOn(place)
    else void refuseInPopup(isBin ? 'errInvalidBinLabel' : 'errInvalidALLabel')
  }

  return {
    isBin,
    fixtureType,
    instruction: text(instructions[kind] ?? 'assignInstructions'),
    hint: text(isBin ? 'scanBinLoc' : 'scanNearestAL'),
    scan: () => scanner.showCameraBarcodeScanner(),
  }
}
