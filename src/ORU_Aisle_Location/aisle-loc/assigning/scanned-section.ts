import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $commonAisleServices, type SectionInHand } from '@/ORU_Mobile/services/commonAisleServices.service'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

/** The section behind a label. Nothing else will do, no aisle either. */
export const scannedSection = (label: string) => answerTo(findSection(label), 'errInvalidLocation')

async function findSection(label: string): Promise<SectionInHand> {
  const place = await $commonAisleServices.findPlace(label)
  if (place?.state !== 'aisleLocSetup') throw new Error('that is no section')
  return place.params.section
}

/** What a section holds. When it cannot be had, the work goes on without it, unless the associate gave up. */
export async function heldOrNone<T>(held: Promise<T[]>, whenFailed: TextKey): Promise<T[] | undefined> {
  try {
    return await $oruLoading.during(held)
  } catch (failure) {
    if (wasCancelled(failure)) return
    $kvToastr.success(text(whenFailed), 5000)
    return []
  }
}
