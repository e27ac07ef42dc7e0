import { computed, ref } from 'vue'
import { TOP_STOCK } from '@/back-end/adapters/aisle-location'
import { failedWith, hasStatus } from '@/back-end/service-error'
import { scanner } from '@/core/device/scanner'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { repeatable } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { isStillTrue } from '@/kit/still-true'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { nameOf, placeOf } from '../aisle-location'
import { leavingFeature, putItemsOnFeature } from '../section-content/feature-display'
import { assignItems, missingAmong, takeOffItems } from '../section-content/item-changes'
import { assignedTo, itemsBehind, type SectionItem } from '../section-content/section-items'
import { outcomeOf, saysMinusOne, tellAll, unlessDeleted } from '../telling'
import { heldOrNone, scannedSection } from './scanned-section'
import { useItemTypes } from './use-item-types'

/** Another item of the section. The associate can remove it to make room. */
interface OtherItem extends SectionItem {
  isLeaving?: boolean
}

/** Assigns one item to a section that the associate scans. */
export function useFlexItem(screen: Screen<'aisleLocFlexItem'>) {
  const { nbr = '', desc = '', itemNbr } = screen.params
  const upc = parseInt(nbr, 10)
  const section = ref<SectionInHand>()
  const others = ref<OtherItem[]>([])
  /** The types with which the section already has this item. A colleague may have added it since the scan. */
  let otherTypes: string[] = []
  const { types, typeCode } = useItemTypes(screen)

  async function scan(label: string) {
    const assigned = await heldOrNone(assignedTo(label), 'ALGetUPCsInSecError')
    if (!assigned) return
    const own = assigned.filter(({ UPC }) => parseInt(UPC, 10) === upc)
    if (own.some(({ relationshipType }) => relationshipType !== TOP_STOCK))
      return $kvToastr.error(text('errItemAlreadyInLoc'), 2000)
    const besides = assigned.filter((one) => !own.includes(one))
    const [found, items] = await Promise.all([scannedSection(label), itemsBehind(besides, 'errItemDetails')])
    // After the screen is left, nothing would release the scanner again.
    if (!found || !screen.inFront) return
    section.value = found
    others.value = items
    // The section is known now, so the scanner is blocked until the associate leaves.
    screen.onLeft(scanner.hold())
  }

  async function done() {
    const sectionId = section.value!.sectionId
    const item = { upc, typeCode: typeCode.value, description: desc || String(upc) }
    // The reply to an earlier DONE may have been lost.
    let missing = [item]
    const isAsKnown = await isStillTrue({
      shown: otherTypes,
      async read() {
        const assigned = await assignedTo(sectionId, { forApp: true })
        missing = missingAmong(assigned, [item])
        return assigned
          .filter(
            (one) => Number(one.UPC) === upc && ![TOP_STOCK, item.typeCode].includes(one.relationshipType),
          )
          .map(({ relationshipTypeName }) => relationshipTypeName)
      },
      whenNew(now) {
        otherTypes = now
        return `${item.description}: ${now.join(', ')}`
      },
      whenFailed: unlessDeleted(placeOf(section.value!), 'ALGetUPCsInSecError'),
    })
    if (!isAsKnown) return
    const [assignment, removal] = await Promise.all([
      outcomeOf(
        repeatable(`${item.description} (${nameOf(section.value!)})`),
        missing.length > 0 && (() => assignItems(sectionId, missing)),
        whyNot,
        text('singleItemFlexSuccess'),
        2000,
      ),
      removeOthers(sectionId),
    ])
    const isThere = assignment.isDone || failedWith(assignment.refusal, -268)
    const feature = await putItemsOnFeature(isThere && itemNbr ? [{ ...item, itemNbr }] : [])
    // It is no failure if the section already has the item.
    tellAll(isThere ? { ...assignment, refusal: undefined } : assignment, ...feature.told, ...removal)
    if (saysMinusOne(assignment.refusal)) await $kvBasicPopup.show({ msg: text('errInvalidALLabel') })
    // If the outcome is unclear or the feature failed, the associate stays and can tap DONE again.
    if (assignment.isUnclear || !feature.isDone || !screen.inFront) return
    await $stateLoader.go('item-lookup', { upc })
  }

  async function removeOthers(sectionId: string) {
    const leaving = others.value.filter(({ isLeaving }) => isLeaving)
    const staying = others.value.filter(({ isLeaving }) => !isLeaving)
    const leaveFeature = leavingFeature(section.value!, leaving)
    const removal = await outcomeOf(
      repeatable(
        `${leaving.map(({ description, upc }) => description ?? upc).join(', ')} (${text('remove')})`,
      ),
      leaving.length > 0 && (() => takeOffItems(sectionId, leaving)),
      text('aisleRemoveItemError'),
    )
    if (!removal.isDone) return [removal]
    others.value = staying
    return (await leaveFeature(staying)).told
  }

  return {
    item: { upc, description: desc },
    place: computed(() => section.value && nameOf(section.value)),
    types,
    typeCode,
    others,
    scan,
    done,
  }
}

function whyNot(failure: unknown) {
  if (failedWith(failure, 100) || hasStatus(failure, 404)) return text('errItemLookup')
  if (failedWith(failure, -268)) return text('errItemAlreadyInLoc')
  return saysMinusOne(failure) ? '' : text('errAssigningItems')
}
