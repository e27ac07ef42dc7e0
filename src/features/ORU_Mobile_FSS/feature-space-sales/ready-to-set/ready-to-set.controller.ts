import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { asking } from '../core/asking'
import { useFeatureSearch } from '../core/use-feature-search'
import { FSSPlanService } from '../services/FSSPlanService'

export function FSSReadyToSetController(screen: Screen) {
  screen.header(() => ({ title: text('readyToSet') }))

  return useFeatureSearch(screen, {
    find: (search) =>
      asking('FSSPlanService.getReadyToSet', { data: search })(FSSPlanService.getReadyToSet, search),
    whyFailed: 'errReadyToSet',
    closesAnyway: true,
  })
}
