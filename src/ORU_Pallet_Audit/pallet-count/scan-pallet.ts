import type { HeaderAction, Screen } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import type { PalletPlace } from '@/ORU_Mobile/services/pallet-steps'
import { typePallet } from '@/ORU_Widgets_Components/components/bins/bin-work'

/** Counts the pallet that is scanned or typed. Answers what the header offers for that. */
export function useScannedPallet(screen: Screen<any>, place?: PalletPlace): HeaderAction {
  const count = (palletId = '') => {
    if (palletId) void $commonAisleServices.createAudit(palletId, place)
  }
  screen.on('scanned', count)
  return { label: text('searchText'), icon: 'search', onTap: () => typePallet().then(count) }
}
