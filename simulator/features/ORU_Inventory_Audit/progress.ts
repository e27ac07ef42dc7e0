/*
 * Reports how far the service's counts and the store's recounts have come, and what the counting
 * errors are worth. It only reads the inventory: each figure is worked out from the tags at the
 * time of the request. A tag is counted once it has items, and its errors show after its recount
 * is completed. The zones and the counters' shares are not stored either but follow from the order
 * of the tags, so operations that refer to them must derive them in the same way.
 */
import { restOperation } from '../../back-end/operation.ts'
import type { Store } from '../../store.ts'
import type { Inventory, Tag } from '../../store/inventory.ts'
import { Refusal } from '../../types.ts'
import { loneOrList, ofThisAudit } from './common.ts'

const status = { domain: 'InvAudit.AuditStatusServices', headers: ofThisAudit, method: 'GET' } as const
const counters = { domain: 'InvAudit.CounterSumServices', headers: ofThisAudit, method: 'GET' } as const

/** The operations on the progress of all counts and recounts, and on the errors of each counter. */
export const operations = [
  restOperation({
    ...status,
    path: '/inventorystatus',
    answer(_, { inventory: { tags } }) {
      // Tags that need no recount stay out of the share. With 10 tags, of which 4 have a recount
      // and 1 of these is completed, the status is 25.
      const recounts = tags.filter(({ recount }) => recount !== 'NONE')
      return {
        inventoryStatus: {
          serviceStatus: percentage(tags.filter(isCounted).length, tags.length),
          recountStatus: percentage(recounts.filter(isRecounted).length, recounts.length),
        },
      }
    },
  }),

  restOperation({
    ...status,
    path: '/inventorystatus/zonewisestatus',
    // A zone's number is its place in zonesOf plus one. The operation below takes one off again,
    // so the two must change together.
    answer: (_, { inventory }) => ({
      zoneInventoryStatus: loneOrList(
        zonesOf(inventory).map((zone, place) => {
          const tags = inventory.tags.filter(({ zoneName }) => zoneName === zone)
          return {
            zone,
            zoneid: place + 1,
            tagCount: tags.length,
            tagCounted: tags.filter(isCounted).length,
            recountCompleted: tags.filter(isRecounted).length,
            recountNotStarted: tags.filter(({ recount }) => recount === 'INITIAL').length,
          }
        }),
      ),
    }),
  }),

  restOperation({
    ...status,
    path: '/inventorystatus/zonewisestatus/:zoneid',
    answer({ zoneid }, { inventory }) {
      // A number out of range, or text that is no number, finds no zone and is refused.
      const zone = zonesOf(inventory)[Number(zoneid) - 1]
      if (!zone) throw new Refusal(`There is no zone ${zoneid}`)
      const tags = inventory.tags.filter(({ zoneName }) => zoneName === zone)
      return { tagInventoryStatus: loneOrList(tags.map(statusOf)) }
    },
  }),

  restOperation({
    ...counters,
    path: '/counterSummary',
    answer: (_, store) => ({
      CounterSummaryStatus: { errorIndicator: yesOrNo(errorsAt(store, store.inventory.tags)) },
    }),
  }),

  restOperation({
    ...counters,
    path: '/counterSummary/counterErrorStatus',
    answer: (_, store) => ({
      CounterErrorStatus: staff.map((counterId) => {
        const errorValue = errorsAt(store, tagsOf(store, counterId))
        return { counterId, errorIndicator: yesOrNo(errorValue), errorValue }
      }),
    }),
  }),

  restOperation({
    ...counters,
    path: '/counterSummary/counterErrorDetail',
    answer({ counterId }, store) {
      const tags = tagsOf(store, counterId)
      // Errors come only from the recounted tags, but the counted value covers all tags of the
      // counter. An error of 25 in 1000 gives a rate of 2.5.
      const errorValue = errorsAt(store, tags)
      const countedValue = valueAt(store, tags, ({ service }) => service)
      return {
        CounterSummary: {
          errorValue,
          errorRate: percentage(errorValue, countedValue),
          countedValue,
          skusCounted: tags.flatMap(({ items }) => items).length,
          tagsCounted: tags.length,
        },
      }
    },
  }),

  restOperation({
    ...counters,
    path: '/counterSummary/counterTagErrorDetail/:counterId',
    // A tag that still waits for its recount is listed with an error value of 0.
    answer: ({ counterId }, store) => ({
      CounterTagErrorDetail: loneOrList(
        tagsOf(store, counterId).map((tag) => ({
          zoneName: tag.zoneName,
          tagId: tag.tag,
          errorValue: errorsAt(store, [tag]),
        })),
      ),
    }),
  }),
]

/** The numbers of the service's counters. They take turns with the tags. */
const staff = [7, 9, 12, 15]

/**
 * Counter 9 is second in the staff and so has the counted tags at places 1, 5, 9 and so on. The
 * places are those among counted tags, so a tag that gets its first items can move later ones to
 * another counter.
 */
function tagsOf({ inventory }: Store, counterId: number | string) {
  const turn = staff.indexOf(Number(counterId))
  if (turn < 0) throw new Refusal(`There is no counter ${counterId}`)
  return inventory.tags.filter(isCounted).filter((_, place) => place % staff.length === turn)
}

const isCounted = ({ items }: Tag) => items.length > 0
const isRecounted = ({ recount }: Tag) => recount === 'COMPLETED'

/**
 * Zones stand in the order in which the tags first name them, and their numbers depend on it.
 */
const zonesOf = ({ tags }: Inventory) => [...new Set(tags.map(({ zoneName }) => zoneName))]

/**
 * The last key is computed, so each tag reports a single state with the value 1. A tag without
 * items is always recountNotGenerated, whatever its recount says.
 */
const statusOf = (tag: Tag) => ({
  tagid: tag.tag,
  counted: isCounted(tag) ? 'Y' : 'N',
  [isCounted(tag) ? recountStates[tag.recount] : 'recountNotGenerated']: 1,
})

/**
 * Each recount state of a tag needs an entry here, or statusOf has no name for its key.
 */
const recountStates = {
  NONE: 'recountNotNeeded',
  INITIAL: 'recountNotStarted',
  INPROGRESS: 'recountInProgress',
  COMPLETED: 'recountCompleted',
}

/** The value of the counting errors. They are known only for tags that the store has recounted. */
const errorsAt = (store: Store, tags: Tag[]) =>
  valueAt(store, tags.filter(isRecounted), (item) => Math.abs(item.service - item.store))

/**
 * An item with 5 by the service, 3 by the store and a retail price of 4 adds an error of 8. An
 * item that the store does not know adds nothing.
 */
const valueAt = ({ items }: Store, tags: Tag[], quantityOf: (item: Tag['items'][number]) => number) =>
  tags
    .flatMap((tag) => tag.items)
    .reduce(
      (sum, item) => sum + quantityOf(item) * (items.find(({ upc }) => upc === item.upc)?.retail ?? 0),
      0,
    )

/**
 * Rounds to one decimal, so 1 of 3 gives 33.3. An empty whole gives 0, where the division would
 * give NaN.
 */
const percentage = (part: number, whole: number) => (whole ? Math.round((part / whole) * 1000) / 10 : 0)
const yesOrNo = (errors: number) => (errors ? 'Y' : 'N')
