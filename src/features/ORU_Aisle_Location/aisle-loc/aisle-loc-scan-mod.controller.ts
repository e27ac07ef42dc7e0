import type { ModularSectionLocation } from '@/back-end/adapters/aisle-location'
import type { SectionModular } from '@/back-end/adapters/section-modular'
import { $kvToastr } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { nameOf } from './aisle-location'
import { isNumber } from './assigning/scanned-item'
import { useFlexBatch } from './assigning/use-flex-batch'
import { useModularBatch } from './assigning/use-modular-batch'
import type { SectionItem } from './section-content/section-items'

export interface SectionBatch {
  section: SectionInHand
  /** The section's present items, if the associate adds items. Otherwise `modulars` holds its present modulars. */
  items: SectionItem[]
  modulars: SectionModular[]
  /** All modulars of the category that the associate is placing. */
  category: ModularSectionLocation[]
}

/** Collects scanned items or modulars for one section, and assigns them together. */
export function AisleLocScanModController(screen: Screen<'aisleLocScanMod'>) {
  const { section, items, modulars, category } = screen.params
  const flex = items && useFlexBatch(screen, section!, items)
  const modular = items
    ? undefined
    : useModularBatch({ section: section!, present: modulars ?? [], category })
  const name = nameOf(section!)
  const { scan, isUnsent, isBegun, send, leave, back } = (flex || modular)!
  let isLookingUp = false

  screen.header(() => ({
    title: text(flex ? 'flexItemText' : 'assignModular'),
    // Cancelling a lookup keeps what was scanned before it.
    back: () => (isLookingUp ? $kvServiceManager.cancelReads() : back()),
  }))
  screen.unfinished({
    isThere: isUnsent,
    async ask() {
      // On another screen, the question must name the section.
      const title = screen.inFront ? text('updatesNotSavedTitle') : name
      const isWanted = await askYesOrNo(
        title,
        text(isBegun() ? 'updatesMaybeNotSavedText' : 'updatesNotSavedText'),
      )
      return isWanted === false || (!!isWanted && (await send()))
    },
  })
  screen.on('scanned', async (scanned) => {
    if (!isNumber(scanned)) return $kvToastr.error(text('invalidUPC'), 5000)
    isLookingUp = true
    await scan(scanned)
    isLookingUp = false
  })

  async function done() {
    if ((await send()) && screen.inFront) await leave()
  }

  return { name, flex, modular, done }
}
