import { computed, reactive, ref } from 'vue'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { appScope } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvAdvPopup, askYesOrNo } from '@/kit/dialogs/adv-popup'
import { useBinAudit } from '@/shared/bins/bin-audit'
import { binInHand, layDown, takeInHand } from '@/shared/bins/bin-selection'
import { showBinMenu, typeUpc } from '@/shared/bins/bin-work'
import { staysBehind } from '@/shared/bins/leaving-a-bin'
import { usePrecounts } from './capping-a-bin/annual-precounts'
import { cappingActions } from './capping-a-bin/capping-actions'
import { asTold, type CountedItem } from './capping-a-bin/counted-item'
import { useCountedItems } from './capping-a-bin/counted-items'
import { usePicks } from './capping-a-bin/pick-items'
import { printSupplierLabel } from './capping-a-bin/supplier-label'
import { SECTION } from './capping-a-bin/usage'

/** As long as nothing was scanned, the audit stands a little longer when the associate turns away. */
const TURNED_AWAY_MS = 500

/** Counts what a bin holds: that is what the books say of it from then on. */
export function BackroomToolMainController(screen: Screen<'backroomToolMain'>) {
  const { sgln = '', sensitivityLevel, backState, binName, view } = screen.params
  const inHand = binName ? { bin: binName, sgln } : binInHand()
  const bin = reactive({ bin: '', ...inHand, sgln })
  /** The bin was seen to, or another one is in hand: the way back leads past this screen. */
  let isOver = inHand?.sgln !== sgln
  const asksForPicks = !view && backState !== 'edit-inventory'
  /** Counts want nothing but the count. */
  const leadsToPicks = !view && sensitivityLevel !== '0'

  const precounts = usePrecounts(screen, bin)
  const audit = useBinAudit(screen, { appSection: SECTION, sgln, whyHeld: inProgress, precounts })
  const picks = usePicks(screen, bin)
  const items = useCountedItems({ sgln, sensitivityLevel, isAsking: picks.isAsking, whenFound })
  const isRecording = ref(false)
  const isBusy = computed(() => items.isBusy || isRecording.value)

  screen.header(() => ({
    title: inMarket(items.hasStarted ? 'capText' : 'capPicksText'),
    backDisabled: isBusy.value,
    menuDisabled: isBusy.value,
    actions: [
      { label: text('searchText'), icon: 'search', onTap: showSearch, disabled: isBusy.value },
      { label: text('moreText'), icon: 'more', onTap: () => showBinMenu(bin), disabled: isBusy.value },
    ],
  }))

  screen.onEntered(() => {
    if (isOver) return void screens.back()
    if (screens.justLeft?.state === 'backroom-tool-picks') void refreshNumPicks()
    if (audit.isOpen) return
    items.startOver()
    void audit.begin()
  })

  async function refreshNumPicks() {
    const { binBarcode } = bin
    const wanted = binBarcode ? { binBarcode } : { sgln }
    const found = await answerTo(logged(SECTION, BinningServicesPublic.GetBinList, wanted), 'errGetNumPicks')
    bin.nbrOfPicks = Number(found?.[0]?.nbrOfPicks) || 0
  }

  screen.on('scanned', runSearch)
  screen.on('rerunSearch', (upc) => screen.inFront && runSearch(upc))

  function runSearch(upc = '') {
    if (audit.isOpen) void items.runSearch(upc)
    else $audio.error()
  }

  async function showSearch() {
    const upc = await typeUpc()
    if (upc) runSearch(upc)
    else $kvToastr.success(text('errScanEnterUPC'), 3000)
  }

  async function whenFound(counted: CountedItem): Promise<boolean> {
    if (!asksForPicks) return true
    const isSuppliers = counted.applicationName === 'SUPPLIER'
    if (isSuppliers) printSupplierLabel(screen, counted)
    if (isSuppliers || !counted.pickableQty || !screen.inFront) return true
    $audio.notify()
    return picks.pick(counted, 'System')
  }

  screen.on('itemMovedSuccess', ({ movedItem }) => {
    $kvToastr.success(text('moveItemSuccess'), 3000)
    items.drop(movedItem)
  })

  async function finalizeAudit() {
    const counted = items.itemList.map((one) => ({
      ...one.item,
      displayQuantity: asTold(one, one.item.displayQuantity),
    }))
    if (!counted.length && !(await askToDump())) return
    if (counted.some(({ displayQuantity }) => displayQuantity <= 0))
      return $kvToastr.success(text('errQuantityInvalid'), 5000)
    isRecording.value = true
    const isDone = await audit.record(counted)
    isRecording.value = false
    // The next associate may have a bin in hand by now.
    if (!isDone || !screen.inFront) return
    layDown()
    void screens.back()
  }

  screen.onBeforeLeave(async (to) => {
    if (isRecording.value) return false
    await audit.begun()
    if (!audit.isOpen || staysBehind(to)) return true
    if (items.hasStarted || items.isBusy) {
      if (!(await askYesOrNo(text('cancel'), text('scanNoSave') + text('bkrmToolCancelChanges'))))
        return false
    } else await $oruLoading.during(new Promise((resolve) => setTimeout(resolve, TURNED_AWAY_MS)))
    const isCancelled = await audit.cancel()
    if (!isCancelled && !audit.isGivenUp) return false
    if (to.state !== 'backroom-tool-picks') {
      isOver = true
      layDown()
    }
    // Without that, the way leads no further than one screen back.
    return isCancelled || (screens.behind ?? true)
  })

  return {
    bin,
    audit,
    items,
    isBusy,
    instruction: inMarket('beginScanToCapText'),
    offersPicks: computed(() => leadsToPicks && !!bin.nbrOfPicks),
    navToPicks() {
      // It may have been laid down on the way to other work.
      takeInHand(bin)
      void $stateLoader.go('backroom-tool-picks', { sgln })
    },
    actions: (counted: CountedItem) => cappingActions(counted, { sgln, items, picks }),
    finalizeAudit,
  }
}

type MarketText = 'capText' | 'capPicksText' | 'beginScanToCapText'
const inMarket = (key: MarketText) => text(appScope.international ? `${key}Intl` : key)

/** The last word of the description is the user id of whoever counts the bin. */
const inProgress = (description: string) =>
  `${text('errAuditInProgress')} ${description.trim().split(/\s+/).pop()}`

const askToDump = () =>
  $kvAdvPopup.show({
    title: text('dumpBinText'),
    msg: text('dumpBinConfirmText'),
    leftText: text('cancel').toUpperCase(),
    rightText: text('dumpText').toUpperCase(),
    rightTap: () => true,
  })
