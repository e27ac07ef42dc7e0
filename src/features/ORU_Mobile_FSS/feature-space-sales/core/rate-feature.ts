/*
 * Shows a popup of stars and sends the chosen number to the service as the feature's rating. The
 * popup and its confirm handler share one reactive choice. The feature passed in takes the new
 * rating only after the request has succeeded.
 */
import { reactive } from 'vue'
import { text } from '@/core/text'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { inPopup } from '@/kit/telling'
import { FSSAssessmentService } from '../services/FSSAssessmentService'
import type { FeaturePlan } from '../services/feature-plan'
import Stars from '../widgets/stars.vue'
import { asking } from './asking'

type RatedFeature = Pick<FeaturePlan, 'featureId' | 'assessmentId'>

/** Asks the associate to rate a feature. No screen offers this. */
export function rateFeature(feature: RatedFeature) {
  // Starts from the rating the feature already has, in an object of its own, so closing the popup
  // without confirming leaves `feature` as it was.
  const choice = reactive({ stars: feature.assessmentId })
  return $kvTemplatePopup.show({
    title: text('feedbackTitle'),
    content: { component: Stars, props: { choice } },
    holdsScans: true,
    rightText: text('confirmText'),
    // Without a chosen star, confirming sends nothing.
    rightTap: () => void (choice.stars && save(feature, choice.stars)),
  })
}

async function save(feature: RatedFeature, assessmentValue: number): Promise<void> {
  const { featureId } = feature
  const ask = asking('FSSAssessmentService.saveData', { feature_id: featureId, value: assessmentValue })
  const rate = () => ask(FSSAssessmentService.saveData, { featureId, assessmentValue })
  // A feature has only one rating, so sending it again does no harm.
  const words = repeatable(`${text('feedbackTitle')}: ${assessmentValue}`, () =>
    save(feature, assessmentValue),
  )
  // After a failure, the feature keeps its former rating.
  if (!(await succeeds(words, rate, inPopup('errFeedback')))) return
  feature.assessmentId = assessmentValue
  void $kvBasicPopup.show({ title: text('feedbackTitle'), msg: text('feedbackComplete') })
}
