import type { ServiceError } from '@/back-end/service-error'
import { isStillTrue } from '@/kit/still-true'
import { countOf, newRow, setCount } from '../../widgets/inv-audit-list/item-row'
import { isCorrected, type PrepRow } from '../../widgets/inv-audit-prep/prep-rows'
import { countedUnder, explainMissing } from './open-precount'

type Counts = Record<number, number | ''>

/** The back end reports a label without counts as error 400. An empty reply means the same. */
const NO_DATA: ServiceError = { errorCode: '400' }

/**
 * Checks, before counts are corrected or deleted, that no colleague has corrected them since. If one has, `show` gets
 * the rows with the colleague's counts, and the associate's own entries stay.
 */
export function isStillCounted(
  barcode: string,
  rows: readonly PrepRow[],
  show: (rows: readonly PrepRow[]) => void,
  changed: readonly PrepRow[] = rows.filter(isCorrected),
): Promise<boolean> {
  return isStillTrue<Counts>({
    shown: Object.fromEntries(changed.map(({ item, original }) => [item.gtin, original])),
    async read() {
      const quantities = await countedUnder(barcode)
      if (!quantities.length) throw NO_DATA
      const counted = new Map(quantities.map((one) => [one.gtin, one.inventoryCount]))
      const countNow = (row: PrepRow) => {
        const count = counted.get(row.item.gtin) ?? ''
        // The back end has the associate's count already, perhaps from an earlier attempt. There is nothing to
        // decide.
        return count === countOf(row) || count === row.sent ? row.original : count
      }
      return Object.fromEntries(changed.map((row) => [row.item.gtin, countNow(row)]))
    },
    whenNew(now) {
      const news = changed.filter(({ item, original }) => now[item.gtin] !== original)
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
