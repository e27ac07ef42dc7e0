/*
 * Asks for a star rating in a popup, saves it through the assessment service and tells the
 * associate how that went. The feature object passed in is updated in place, so its holder sees
 * the new rating.
 */
import { reactive } from 'vue'
import { text } from '@/ORU_Mobile/core/text'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvTemplatePopup } from '@/ORU_Widgets_Components/components/template-popup/kv-template-popup'
import type { FeaturePlan } from '../services/feature-plan'
import { FSSAssessmentService } from '../services/FSSAssessmentService'
import Stars from '../widgets/stars.vue'
import { asking } from './asking'

type RatedFeature = Pick<FeaturePlan, 'featureId' | 'assessmentId'>

/** Asks what the associate thinks of a feature. */
export function rateFeature(feature: RatedFeature) {
  // A copy of the present rating: the stars can change it without touching the feature until the
  // save succeeds.
  const choice = reactive({ stars: feature.assessmentId })
  return $kvTemplatePopup.show({
    title: text('feedbackTitle'),
    content: { component: Stars, props: { choice } },
    holdsScans: true,
    rightText: text('confirmText'),
    // With no stars chosen, confirming saves nothing.
    rightTap: () => void (choice.stars && save(feature, choice.stars)),
  })
}

async function save(feature: RatedFeature, assessmentValue: number) {
  const { featureId } = feature
  const ask = asking('FSSAssessmentService.saveData', { feature_id: featureId, value: assessmentValue })
  try {
    await ask(FSSAssessmentService.saveData, { featureId, assessmentValue })
    // Set only after the call succeeds; a failed save keeps the earlier rating.
    feature.assessmentId = assessmentValue
    void $kvBasicPopup.show({ title: text('feedbackTitle'), msg: text('feedbackComplete') })
  } catch {
    void $kvBasicPopup.show({ msg: text('errFeedback') })
  }
}
