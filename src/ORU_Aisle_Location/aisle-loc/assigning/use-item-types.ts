import { computed, ref } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { hasFlag } from '@/ORU_Mobile/landing-page/app-config'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'

/** Plainly assigned. */
const ASSIGNED = '3'

/** The ways in which an item may belong to a section, and the chosen one. Most stores don't tell them apart. */
export function useItemTypes(screen: Screen, supportId: '' | 'reltypeErrSetupAddID' = '') {
  const types = useAnswer(screen, {
    ask: $commonAisleServices.loadRelationshipType,
    whenFailed: (failure) =>
      void (wasCancelled(failure)
        ? screens.back()
        : tellAndLeave(screen, text('aisleRelationTypeError') + (supportId && text(supportId)))),
  })
  if (appScope.isKorvoOrTallis === 'Tallis' || hasFlag('@UA-FEAT')) void types.ask()

  const usual = computed(() => types.answer?.[0]?.relationshipTypeCode ?? ASSIGNED)
  const chosen = ref<string>()
  return {
    types: computed(() => types.answer ?? []),
    typeCode: computed({ get: () => chosen.value ?? usual.value, set: (code) => (chosen.value = code) }),
  }
}
