import { answerTo } from '@/kit/ask-back-end'
import { tellNews } from '@/kit/still-true'
import { $commonAisleServices } from '../aisles/common-aisle-services'
import { nameOfPallet } from './pallet-steps'

/**
 * Call this if the store has refused a list of pallets. It does that if a colleague has combined one of them with
 * another pallet meanwhile. Tells the associate which ones no longer exist, and returns them.
 */
export async function findGone(palletIDs: readonly string[]): Promise<string[]> {
  const reading = Promise.all(palletIDs.map($commonAisleServices.readPallet))
  const found = await answerTo(reading, 'itemsInpalletNotFound')
  const gone = palletIDs.filter((_, place) => found && !found[place])
  if (gone.length) void tellNews(gone.map(nameOfPallet).join('\n'))
  return gone
}
