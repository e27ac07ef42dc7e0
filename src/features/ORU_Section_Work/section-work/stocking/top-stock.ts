import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { $oruLoading } from '@/core/overlays/loading'
import { user } from '@/core/user'
import { logEvent, type Action } from '../working-a-section/events'
import type { SectionWorkSection } from '../working-a-section/section-in-hand'

/** What is kept above the shelf of a section, as the associate scanned it. */
export interface TopStock {
  upcs: string[]
  /** Some of it lies on the cart, and is to be stocked. */
  isOnCart: boolean
  wasScanned: boolean
}

export const topStockOf = (section: SectionWorkSection): TopStock =>
  (section.topStock ??= reactive({ upcs: [], isOnCart: false, wasScanned: false }))

/** How an item belongs to a section. */
const relationshipTypeCode = '7'

/**
 * The back end takes what was scanned for the section's top stock from now on. How that ends is not told: it keeps
 * nobody from the outs.
 */
export async function replaceTopStock(section: SectionWorkSection, action: Action) {
  const { ALRemoveAllUPCsFromSection, ALAssignUPCToSection } = AisleLocationServicesPublic
  const which = { user: user.getUser(), sectionID: section.sectionId! }
  const UPC = topStockOf(section).upcs.map((upc) => ({
    UPC: upc,
    relationshipType: { relationshipTypeCode },
  }))
  const removed = ALRemoveAllUPCsFromSection({ ...which, relationshipType: relationshipTypeCode })
  logEvent(action, 'SYSTEM')
  const replace = async () => {
    await removed.catch(() => {})
    if (UPC.length) await ALAssignUPCToSection({ ...which, UPC }).catch(() => {})
  }
  // Given up half-way, the section would be left without any.
  await $oruLoading.during(replace(), { canCancel: false })
}
