import type { HeaderAction, Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { typePallet } from '@/shared/bins/bin-work'
import type { PalletPlace } from '@/shared/pallets/pallet-steps'

/** Starts the count of a pallet that is scanned or typed. Returns the header's search button. */
export function useScannedPallet(screen: Screen<any>, place?: PalletPlace): HeaderAction {
  const count = (palletId = '') => {
    if (palletId) void $commonAisleServices.createAudit(palletId, place)
  }
  screen.on('scanned', count)
  return { label: text('searchText'), icon: 'search', onTap: () => typePallet().then(count) }
}
