import { computed, ref } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { failedWith, hasStatus } from '@/back-end/service-error'
import { scanner } from '@/core/device/scanner'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { nameOf } from '../aisle-location'
import { putItemsOnFeature, removeItemsFromFeature } from '../section-content/feature-display'
import { assignedTo, itemsBehind, type SectionItem } from '../section-content/section-items'
import { outcomeOf, saysMinusOne, tellAll } from '../telling'
import { heldOrNone, scannedSection } from './scanned-section'
import { useItemTypes } from './use-item-types'

/** Another item of the section, which may make room. */
interface OtherItem extends SectionItem {
  isLeaving?: boolean
}

/** One item for a section that is scanned. */
export function useFlexItem(screen: Screen<'aisleLocFlexItem'>) {
  const { nbr = '', desc = '', itemNbr } = screen.params
  const upc = parseInt(nbr, 10)
  const section = ref<SectionInHand>()
  const others = ref<OtherItem[]>([])
  const { types, typeCode } = useItemTypes(screen)

  async function scan(label: string) {
    const assigned = await heldOrNone(assignedTo(label), 'ALGetUPCsInSecError')
    if (!assigned) return
    if (assigned.some(({ UPC }) => parseInt(UPC, 10) === upc))
      return $kvToastr.success(text('errItemAlreadyInLoc'), 2000)
    const [found, items] = await Promise.all([scannedSection(label), itemsBehind(assigned, 'errItemDetails')])
    // A hold that began after the screen was left would never end.
    if (!found || !screen.inFront) return
    section.value = found
    others.value = items
    // There is nothing more to scan here.
    screen.onLeft(scanner.hold())
  }

  async function done() {
    const [assignment, removal] = await $oruLoading.during(Promise.all([assign(), removeOthers()]))
    const isThere = assignment.isDone || failedWith(assignment.failure, -268)
    const item = isThere && itemNbr ? [{ upc, itemNbr, typeCode: typeCode.value }] : []
    const feature = await $oruLoading.during(putItemsOnFeature(item))
    tellAll(assignment.said, ...feature.said, ...removal)
    if (saysMinusOne(assignment.failure)) await $kvBasicPopup.show({ msg: text('errInvalidALLabel') })
    if (feature.isDone && screen.inFront) await $stateLoader.go('item-lookup', { upc })
  }

  const assign = () =>
    outcomeOf(
      AisleLocationServicesPublic.ALAssignUPCToSection({
        user: user.getUser(),
        sectionID: section.value!.sectionId,
        UPC: [{ UPC: upc, relationshipType: { relationshipTypeCode: typeCode.value } }],
      }),
      whyNot,
      text('singleItemFlexSuccess'),
    )

  async function removeOthers() {
    const leaving = others.value.filter(({ isLeaving }) => isLeaving)
    const staying = others.value.filter(({ isLeaving }) => !isLeaving)
    const removal = await outcomeOf(
      leaving.length > 0 &&
        AisleLocationServicesPublic.ALRemoveAllUPCsFromSection({
          user: user.getUser(),
          sectionID: section.value!.sectionId,
          UPC: leaving.map(({ upc: UPC, typeCode: relationshipType }) => ({ UPC, relationshipType })),
          appName: true,
        }),
      text('aisleRemoveItemError'),
    )
    if (!removal.isDone) return [removal.said]
    others.value = staying
    return (await removeItemsFromFeature(leaving, staying)).said
  }

  return {
    item: { upc, name: desc },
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
