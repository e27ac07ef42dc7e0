import { answerTo } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { $invAuditPrint } from '../../../common/inventory-print.service'
import { placeAt } from '../../../common/places'
import { precountLabel } from '../../../common/precount-label'
import { precountOf } from './label-content'
import type { PrecountLabel } from './open-precount'

/** Prints a precount's label again. A label needs the name of its place, so nothing is printed without one. */
export async function reprint(label: PrecountLabel, upcList: number[]) {
  if (!(await $invAuditPrint.whenLinked())) return
  const { fixtureType, location: place, seqNbr } = precountOf(label)
  const { locationName, itemIndicator, lastChangeUserId } = label.task ?? {}
  const location = locationName ?? (await nameOf(place))
  if (!location) return
  const task = { fixtureType, locationName: location, indicator: itemIndicator, user: lastChangeUserId }
  const barcode = { barCode: label.barcode, seqNumber: seqNbr }
  // A reprint has one label for each item. The first print has one fewer.
  const printed = precountLabel('COUNT', task, barcode, upcList, upcList.length)
  await $invAuditPrint.printPrecountLabel(printed, true)
}

async function nameOf(location: string) {
  const failed = inPopup('errGetLocDetails')
  const place = await answerTo(placeAt(location), failed, { isChange: true })
  if (place && !place.locationName) void failed(undefined)
  return place?.locationName
}
