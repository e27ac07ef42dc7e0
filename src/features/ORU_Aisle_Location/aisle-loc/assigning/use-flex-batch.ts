import { ref } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable } from '@/kit/changes'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { nameOf } from '../aisle-location'
import { putItemsOnFeature } from '../section-content/feature-display'
import { assignItems, missingAt, type TypedItem } from '../section-content/item-changes'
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
  let assigned: TypedItem[] = []
  /** They were sent, and may have been recorded. */
  let isBegun = false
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
    // An answer may have stayed away, or a colleague may have added some: the back end takes none of them twice.
    const missing = await answerTo(missingAt(sectionId, wanted), 'ALGetUPCsInSecError', { isChange: true })
    if (!missing) return false
    const assignment = await outcomeOf(
      repeatable(`${missing.map(({ description }) => description).join(', ')} (${nameOf(section)})`),
      missing.length > 0 && assignItems(sectionId, missing),
      text('errAssigningItems'),
      text('multiFlexSuccess'),
    )
    if (!assignment.isDone) {
      isBegun = !assignment.refusal
      tellAll(assignment)
      return false
    }
    assigned = wanted
    tellAll(assignment, ...(await putItemsOnFeature(wanted)).told)
    return true
  }

  /** Drops what was scanned. With nothing to drop, or once it was sent, it is the way back. */
  function back() {
    if (items.value.length && !isBegun) items.value = []
    else void screens.back()
  }

  return {
    items,
    types,
    scan,
    isUnsent: () => !items.value.every((item) => assigned.some(isSame(item))),
    send,
    leave: () => screens.back(),
    back,
  }
}

const isSame = (one: TypedItem) => (other: TypedItem) =>
  one.upc === other.upc && one.typeCode === other.typeCode
