import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { user } from '@/ORU_Widgets_Components/components/user/user'

/** Asks once what the associate may do with locations. Without an answer there is no staying here. */
export async function knowsRole(screen: Screen, supportId: TextKey): Promise<boolean> {
  if (user.getUser().jobCode) return true
  try {
    await $oruLoading.during(user.getUserJobCode('AL'))
    return true
  } catch {
    void tellAndLeave(screen, text('alJobValidateFail') + text(supportId), () =>
      screens.backPast(['aisleLocZone', 'aisleLocAisle', 'aisleLocSection']),
    )
    return false
  }
}
