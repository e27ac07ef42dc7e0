import dayjs from 'dayjs'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import type { PalletDetails } from '@/ORU_Mobile/services/pallet-steps'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { rowOf } from './pallet-item'

/** A pallet with its items. Answers nothing when there is no such pallet, of which the associate has heard then. */
export async function readPallet(palletId: string, known?: PalletDetails | null) {
  const details = known ?? (await $commonAisleServices.getPalletDetails(palletId))
  if (!details) return
  const { itemData: UPCList } = details
  const infos = UPCList.length
    ? await AisleLocationServicesPublic.ALGetUPCAndLocationInfo({ user: user.getUser(), UPCList })
    : []
  const rows = UPCList.flatMap(({ UPC, quantity }) => {
    const info = infos.find(({ upcNbr }) => parseInt(upcNbr, 10) === parseInt(UPC, 10))
    return info ? rowOf(info, parseInt(quantity, 10)) : []
  })
  return { details, rows }
}

/** A date as the back end sends it. */
export const dateOf = (sent?: string) => (sent ? dayjs(sent).toDate() : undefined)

export const written = (date?: Date) => date && dayjs(date).format('MM/DD/YY')
