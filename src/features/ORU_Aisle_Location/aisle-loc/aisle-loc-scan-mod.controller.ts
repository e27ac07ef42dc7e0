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
  /** What it has so far: its items, where others are to join them, or else its modulars. */
  items: SectionItem[]
  modulars: SectionModular[]
  /** All modulars of the category that the associate works through. */
  category: ModularSectionLocation[]
}

/** Items or modulars for one section, scanned one after another and assigned together. */
export function AisleLocScanModController(screen: Screen<'aisleLocScanMod'>) {
  const { section, items, modulars, category } = screen.params
  const flex = items && useFlexBatch(screen, section!, items)
  const modular = items
    ? undefined
    : useModularBatch({ section: section!, present: modulars ?? [], category })
  const name = nameOf(section!)
  const { scan, isUnsent, send, leave, back } = (flex || modular)!
  let isLookingUp = false

  screen.header(() => ({
    title: text(flex ? 'flexItemText' : 'assignModular'),
    // Whoever gives up a lookup keeps what was scanned before it.
    back: () => (isLookingUp ? $kvServiceManager.cancelReads() : back()),
  }))
  screen.unfinished({
    isThere: isUnsent,
    async ask() {
      // Elsewhere the associate has to hear which section is meant.
      const title = screen.inFront ? text('updatesNotSavedTitle') : name
      const isWanted = await askYesOrNo(title, text('updatesNotSavedText'))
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
