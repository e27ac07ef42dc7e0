import { computed, ref } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import type { TextKey } from '@/ORU_Mobile/core/text'
import { hasFlag } from '@/ORU_Mobile/landing-page/app-config'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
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
