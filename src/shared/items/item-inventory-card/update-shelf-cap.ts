import { ItemUpdateServicesPublic } from '@/back-end/operations/item-update'
import { failedWith, type ServiceError } from '@/back-end/service-error'
import { text } from '@/core/text'
import { user } from '@/core/user'

interface Item {
  upc: string | number
  itemNbr: string
  description?: string
}

/** The server reports some refusals in replies that look successful. This function throws them like other refusals. */
export async function updateShelfCap({ upc, itemNbr }: Item, shelfCap: number) {
  const { code, description } = await ItemUpdateServicesPublic.UpdateProductLocationCapacity({
    user: user.getUser(),
    upc,
    itemNbr,
    shelfCap,
  })
  const isRefused = ['404', '424', '500'].includes(String(code))
  if (!isRefused && String(description).toLowerCase() !== 'unable to update shelf cap') return
  const refusal: ServiceError = { errorCode: code, errorDesc: description, errorSuccess: 'false' }
  throw refusal
}

/** Describes the change in words. */
export const shelfCapText = ({ description, itemNbr }: Item, shelfCap: number) =>
  `${description || itemNbr} – ${text('shelfCapText')} ${shelfCap}`

/** The server refuses a capacity above its maximum with this code. */
export const isTooMuch = (failure: unknown) => failedWith(failure, 424)
