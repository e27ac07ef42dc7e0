/*
 * Builds the tap actions that reset an item's count on the sales floor or in the backroom. A tap
 * first has the counts read again and compared with the row, and goes on only if isStillTrue
 * agrees. Then it sends the reset for one side and calls whenReset after a success.
 */
import { appScope } from '@/core/app-scope'
import { text } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { isStillTrue } from '@/kit/still-true'
import { ActivityServices } from '../../services/activity.service'
import type { ItemCountDetails } from '../../services/adapters/activity-adapter.service'

type Side = 'salesFloor' | 'backroom'

/** The actions in an item's row that reset its count, one for each place. */
export function recountsOf(
  item: ItemCountDetails,
  sides: readonly Side[],
  { readAgain, whenReset }: { readAgain: () => Promise<ItemCountDetails[]>; whenReset: () => void },
) {
  const names = {
    salesFloor: text('salesFloorText'),
    backroom: text(appScope.isKorvoOrTallis === 'Tallis' ? 'binTxt' : 'backroomText'),
  }
  return sides.map((side) => ({
    name: `${text('recountText')} ${names[side]}`,
    onTap: async () => {
      const isTrue = await isStillTrue({
        shown: countOf(item, side),
        // An item that is missing from the new list reads as undefined, just like one that isn't
        // counted.
        read: async () => countOf((await readAgain()).find(isSameItem(item)), side),
        // A count of 0 is shown as 0, since only undefined gives the "not counted" text.
        whenNew: (now) => `${item.itemInfo.description} – ${names[side]}: ${now ?? text('notCountedText')}`,
        whenFailed: 'errDeptCountReset',
      })
      if (!isTrue) return
      const words = repeatable(item.itemInfo.description)
      const change = () => forgetCount(item, side)
      // whenReset has two uses: it is handed over as lookAgain, and it runs after a success.
      if (await succeeds(words, change, 'errDeptCountReset', { lookAgain: whenReset })) whenReset()
    },
  }))
}

/** Undefined if the item is not counted there. */
const countOf = (item: ItemCountDetails | undefined, side: Side) =>
  item?.[side].isCounted ? item[side].qty : undefined

const isSameItem =
  ({ itemInfo }: ItemCountDetails) =>
  (other: ItemCountDetails) =>
    other.itemInfo.itemNbr === itemInfo.itemNbr

const forgetCount = ({ itemInfo: { itemNbr, upc } }: ItemCountDetails, side: Side) =>
  logged('Counts', ActivityServices.ResetCountForItem, {
    itemNbr,
    upc,
    resetSalesFloor: side === 'salesFloor',
    resetBackroom: side === 'backroom',
  })
