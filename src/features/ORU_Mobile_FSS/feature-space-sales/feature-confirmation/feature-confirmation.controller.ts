import { ref } from 'vue'
import { markup } from '@/core/markup'
import { $kvToastr } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { upcOf } from '@/shared/items/typed-number'
import { asking } from '../core/asking'
import { scanWithCamera, searchButton } from '../core/find-item'
import { putOnFeature } from '../core/put-on-feature'
import { FSSPlanService, type ConfirmSetResult } from '../services/FSSPlanService'

const figures = [
  'featuresScanned',
  'newHomeOfficeFeatures',
  'continuingHomeOfficeFeatures',
  'otherFeatures',
] as const
type Figures = Pick<ConfirmSetResult, (typeof figures)[number]>

/** Confirms that features are set. The associate scans one item of each feature. */
export function FSSFeatureConfirmationController(screen: Screen<'fss-feature-confirmation'>) {
  /** The number of confirmed scans. */
  const count = ref(0)
  const summary = ref<Figures>()
  let confirmed: Figures | undefined

  screen.header(() => ({
    title: text('featureConfirmation'),
    actions: [searchButton((typed) => void confirm(upcOf(typed) ?? typed))],
  }))
  screen.on('scanned', (scanned) => void (scanned && confirm(scanned)))

  async function confirm(entry: string | number): Promise<void> {
    const ask = asking('FSSPlanService.Confirmset', { data: [entry] })
    // Several requests may be running, so the message names the item to scan again.
    const tellFailure = () => $kvBasicPopup.show({ msg: markup`${text('errConfirmSet')}<br><b>${entry}</b>` })
    async function change() {
      const result = await ask(FSSPlanService.confirmSet, { itemIds: [entry] })
      void putOnFeature(result.relatedItems)
      // The service doesn't know this item.
      if (result.invalidItemIds.length) return void tellFailure()
      count.value++
      confirmed = added(confirmed, result)
    }
    const words = repeatable(entry, () => confirm(entry))
    await succeeds(words, change, tellFailure, { holdsScans: false })
  }

  /** Shows the summary. Later scans are still confirmed, but not added to it. */
  const finishScanning = () => void (summary.value = confirmed)

  function finish() {
    $kvToastr.success(text('completeText'), 5000)
    void screens.returnTo((screen.params.retRoute as PlaceName) || 'main-sales-floor-tool')
  }

  return { count, summary, finishScanning, finish, scanWithCamera }
}

const added = (one: Figures | undefined, other: Figures) =>
  Object.fromEntries(figures.map((name) => [name, (one?.[name] ?? 0) + other[name]])) as unknown as Figures
