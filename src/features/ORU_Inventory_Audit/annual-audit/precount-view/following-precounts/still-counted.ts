import type { ServiceError } from '@/back-end/service-error'
import { isStillTrue } from '@/kit/still-true'
import { countOf, newRow, setCount } from '../../widgets/inv-audit-list/item-row'
import { isCorrected, type PrepRow } from '../../widgets/inv-audit-prep/prep-rows'
import { countedUnder, explainMissing } from './open-precount'

type Counts = Record<number, number | ''>

/** As the back end refuses a label under which nothing was counted. */
const NO_DATA: ServiceError = { errorCode: '400' }

/**
 * Comes before corrected counts take the place of others. A colleague may have corrected the same items meanwhile: then
 * `show` gets the rows with their new counts, and what was typed stands.
 */
export function isStillCounted(
  barcode: string,
  rows: readonly PrepRow[],
  show: (rows: readonly PrepRow[]) => void,
): Promise<boolean> {
  const corrected = rows.filter(isCorrected)
  return isStillTrue<Counts>({
    shown: Object.fromEntries(corrected.map(({ item, original }) => [item.gtin, original])),
    async read() {
      const quantities = await countedUnder(barcode)
      if (!quantities.length) throw NO_DATA
      const counted = new Map(quantities.map((one) => [one.gtin, one.inventoryCount]))
      const countNow = (row: PrepRow) => {
        const count = counted.get(row.item.gtin) ?? ''
        // There is nothing to decide: it may be recorded by a former try, too.
        return count === countOf(row) || count === row.sent ? row.original : count
      }
      return Object.fromEntries(corrected.map((row) => [row.item.gtin, countNow(row)]))
    },
    whenNew(now) {
      const news = corrected.filter(({ item, original }) => now[item.gtin] !== original)
      show(rows.map((row) => (news.includes(row) ? recounted(row, now[row.item.gtin]!) : row)))
      return news.map(({ item }) => `${item.desc ?? item.upc}: ${now[item.gtin]}`).join('\n')
    },
    whenFailed: (failure) => void explainMissing(failure),
  })
}

function recounted({ item, count }: PrepRow, original: number | ''): PrepRow {
  const row = newRow(item, original)
  setCount(row, count)
  return row
}
