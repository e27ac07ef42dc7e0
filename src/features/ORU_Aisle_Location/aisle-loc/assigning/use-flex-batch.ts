import { ref } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { putItemsOnFeature } from '../section-content/feature-display'
import { assignedTo, type SectionItem } from '../section-content/section-items'
import { outcomeOf, tellAll } from '../telling'
import { scannedItem } from './scanned-item'
import { useItemTypes } from './use-item-types'

/** An item that is to be flexed, and the way in which it will belong to its section. */
interface NewItem {
  upc: number
  itemNbr: string
  description: string
  price: number
  typeCode: string
}

/** The items that a section is to have besides its modulars. */
export function useFlexBatch(screen: Screen, section: SectionInHand, present: readonly SectionItem[]) {
  const items = ref<NewItem[]>([])
  const { types, typeCode } = useItemTypes(screen)
  let isTriedBefore = false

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
    if (said) $kvToastr.success(text(said), 5000)
    return !!said
  }

  async function done() {
    // What was refused or given up may have been done all the same.
    const assigned = isTriedBefore && (await answerTo(assignedTo(section.sectionId), 'ALGetUPCsInSecError'))
    if (isTriedBefore && !assigned) return
    isTriedBefore = true
    const isMissing = ({ upc, typeCode }: NewItem) =>
      !assigned || !assigned.some((one) => Number(one.UPC) === upc && one.relationshipType === typeCode)
    const isDone = await $oruLoading.during(assign(items.value.filter(isMissing)))
    if (!screen.inFront) broadcast('sectionChanged', section.sectionId)
    else if (isDone) await screens.back()
  }

  async function assign(missing: NewItem[]): Promise<boolean> {
    const { isDone, said } = await outcomeOf(
      missing.length > 0 &&
        AisleLocationServicesPublic.ALAssignUPCToSection({
          user: user.getUser(),
          sectionID: section.sectionId,
          UPC: missing.map(({ upc: UPC, typeCode }) => ({
            UPC,
            relationshipType: { relationshipTypeCode: typeCode },
          })),
        }),
      text('errAssigningItems'),
    )
    const features = isDone ? (await putItemsOnFeature(items.value)).said : []
    tellAll(said ?? text('multiFlexSuccess'), ...features)
    return isDone
  }

  /** Drops what was scanned. With nothing to drop, it is the way back. */
  function back() {
    if (items.value.length) items.value = []
    else void screens.back()
  }

  return { items, types, scan, done, back }
}
