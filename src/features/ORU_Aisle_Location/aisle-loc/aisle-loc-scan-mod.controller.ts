import type { ModularSectionLocation } from '@/back-end/adapters/aisle-location'
import type { SectionModular } from '@/back-end/adapters/section-modular'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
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
    : useModularBatch(screen, { section: section!, present: modulars ?? [], category })
  const { scan, back } = (flex || modular)!

  screen.header(() => ({ title: text(flex ? 'flexItemText' : 'assignModular'), back }))
  screen.on('scanned', (scanned) => {
    if (isNumber(scanned)) void scan(scanned)
    else $kvToastr.success(text('invalidUPC'), 5000)
  })

  return { name: nameOf(section!), flex, modular }
}
