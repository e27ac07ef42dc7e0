import { answerTo } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { $invAuditPrint } from '../../../common/inventory-print.service'
import { placeAt } from '../../../common/places'
import { precountOf } from './label-content'
import type { PrecountLabel } from './precount-label'

/** Prints a precount's label anew. Without the name of its place there is none. */
export async function reprint(label: PrecountLabel, upcList: number[]) {
  if (!(await $invAuditPrint.whenLinked())) return
  const { fixtureType, location: place, seqNbr } = precountOf(label)
  const { locationName, itemIndicator, lastChangeUserId } = label.task ?? {}
  const location = locationName ?? (await nameOf(place))
  if (!location) return
  // One for each item, where other prints have one less.
  const items = itemIndicator === 'Y' ? { upcList, labels: upcList.length } : undefined
  await $invAuditPrint.printPrecountLabel(
    {
      printLabelType: 'COUNT',
      fixtureType,
      location,
      barcode: label.barcode,
      scanSequence: seqNbr,
      userId: lastChangeUserId,
      items,
    },
    true,
  )
}

async function nameOf(location: string) {
  const failed = inPopup('errGetLocDetails')
  const place = await answerTo(placeAt(location), failed)
  if (place && !place.locationName) void failed(undefined)
  return place?.locationName
}
