import { url, type WrapperOptions } from '@/back-end/operation'
import { FSSBaseWebservice } from './FSSBaseWebservice'

interface Assessment {
  featureId: number
  /** The number of stars, 1 to 5. */
  assessmentValue: number
}

export const FSSAssessmentService = {
  saveData({ user, featureId, assessmentValue }: WrapperOptions & Assessment) {
    const path = url`/api/feature/${featureId}/assess/${assessmentValue}`
    return FSSBaseWebservice.callService({ user, method: 'POST', path, data: {}, adapter: () => ({}) })
  },
}
