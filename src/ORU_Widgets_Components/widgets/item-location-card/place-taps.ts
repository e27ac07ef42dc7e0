import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import { padLeft } from '@/ORU_Mobile/core/helpers'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { hasFeature } from '@/ORU_Mobile/landing-page/app-config'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import type {
  BackroomLocation,
  ModularLocation,
  SalesFloorLocation,
} from '@/ORU_SOAPClient/adapters/product-locations'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { user } from '../../components/user/user'
import { $printModLabel } from '../mod-print/print-mod-label.service'

/** What a tap on an item's places does. Without a function, a place is only read. */
export interface PlaceTaps {
  aisle?: (place: SalesFloorLocation) => unknown
  modular?: (place: ModularLocation) => unknown
  backroom?: (bin: BackroomLocation) => unknown
}

/** What they do on every screen. Only the item's own screen picks from its bins. */
export const placeTaps = (): PlaceTaps => ({
  aisle: hasFeature('@UA-AISLE-LOC') ? openSection : undefined,
  modular: openModular,
})

/** Shows what belongs to a section of an aisle. */
async function openSection({ zone, aisle, section }: SalesFloorLocation) {
  const found = await $commonAisleServices.navigateToLocation(`${zone}-${aisle}-${section.sectionId}`)
  if (found?.state === 'aisleLocSetup') void $stateLoader.go(found.state, found.params)
}

/** Lists the items of a modular, for the shelf labels that are missing there. */
async function openModular({ planId }: ModularLocation) {
  const { GetProductsInLocation } = ItemLookupServicesPublic
  const modItems = await answerTo(GetProductsInLocation({ user: user.getUser(), planId }), 'errItemMod')
  if (!modItems) return
  // A plan is for one category.
  const [last] = modItems.slice(-1)
  const name = last && `${padLeft(last.category, 4, '0')}-XXXX-XXXX`
  void $printModLabel.start({ modItems, department: last?.department, name })
}
