/*
 * Builds the texts above a count's details: the title, the names over the two count columns and
 * the lines under the header. The view picks the wording in each, and nothing is stored here. The
 * names start in countersOf, which a recount passes on as `countedTxt`; namesOf then turns them
 * into column headings.
 */
import { text, textOrWords } from '@/core/text'
import { user } from '@/core/user'
import type { SubHeaderOptions } from '@/kit/sub-header-info.vue'
import type { CountTaskLocation } from '../../common/count-task'
import type { CountDetails } from './count-details'

export function titleOf({ view, task }: CountDetails): string {
  const { location, locationName, barcodeId = '', isKRecount } = task
  switch (view) {
    case 'inventoryStatus':
      return text('tagEdit', { xxx: location ?? '' })
    case 'count':
      return text('editDetailsIDTxt') + barcodeId
    case 'audit':
      return text('auditDetails', { xxx: locationName ?? '' })
    default:
      return isKRecount ? text('precountEditDetailsTxt') : text('discrepancyEdit', { xxx: location ?? '' })
  }
}

/** The names of the two counts, shown over their columns. */
export function namesOf({ view, countedTxt }: CountDetails): string[] {
  // The count view has fixed headings, even if `countedTxt` is given. Elsewhere the fixed pair is
  // only the fallback.
  if (view === 'count' || !countedTxt) return [text('precountTxt'), text('recountTxt')]
  return [countedTxt.first, countedTxt.second].map((name) => `${name} ${text('hasCounted')}`)
}

/** Who made the two counts of a recount. */
export const countersOf = ({ isKRecount }: Partial<CountTaskLocation>) =>
  isKRecount
    ? { first: text('store'), second: user.getUser().userid }
    : { first: text('service'), second: text('store') }

/** The texts under the header of the details: the department, the place, and the number of items. */
export function headOf({ view, task }: CountDetails, count: number): SubHeaderOptions {
  const { fixtureType = '', deptDesc, barcodeId, location, locationName, zone, taskName } = task
  const tag = text('tagTxt') + (location ?? '')
  const itemDsc2 = `${text('skuTxt')} ${count}`
  // This view returns before the department is worked out, so its header has no title row.
  if (view === 'inventoryStatus') return { itemDsc1: tag, itemDsc2 }
  const isUnbinned = fixtureType === 'UNBINNED'
  // Bins and unbinned places are headed as backroom, whatever department the task carries.
  const department = fixtureType === 'BIN' || isUnbinned ? text('backroom') : (deptDesc ?? '')
  if (view === 'count') {
    // An empty fixture type stays empty and is not looked up as a text.
    const titleRgt = fixtureType && textOrWords(fixtureType.toLowerCase())
    return isUnbinned
      ? { titleLft: department, titleRgt, itemDsc1: barcodeId, itemDsc2 }
      : { titleRgt, itemDsc1: department, itemDsc2 }
  }
  // An unbinned place is identified by its barcode ID, other places by their location name.
  const place = isUnbinned ? barcodeId : (locationName ?? '')
  if (view === 'audit') return { titleLft: department, titleRgt: fixtureType, itemDsc1: place, itemDsc2 }
  const tagOrLabel = taskName === 'KRECOUNT' ? text('editDetailsIDTxt') + barcodeId : tag
  return { titleLft: department, titleRgt: zone, itemDsc1: tagOrLabel, itemDsc2 }
}
