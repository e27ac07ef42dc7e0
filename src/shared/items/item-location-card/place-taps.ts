import type {
  BackroomLocation,
  ModularLocation,
  SalesFloorLocation,
} from '@/back-end/adapters/product-locations'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { hasFeature } from '@/core/app-config'
import { padLeft } from '@/core/formats/helpers'
import { $stateLoader } from '@/core/screens/state-loader'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { $printModLabel } from '@/shared/ORU_Printing/printing-a-modular/print-mod-label'
import { $commonAisleServices } from '../../aisles/common-aisle-services'

/** What a tap on each kind of place does. A place without a function is only text. */
export interface PlaceTaps {
  aisle?: (place: SalesFloorLocation) => unknown
  modular?: (place: ModularLocation) => unknown
  backroom?: (bin: BackroomLocation) => unknown
}

/** The taps that work on every screen. The item's own screen adds the one that picks from a bin. */
export const placeTaps = (): PlaceTaps => ({
  aisle: hasFeature('@UA-AISLE-LOC') ? openSection : undefined,
  modular: openModular,
})

/** Opens the screen of a section on the sales floor. */
async function openSection({ zone, aisle, section }: SalesFloorLocation) {
  const found = await $commonAisleServices.navigateToLocation(`${zone}-${aisle}-${section.sectionId}`)
  if (found?.state === 'aisleLocSetup') void $stateLoader.go(found.state, found.params)
}

/** Lists the items of a modular, so that missing shelf labels can be printed. */
async function openModular({ planId }: ModularLocation) {
  const { GetProductsInLocation } = ItemLookupServicesPublic
  const modItems = await answerTo(GetProductsInLocation({ user: user.getUser(), planId }), 'errItemMod')
  if (!modItems) return
  // All items of a plan have the same category, so any of them tells it.
  const [last] = modItems.slice(-1)
  const name = last && `${padLeft(last.category, 4, '0')}-XXXX-XXXX`
  void $printModLabel.start({ modItems, department: last?.department, name })
}
