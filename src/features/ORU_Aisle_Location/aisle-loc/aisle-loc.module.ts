/*
 * Names the screens of this feature with their addresses and parameters, and loads their code only
 * when load is called. Query names stand in the address itself, while the other parameters are
 * declared through live with their types.
 */
import { live, type FeatureModule } from '@/core/screens/place'
import type {
  ZoneInHand,
  AisleInHand,
  SectionInHand,
  ModularDeptEntry,
} from '@/shared/aisles/common-aisle-services'
import type { Pallet } from '../services/adapters/aisleLocation-adapter.service'
import type { SectionBatch } from './aisle-loc-scan-mod.controller'
import type { PrintOptions } from './aisle-location'
import type { SectionTab } from './section-content/side'

/**
 * The names given to live repeat the keys of its type, so both have to change together.
 */
const places = {
  aisleLocZone: '/AisleLocZone',
  aisleLocAisle: ['/AisleLocAisle', live<{ zone: ZoneInHand }>('zone')],
  aisleLocSection: ['/AisleLocSection', live<{ aisle: AisleInHand }>('aisle')],
  aisleLocPrint: ['/AisleLocPrint', live<{ printOptions: PrintOptions }>('printOptions')],
  aisleLocSetup: ['/AisleLocSetup', live<{ section: SectionInHand; tab: SectionTab }>('section', 'tab')],
  aisleLocSetupAdd: [
    '/AisleLocSetupAdd',
    live<{ section: SectionInHand; pallets: Pallet[] }>('section', 'pallets'),
  ],
  aisleLocScanMod: ['/AisleLocScanMod', live<SectionBatch>('section', 'items', 'modulars', 'category')],
  aisleLocFlexItem: [
    '/flex-item?oldMods&dept&nbr&desc&itemType',
    live<{ itemNbr: string; noManConf: boolean }>('itemNbr', 'noManConf'),
  ],
  aisleLocUnconfirmedMod: ['/UnconfimredMod', live<{ department: ModularDeptEntry }>('department')],
} as const

/**
 * The dynamic import keeps the controllers and pages out of the code that lists the places.
 */
export default { places, load: () => import('./aisle-loc.states') } satisfies FeatureModule

/**
 * Merges these places into the shared Features interface, so the type checker knows their names
 * and parameters elsewhere.
 */
declare module '@/core/screens/place' {
  interface Features {
    'aisle-loc': typeof places
  }
}
