import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'
import { asking } from '../core/asking'
import { openFeaturesOf } from '../core/find-item'
import { useOnHand } from '../core/use-on-hand'
import { FSSPlanService } from '../services/FSSPlanService'
import type { FeatureItem, FeaturePlan } from '../services/feature-plan'

const details = ['fss-feature-details', 'fss-feature-plan-details'] as const

interface Found {
  features: FeaturePlan[]
  /** The item, if it is known but in no feature. */
  item?: FeatureItem
}

/** Shows the features that hold an item, or one feature that was chosen from a list. */
export function FSSFeatureDetailsController(screen: Screen<(typeof details)[number]>) {
  const { id = '', pid } = screen.params
  const loadOnHand = useOnHand(screen)
  const found = useAnswer(screen, {
    ask: () => (pid ? featureOf(pid) : $oruLoading.during(featuresWith(id), { holdsScans: false })),
    whenAnswered: ({ features }) => loadOnHand(features),
    whyFailed: 'errItemDetails',
    // A failure after a scan leads back to scan the next item. For a feature from a list, the screen offers another
    // try.
    whenFailed: () => void (pid || tellAndLeave(screen, text('errItemDetails'))),
    isQuiet: true,
  })

  screen.header(() => ({
    title: text('featureDetails'),
    // After several scans in a row, the back arrow skips all their screens.
    back: screens.behind?.state === 'fss-feature-details' ? () => void screens.backPast(details) : undefined,
  }))
  // Scanning the same item again reloads its features.
  screen.on('scanned', (scanned) => void (scanned && scanned === id ? found.ask() : openFeaturesOf(scanned)))
  void found.ask()

  return { found }
}

async function featureOf(featureId: string): Promise<Found> {
  const ask = asking('FSSPlanService.getById', { feature_id: parseInt(featureId, 10) })
  return { features: await ask(FSSPlanService.getById, { featureId }) }
}

/** `features` is empty if any of the matches is unknown or in no feature. */
async function featuresWith(itemId: string): Promise<Found> {
  const ask = asking('FSSPlanService.getDetails', { item_id: parseInt(itemId, 10) })
  const matches = await ask(FSSPlanService.getDetails, { itemId })
  const isInFeatures = matches.every(({ isValidItem, featureId }) => isValidItem && featureId)
  return {
    features: isInFeatures ? matches.flatMap(({ feature }) => feature ?? []) : [],
    item: matches.filter(({ isValidItem, featureId }) => isValidItem && !featureId).pop(),
  }
}
