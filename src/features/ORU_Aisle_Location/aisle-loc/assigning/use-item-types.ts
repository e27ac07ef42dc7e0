import { computed, ref } from 'vue'
import { hasFlag } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import type { TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { leaveWithout } from '../telling'

/** The code of the plain type, without a feature. */
const ASSIGNED = '3'

/** The types with which an item can be assigned to a section, and the chosen one. Most stores use only one type. */
export function useItemTypes(screen: Screen, ...supportId: TextKey[]) {
  const types = useAnswer(screen, {
    ask: $commonAisleServices.loadRelationshipType,
    whenFailed: leaveWithout(screen, 'aisleRelationTypeError', ...supportId),
  })
  if (appScope.isKorvoOrTallis === 'Tallis' || hasFlag('@UA-FEAT')) void types.ask()

  const usual = computed(() => types.answer?.[0]?.relationshipTypeCode ?? ASSIGNED)
  const chosen = ref<string>()
  return {
    types: computed(() => types.answer ?? []),
    typeCode: computed({ get: () => chosen.value ?? usual.value, set: (code) => (chosen.value = code) }),
  }
}
