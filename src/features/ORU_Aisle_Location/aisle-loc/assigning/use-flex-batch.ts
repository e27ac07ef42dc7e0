import { ref } from 'vue'
import { TOP_STOCK } from '@/back-end/adapters/aisle-location'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable } from '@/kit/changes'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { placeOf } from '../aisle-location'
import { putItemsOnFeature } from '../section-content/feature-display'
import { assignItems, missingAt, type TypedItem } from '../section-content/item-changes'
import type { SectionItem } from '../section-content/section-items'
import { explainedAt, outcomeOf, tellAll, unlessDeleted } from '../telling'
import { scannedItem } from './scanned-item'
import { useItemTypes } from './use-item-types'

/** An item to add to a section, with the type of its assignment. */
interface NewItem extends TypedItem {
  itemNbr: string
  description: string
  price: number
}

/** Collects items that a section gets in addition to its modulars. */
export function useFlexBatch(screen: Screen, section: SectionInHand, present: readonly SectionItem[]) {
  const { sectionId } = section
  const place = placeOf(section)
  const items = ref<NewItem[]>([])
  /** The listed items that the section already has. */
  let assigned: TypedItem[] = []
  /** Whether the items were sent and may have been recorded. */
  let isBegun = false
  const { types, typeCode } = useItemTypes(screen)

  async function scan(scanned: string) {
    if (isListed(scanned)) return
    const item = await scannedItem(scanned)
    if (!item || isListed(String(item.upc))) return
    const { upc, itemNbr, description, retail: price } = item
    items.value.push({ upc, itemNbr, description, price, typeCode: typeCode.value })
  }

  /** Some shelf labels contain the item number, not the UPC. */
  function isListed(scanned: string) {
    const isMeant = ({ upc, itemNbr }: { upc: number; itemNbr?: string }) =>
      upc === Number(scanned) || (!!itemNbr && scanned.includes(itemNbr))
    const isPresent = present.some((item) => item.typeCode !== TOP_STOCK && isMeant(item))
    if (!isPresent && !items.value.some(isMeant)) return false
    $kvToastr.error(text(isPresent ? 'itemAlreadyExist' : 'errItemAlreadyInList'), 5000)
    return true
  }

  /** Assigns the items that are listed now. Later changes to the list don't affect the request. */
  async function send(): Promise<boolean> {
    const wanted = items.value.map((item) => ({ ...item }))
    // The section may already have some items, from an earlier request or from a colleague. The back end refuses to
    // add them again.
    const whenFailed = unlessDeleted(place, 'ALGetUPCsInSecError')
    const missing = await answerTo(missingAt(sectionId, wanted), whenFailed, { isChange: true })
    if (!missing) return false
    const assignment = await outcomeOf(
      repeatable(`${missing.map(({ description }) => description).join(', ')} (${place.name})`),
      missing.length > 0 && (() => assignItems(sectionId, missing)),
      text('errAssigningItems'),
      text('multiFlexSuccess'),
    )
    if (!assignment.isDone) {
      isBegun = !assignment.refusal
      tellAll(await explainedAt(place, assignment))
      return false
    }
    assigned = wanted
    tellAll(assignment, ...(await putItemsOnFeature(wanted)).told)
    return true
  }

  /** Clears the list. Leaves the screen if the list is empty or was already sent. */
  function back() {
    if (items.value.length && !isBegun) items.value = []
    else void screens.back()
  }

  return {
    items,
    types,
    scan,
    isBegun: () => isBegun,
    isUnsent: () => !items.value.every((item) => assigned.some(isSame(item))),
    send,
    leave: () => screens.back(),
    back,
  }
}

const isSame = (one: TypedItem) => (other: TypedItem) =>
  one.upc === other.upc && one.typeCode === other.typeCode
