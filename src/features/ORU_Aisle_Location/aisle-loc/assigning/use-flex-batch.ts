import { ref } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { settled } from '@/kit/former-changes'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { nameOf } from '../aisle-location'
import { putItemsOnFeature } from '../section-content/feature-display'
import { assignItems, itemChanges, type TypedItem } from '../section-content/item-changes'
import type { SectionItem } from '../section-content/section-items'
import { outcomeOf, tellAll } from '../telling'
import { scannedItem } from './scanned-item'
import { useItemTypes } from './use-item-types'

/** An item that is to be flexed, and the way in which it will belong to its section. */
interface NewItem extends TypedItem {
  itemNbr: string
  description: string
  price: number
}

/** The items that a section is to have besides its modulars. */
export function useFlexBatch(screen: Screen, section: SectionInHand, present: readonly SectionItem[]) {
  const { sectionId } = section
  const items = ref<NewItem[]>([])
  /** Those of them that the section has by now. */
  const assigned: TypedItem[] = []
  const missingOf = (wanted: NewItem[]) => wanted.filter((item) => !assigned.some(isSame(item)))
  const { types, typeCode } = useItemTypes(screen)

  async function scan(scanned: string) {
    if (isListed(scanned)) return
    const item = await scannedItem(scanned)
    if (!item || isListed(String(item.upc))) return
    const { upc, itemNbr, description, retail: price } = item
    items.value.push({ upc, itemNbr, description, price, typeCode: typeCode.value })
  }

  /** Some shelf labels hold the item's number. */
  function isListed(scanned: string) {
    const isMeant = ({ upc, itemNbr }: { upc: number; itemNbr?: string }) =>
      upc === Number(scanned) || (!!itemNbr && scanned.includes(itemNbr))
    const said = present.some(isMeant)
      ? 'itemAlreadyExist'
      : items.value.some(isMeant)
        ? 'errItemAlreadyInList'
        : undefined
    if (said) $kvToastr.error(text(said), 5000)
    return !!said
  }

  /** Assigns what is listed now, whatever becomes of the list. */
  async function send(): Promise<boolean> {
    const wanted = items.value.map((item) => ({ ...item }))
    const former = await settled(nameOf(section), itemChanges, sectionId)
    if (!former) return false
    assigned.push(...former.filter(({ isThere }) => isThere).flatMap(({ items }) => items))
    const sent = missingOf(wanted)
    const assignment = await outcomeOf(
      nameOf(section),
      sent.length > 0 && assignItems(sectionId, sent),
      text('errAssigningItems'),
    )
    if (!assignment.isDone) {
      tellAll(assignment)
      return false
    }
    assigned.push(...sent)
    tellAll({ said: text('multiFlexSuccess') }, ...(await putItemsOnFeature(wanted)).told)
    return true
  }

  /** Drops what was scanned. With nothing to drop, it is the way back. */
  function back() {
    if (items.value.length) items.value = []
    else void screens.back()
  }

  return {
    items,
    types,
    scan,
    isUnsent: () => missingOf(items.value).length > 0,
    send,
    leave: () => screens.back(),
    back,
  }
}

const isSame = (one: TypedItem) => (other: TypedItem) =>
  one.upc === other.upc && one.typeCode === other.typeCode
