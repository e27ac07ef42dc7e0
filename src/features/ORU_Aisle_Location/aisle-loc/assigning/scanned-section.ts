import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import type { TextKey } from '@/core/text'
import { answerTo, report } from '@/kit/ask-back-end'
import { $commonAisleServices, type SectionInHand } from '@/shared/aisles/common-aisle-services'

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
    report(failure, whenFailed)
    return wasCancelled(failure) ? undefined : []
  }
}
