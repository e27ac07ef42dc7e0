/*
 * Lets an associate scan or type items for one place and submits them as a new precount. An entry
 * passes through add, which rejects invalid numbers and duplicates before it changes the list. On
 * submit, assign first settles earlier attempts for the same place, drops what they covered and
 * sends the rest. The precounts seen on opening are kept in task, so that later ones can be
 * noticed before anything is sent. Success is announced on this screen's behalf by
 * annualSelectPrecount, or here if the associate has already left.
 */
import { computed, ref, shallowRef } from 'vue'
import { scanner } from '@/core/device/scanner'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, textOrWords } from '@/core/text'
import { $userSettings } from '@/core/user-settings'
import { answerTo, useAnswer } from '@/kit/ask-back-end'
import { seenAt, settled, succeeds } from '@/kit/changes'
import { searchItem } from '@/kit/search-bar/search-item'
import { inPopup, tellAndLeave } from '@/kit/telling'
import { asScanned, upcOf } from '@/shared/items/typed-number'
import type { CountTaskLocation } from '../../common/count-task'
import { $invAuditScanItem } from '../../common/inventory-audit-scan-item.service'
import { $invAuditUtil } from '../../common/inventory-audit-util.service'
import { printAction } from '../../common/inventory-print.service'
import { $itemDataCache, forgetItemsOnceLeft } from '../../common/item-data-cache.service'
import type { AuditItemRecord } from '../../common/item-lookup/audit-item'
import { makePrecount, newPrecounts, precountsAt } from '../../common/new-precounts'
import { labelOf, precountsAsSeen } from '../../common/precounts-as-seen'
import { refuse } from '../../common/refuse'
import { logRenderTime } from '../../common/render-time'
import { CommonService } from '../../services/common-service.service'
import { assignPrecount, categoryOf } from './assign-precount'
import { WAS_ASSIGNED, type PrecountAssignmentLocation } from './assignment'

