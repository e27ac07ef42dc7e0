import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { orNone } from '@/back-end/service-error'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { logEvent, type Action } from '../working-a-section/events'
import type { SectionWorkSection } from '../working-a-section/section'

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
 * The back end takes what was scanned for the section's top stock from now on. Should it refuse, the associate tries
 * again, or goes on to the outs without. Answers whether they go on: who leaves the question stays where they are.
 */
export async function replaceTopStock(section: SectionWorkSection, action: Action): Promise<boolean> {
  let isRefused = false
  const replaced = replace(section)
  logEvent(action, 'SYSTEM')
  // Given up half-way, the section would be left without any.
  await succeeds(section.aisleLoc!, replaced, () => void (isRefused = true), { canCancel: false })
  if (!isRefused) return true
  const isWanted = await isWantedAgain()
  return isWanted ? replaceTopStock(section, action) : isWanted === false
}

async function replace(section: SectionWorkSection) {
  const { ALRemoveAllUPCsFromSection, ALAssignUPCToSection } = AisleLocationServicesPublic
  const which = { user: user.getUser(), sectionID: section.sectionId! }
  const UPC = topStockOf(section).upcs.map((upc) => ({
    UPC: upc,
    relationshipType: { relationshipTypeCode },
  }))
  const removed = ALRemoveAllUPCsFromSection({ ...which, relationshipType: relationshipTypeCode })
  await removed.catch(() => {})
  if (UPC.length) await ALAssignUPCToSection({ ...which, UPC })
  // The code says that there was none to remove. Otherwise it is still there, beside the new one.
  await orNone(removed, 100)
}

const askForAnotherTry = () =>
  $kvAdvPopup.show({
    title: text('errText'),
    msg: text('topStockNotSaved'),
    leftText: text('continueTxt'),
    leftTap: () => false,
    rightText: text('tryAgain'),
    rightTap: () => true,
  }) as Promise<boolean | undefined>
