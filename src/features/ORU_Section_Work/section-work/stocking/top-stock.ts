import { reactive } from 'vue'
import { TOP_STOCK } from '@/back-end/adapters/aisle-location'
import type { ForChange } from '@/back-end/operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { askedBefore, failedWith, orNone } from '@/back-end/service-error'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { logEvent, type Action } from '../working-a-section/events'
import type { SectionWorkSection } from '../working-a-section/section'
import { keepTopStock } from '../working-a-section/section-audit'

/** The top stock of a section, as the associate has scanned it. */
export interface TopStock {
  upcs: string[]
  /** The items among them that didn't fit on the shelf and are still on the cart. They may fit after all. */
  returning: Set<string>
  /** The items among them that were saved and not scanned since. If others have taken them off, they stay off. */
  settled: readonly string[]
  /** Some items are on the cart, to be stocked on the shelf. */
  isOnCart: boolean
  wasScanned: boolean
}

/** Begins with what was scanned completely before. Until the section is closed, that stands there. */
export function topStockOf(section: SectionWorkSection): TopStock {
  const { topStock = [], unsavedTopStock: unsaved } = section.audit!.progress
  const isOnCart = !!unsaved
  return (section.topStock ??= reactive({
    upcs: [...(unsaved?.upcs ?? topStock)],
    returning: new Set(unsaved?.returning),
    settled: unsaved ? [] : topStock,
    isOnCart,
    wasScanned: isOnCart || topStock.length > 0,
  }))
}

/** Keeps what was scanned while other items are on the cart, in case the work is interrupted. */
export function keepUnsavedTopStock(section: SectionWorkSection) {
  const { upcs, returning } = topStockOf(section)
  keepTopStock(section.audit!, { unsavedTopStock: { upcs: [...upcs], returning: [...returning] } })
}

/** The back end's verdict on an item of the top stock, with the item's own UPC. The barcode may be that of its case. */
export const judge = (upc: string, purpose?: ForChange) =>
  ItemLookupServicesPublic.EvaluateOruRule({
    user: user.getUser(),
    upc,
    applicationName: 'SW_TOPSTOCK',
    ...purpose,
  })

/** Adds an item that didn't fit on the shelf. */
export async function returnToTopStock(section: SectionWorkSection, scanned: string) {
  const topStock = topStockOf(section)
  if (isIn(topStock.upcs)(scanned)) return
  const add = (upc: string) => {
    topStock.upcs.push(upc)
    topStock.returning.add(upc)
    keepUnsavedTopStock(section)
  }
  add(scanned)
  // The store lists the item by its own UPC.
  const verdict = await judge(scanned, { forApp: true }).catch(() => undefined)
  const own = verdict?.item?.upcNbr
  if (!own || isIn([scanned])(own) || !topStock.upcs.includes(scanned)) return
  topStock.upcs = topStock.upcs.filter((upc) => upc !== scanned)
  topStock.returning.delete(scanned)
  if (!isIn(topStock.upcs)(own)) add(String(own))
}

/**
 * Replaces the section's saved top stock with what the associate has scanned. If this fails, they can try again or go
 * on without. Resolves to whether they go on. Closing the question keeps them on the screen.
 */
export async function replaceTopStock(section: SectionWorkSection, action: Action): Promise<boolean> {
  let why: string | undefined
  logEvent(action, 'SYSTEM')
  const isSaved = await succeeds(
    repeatable(section.aisleLoc!),
    async () => {
      await replace(section)
      const topStock = topStockOf(section)
      topStock.settled = [...topStock.upcs]
      keepTopStock(section.audit!, { topStock: topStock.settled })
    },
    () => void (why = explained(text('topStockNotSaved'))),
    // The associate can't cancel, because the section could lose its top stock.
    { canCancel: false, tellUnclear: (said) => (why = said) },
  )
  if (isSaved || !why) return isSaved
  const isWanted = await isWantedAgain(why)
  return isWanted ? replaceTopStock(section, action) : isWanted === false
}

/** The top stock that the back end has saved for a section. Error 100 means that there is none. */
export async function savedTopStock(sectionID: string): Promise<string[]> {
  const asked = AisleLocationServicesPublic.ALGetSectionToUPCAssignment({ user: user.getUser(), sectionID })
  const found = await orNone(asked, 100)
  return found
    .filter(({ relationshipType }) => String(relationshipType) === TOP_STOCK)
    .map(({ UPC }) => String(UPC))
}

/**
 * Saves the scanned top stock, and removes only what was there when the associate began. If some of that is gone by
 * now and something new is there, a colleague has scanned the same top stock meanwhile. Nothing is removed then,
 * because the rest is the colleague's.
 */
async function replace(section: SectionWorkSection) {
  const sectionID = section.sectionId!
  const topStock = topStockOf(section)
  if (!topStock.upcs.length && section.formerTopStock?.length === 0) return
  const saved = await askedBefore(savedTopStock(sectionID))
  topStock.upcs = topStock.upcs.filter((upc) => isIn(saved)(upc) || !isIn(topStock.settled)(upc))
  const { upcs } = topStock
  const former = section.formerTopStock ?? saved
  const isReplaced = !former.every(isIn(saved)) && !saved.every(isIn(former))
  const outdated = isReplaced ? [] : former.filter((upc) => isIn(saved)(upc) && !isIn(upcs)(upc))
  const added = upcs.filter((upc) => !isIn(saved)(upc))
  const removed = outdated.length
    ? AisleLocationServicesPublic.ALRemoveAllUPCsFromSection({
        user: user.getUser(),
        sectionID,
        UPC: outdated.map((UPC) => ({ UPC, relationshipType: TOP_STOCK })),
      })
    : Promise.resolve()
  await removed.catch(() => {})
  const assign = (some: readonly string[]) =>
    AisleLocationServicesPublic.ALAssignUPCToSection({
      user: user.getUser(),
      sectionID,
      UPC: some.map((upc) => ({ UPC: upc, relationshipType: { relationshipTypeCode: TOP_STOCK } })),
    })
  if (added.length)
    await assign(added).catch((failure) => {
      if (!isUnknown(failure) && !isThere(failure)) throw failure
      return assignEach(upcs, added, assign)
    })
  // If the removal failed, the old top stock is still there next to the new one. The caller must know.
  await removed
  section.formerTopStock = [...upcs]
}

const isIn = (upcs: readonly string[]) => (upc: string) => upcs.some((one) => Number(one) === Number(upc))

/**
 * Saves item by item after the back end has refused the whole list. It does that if one label is unknown or already
 * saved.
 */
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
