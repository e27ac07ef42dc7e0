import { ItemUpdateServicesPublic } from '@/back-end/operations/item-update'
import { user } from '@/core/user'

interface Item {
  upc: string | number
  itemNbr: string
}

/** The server also refuses in answers that count as successful. */
export async function updateShelfCap(
  { upc, itemNbr }: Item,
  shelfCap: number,
  asker = user.getUser(),
): Promise<'updated' | 'tooMuch' | 'failed'> {
  try {
    const { code, description } = await ItemUpdateServicesPublic.UpdateProductLocationCapacity({
      user: asker,
      upc,
      itemNbr,
      shelfCap,
    })
    if (String(code) === '424') return 'tooMuch'
    const isRefused = ['404', '500'].includes(String(code))
    return isRefused || String(description).toLowerCase() === 'unable to update shelf cap'
      ? 'failed'
      : 'updated'
  } catch {
    return 'failed'
  }
}
