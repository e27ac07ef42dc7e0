import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { askedBefore, failedWith, orNone } from '@/back-end/service-error'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, succeeds } from '@/kit/changes'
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
 * The back end takes what was scanned for the section's top stock from now on. Should it refuse, or not answer, the
 * associate tries again, or goes on to the outs without. Answers whether they go on: who leaves the question stays where
 * they are.
 */
export async function replaceTopStock(section: SectionWorkSection, action: Action): Promise<boolean> {
  let why: string | undefined
  const replaced = replace(section)
  logEvent(action, 'SYSTEM')
  const isSaved = await succeeds(
    repeatable(section.aisleLoc!),
    replaced,
    () => void (why = explained(text('topStockNotSaved'))),
    // Given up half-way, the section would be left without any.
    { canCancel: false, tellUnclear: (said) => (why = said) },
  )
  if (isSaved || !why) return isSaved
  const isWanted = await isWantedAgain(why)
  return isWanted ? replaceTopStock(section, action) : isWanted === false
}

/** What is kept above the shelf of a section by the store's word. The code says that nothing belongs to it. */
export async function savedTopStock(sectionID: string): Promise<string[]> {
  const asked = AisleLocationServicesPublic.ALGetSectionToUPCAssignment({ user: user.getUser(), sectionID })
  const found = await orNone(asked, 100)
  return found
    .filter(({ relationshipType }) => String(relationshipType) === relationshipTypeCode)
    .map(({ UPC }) => String(UPC))
}

/**
 * Only what was there when the associate began gives way. Once some of that is gone, a colleague has scanned the same top
 * stock meanwhile, and what is there now is theirs: then all of it stays.
 */
async function replace(section: SectionWorkSection) {
  const sectionID = section.sectionId!
  const { upcs } = topStockOf(section)
  const saved = await askedBefore(savedTopStock(sectionID))
  const former = section.formerTopStock ?? saved
  const isReplaced = !former.every(isIn(saved))
  const outdated = isReplaced ? [] : former.filter((upc) => !isIn(upcs)(upc))
  const added = upcs.filter((upc) => !isIn(saved)(upc))
  const removed = outdated.length
    ? AisleLocationServicesPublic.ALRemoveAllUPCsFromSection({
        user: user.getUser(),
        sectionID,
        UPC: outdated.map((UPC) => ({ UPC, relationshipType: relationshipTypeCode })),
      })
    : Promise.resolve()
  await removed.catch(() => {})
  const assign = (some: readonly string[]) =>
    AisleLocationServicesPublic.ALAssignUPCToSection({
      user: user.getUser(),
      sectionID,
      UPC: some.map((upc) => ({ UPC: upc, relationshipType: { relationshipTypeCode } })),
    })
  if (added.length)
    await assign(added).catch((failure) => {
      if (!isUnknown(failure) && !isThere(failure)) throw failure
      return assignEach(upcs, added, assign)
    })
  // If this was refused, the former top stock still stands beside the new one.
  await removed
  section.formerTopStock = [...upcs]
}

const isIn = (upcs: readonly string[]) => (upc: string) => upcs.some((one) => Number(one) === Number(upc))

/** One label that the store doesn't know, or knows as an item that is there already, keeps all others out. */
async function assignEach(
  upcs: string[],
  added: readonly string[],
  assign: (some: readonly string[]) => Promise<unknown>,
) {
  const unknown: string[] = []
  for (const upc of added)
    await assign([upc]).catch((failure) => {
      if (isUnknown(failure)) unknown.push(...upcs.splice(upcs.indexOf(upc), 1))
      else if (!isThere(failure)) throw failure
    })
  if (unknown.length) $kvToastr.error(`${text('itemNotFound')}: ${unknown.join(', ')}`, 5000)
}

const isUnknown = (failure: unknown) => failedWith(failure, 100)
const isThere = (failure: unknown) => failedWith(failure, -268)

const isWantedAgain = (msg: string) =>
  $kvAdvPopup.show({
    title: text('errText'),
    msg,
    leftText: text('continueTxt'),
    leftTap: () => false,
    rightText: text('tryAgain'),
    rightTap: () => true,
  }) as Promise<boolean | undefined>
