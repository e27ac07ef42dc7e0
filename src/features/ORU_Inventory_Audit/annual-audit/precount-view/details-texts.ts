import { text, textOrWords } from '@/core/text'
import { user } from '@/core/user'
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

/** What the two counts are called. */
export function namesOf({ view, countedTxt }: CountDetails): string[] {
  if (view === 'count' || !countedTxt) return [text('precountTxt'), text('recountTxt')]
  return [countedTxt.first, countedTxt.second].map((name) => `${name} ${text('countedText')}`)
}

/** Who made the two counts of a recount. */
export const countersOf = ({ isKRecount }: Partial<CountTaskLocation>) =>
  isKRecount
    ? { first: text('store'), second: user.getUser().userid }
    : { first: text('service'), second: text('store') }

/** Whose items these are: the department, the place, and what more is known of it. */
export function headOf({ view, task }: CountDetails): { department?: string; place?: string; more?: string } {
  const { fixtureType = '', deptDesc, barcodeId, location, locationName, zone, taskName } = task
  const tag = text('tagTxt') + (location ?? '')
  if (view === 'inventoryStatus') return { department: tag }
  const department = fixtureType === 'BIN' || fixtureType === 'UNBINNED' ? text('backroom') : (deptDesc ?? '')
  if (view === 'count')
    return {
      department,
      place: fixtureType === 'UNBINNED' ? barcodeId : undefined,
      more: fixtureType && textOrWords(fixtureType.toLowerCase()),
    }
  if (view === 'audit')
    return {
      department,
      place: fixtureType === 'UNBINNED' ? barcodeId : (locationName ?? ''),
      more: fixtureType,
    }
  const isPrecount = taskName === 'KRECOUNT'
  return { department, place: isPrecount ? text('editDetailsIDTxt') + barcodeId : tag, more: zone }
}