/** Collects the items to precount at a place. For a whole section, one item is enough: it tells the department. */
export function AnnualPrecountScanItemController(screen: Screen<'annualPrecountScanItem'>) {
  const { fixtureType = '', place } = screen.params
  const isWhole = place?.itemChoice === 'EntireSection'
  /** The newest item comes first. */
  const items = shallowRef<readonly AuditItemRecord[]>([])
  const department = ref(text('departmentTxt'))

  screen.header(() => ({
    title: text('assignCountTxt'),
    actions: [
      {
        label: text('searchText'),
        icon: 'search',
        onTap: () => void searchItem((typed) => void add(typed, true)),
      },
      printAction(),
    ],
  }))
  logRenderTime(screen, 'Scan Item', 'assign')

  // This object is shared and changed later: the answer to former fills in seen, and assign passes
  // the same object to precountsAsSeen.
  const task: CountTaskLocation = {
    fixtureType,
    taskType: 'COUNT',
    location: place?.location,
    locationName: place?.name,
  }
  /** A precount that a colleague adds to these meanwhile would count the same stock twice. */
  const former = useAnswer(screen, {
    ask: () => precountsAt({ fixtureType, location: place!.location }),
    whenAnswered: (there) => (task.seen = there.map(labelOf)),
    isQuiet: true,
  })
  if (place) void former.ask()

  screen.onEntered(() => {
    if (!place) void tellAndLeave(screen, text('errCurrentLocation'))
  })
  forgetItemsOnceLeft(screen)
  screen.on('scanned', (scanned = '') => void add(scanned))

  async function add(entered: string, isTyped = false) {
    const number = upcOf(parseInt(entered, 10))
    if (!number) return refuse('errInvalidNumberScanned2', '', 5000)
    // The cached UPC stands in for the entered number, so a known duplicate is found without
    // asking the back end.
    const upc = $itemDataCache.getItemData(number)?.upc ?? number
    if (isListed(upc)) return tellListed(upc !== number && !$invAuditUtil.isShelfLabel(number))
    const finding = $invAuditScanItem.getItemInfo([number], { isAutoAdded: 'N', isTyped })
    const found = await answerTo(finding, () => {})
    const item = found?.[0]
    if (!item) return
    // The item may already be on the list under another UPC of its chain.
    if (isListed(item.upc)) return tellListed(!isTyped || item.upc !== asScanned(entered))
    // The array is replaced, not changed in place, because a shallowRef reacts only to a new
    // value.
    items.value = isWhole ? [item] : [item, ...items.value]
    void nameDepartment(item)
  }

  const isListed = (number: number) =>
    items.value.some(({ upc, itemNbr }) => upc === number || Number(itemNbr) === number)

  const tellListed = (isOtherUpc: boolean) =>
    $kvToastr.info(text(isOtherUpc ? 'itemIsCrossRef' : 'itemIsAlreadyPresent'), 2000)

  async function nameDepartment(item: AuditItemRecord) {
    // If the names cannot be loaded, String takes the place of the lookup, and department 13 is
    // shown as "13".
    const nameOf = await CommonService.getDeptName().catch(() => String)
    // A slow answer for an older item must not overwrite the department of a newer one.
    if (items.value[0] === item) department.value = nameOf(item.upcDeptNbr)
  }

  /** Resolves to undefined if the associate leaves it open whether an earlier attempt was recorded. */
  async function assign(place: PrecountAssignmentLocation) {
    const { location } = place
    // This key ties attempts together. It goes to settled and to makePrecount unchanged, so a
    // retry finds what an earlier attempt for this fixture type and location has made.
    const about = `assigned ${fixtureType} ${location}`
    const name = text('precountAt', { '^^^': place.name ?? location })
    const made = await settled(newPrecounts, about)
    if (!made) return
    // Items that an earlier attempt has assigned leave the list. Assigned twice, they would be counted twice.
    const isAssigned = ({ upc }: AuditItemRecord) =>
      made.some(({ upcs }) => !upcs || (!isWhole && upcs.includes(upc)))
    const listed = (items.value = items.value.filter((item) => !isAssigned(item)))
    // Earlier attempts have covered the whole list, so this counts as success without another
    // request.
    if (!listed.length) return true
    // Deliberately not awaited: the lookup runs while the precounts at the place are checked, and
    // assignPrecount waits for it.
    const category = categoryOf(listed[0]!, place)
    const there = made.length ? undefined : await precountsAsSeen(task, 'errAssignPrecount')
    if (!made.length && !there) return
    // Missing UPCs mean the whole section, which is how isAssigned reads them on a later attempt.
    const upcs = isWhole ? undefined : listed.map(({ upc }) => upc)
    const change = () =>
      makePrecount(
        { about, name, location, fixtureType, upcs },
        () => assignPrecount(fixtureType, place, listed, category),
        there,
      )
    return succeeds(seenAt(name, text('invPrep')), change, inPopup('errAssignPrecount'), {
      canCancel: false,
    })
  }

  async function submit() {
    const isAssigned = await assign(place!)
    // Undefined is neither success nor failure. The list and the screen stay as they are, so the
    // associate can submit again.
    if (isAssigned === undefined) return
    if (isAssigned && !screen.inFront) {
      // The associate has left the screen. If they come back, nothing is left to submit.
      items.value = []
      return $kvToastr.success(text('precountAssignedMessage'), 5000)
    }
    // Must be set before going back, because annualSelectPrecount reads it on entry to show the
    // message.
    $userSettings.set(WAS_ASSIGNED, isAssigned)
    if (isAssigned) void screens.backPast(['annualPrecountScanItem', 'annualPrecountScanAisle'])
  }

  return {
    items,
    head: computed(() => ({
      titleLft: department.value,
      titleRgt: textOrWords(fixtureType.toLowerCase()),
      itemDsc1: place?.name,
      itemDsc2: `${text('skuTxt')} ${items.value.length}`,
    })),
    instruction: text(isWhole ? 'assignPrecountEntireSection' : 'precountScanTxt'),
    scan: () => scanner.showCameraBarcodeScanner(),
    showCrossReferences: ({ itemNbr }: AuditItemRecord) => $stateLoader.go('items-in-xref', { itemNbr }),
    submit,
  }
}
