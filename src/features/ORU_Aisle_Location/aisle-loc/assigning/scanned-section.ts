import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import type { TextKey } from '@/core/text'
import { answerTo, report } from '@/kit/ask-back-end'
import { $commonAisleServices, type SectionInHand } from '@/shared/aisles/common-aisle-services'

/** Finds the section with the scanned label. The label of an aisle or a zone is refused. */
export const scannedSection = (label: string) => answerTo(findSection(label), 'errInvalidLocation')

async function findSection(label: string): Promise<SectionInHand> {
  const place = await $commonAisleServices.findPlace(label)
  if (place?.state !== 'aisleLocSetup') throw new Error('that is no section')
  return place.params.section
}

/**
 * Loads what a section holds. If that fails, the associate continues with an empty list. If the associate cancels,
 * resolves to undefined.
 */
export async function heldOrNone<T>(held: Promise<T[]>, whenFailed: TextKey): Promise<T[] | undefined> {
  try {
    return await $oruLoading.during(held)
  } catch (failure) {
    report(failure, whenFailed)
    return wasCancelled(failure) ? undefined : []
  }
}
