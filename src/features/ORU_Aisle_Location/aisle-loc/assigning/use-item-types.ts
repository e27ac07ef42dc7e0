import { computed, ref } from 'vue'
import { hasFlag } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import type { TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { leaveWithout } from '../telling'

/** Plainly assigned. */
const ASSIGNED = '3'

/** The ways in which an item may belong to a section, and the chosen one. Most stores don't tell them apart. */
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
