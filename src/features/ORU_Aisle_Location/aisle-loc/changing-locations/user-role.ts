import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'

/** Loads the associate's role, if it isn't known yet. If that fails, the associate must leave these screens. */
export async function knowsRole(screen: Screen, supportId: TextKey): Promise<boolean> {
  if (user.getUser().jobCode) return true
  try {
    await $oruLoading.during(getUserJobCode('AL'))
    return true
  } catch (failure) {
    const leave = () => screens.backPast(['aisleLocZone', 'aisleLocAisle', 'aisleLocSection'])
    report(failure, () => void tellAndLeave(screen, text('alJobValidateFail') + text(supportId), leave))
    return false
  }
}

async function getUserJobCode(application: string) {
  // Another associate may have signed in before the reply arrives, and must not get this role.
  const associate = user.getUser()
  const reply = await AisleLocationServicesPublic.ALValidateUserJobCode({ user: associate, application })
  associate.jobCode = [reply.userTypeList ?? []].flat()
}
