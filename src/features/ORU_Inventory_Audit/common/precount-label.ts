import type { CountLabel } from '../services/print.operations'
import type { CountTaskLocation } from './count-task'

/** As the back end answers a count with it. */
export interface Barcode {
  barCode?: string
  seqNumber?: number
}

/** The label that says that a place was counted, with the items of a precount that has a list of them. */
export const precountLabel = (
  printLabelType: CountLabel['printLabelType'],
  { fixtureType, locationName, indicator, user }: CountTaskLocation,
  { barCode, seqNumber }: Barcode,
  upcList: number[] = [],
): CountLabel => ({
  printLabelType,
  fixtureType,
  location: locationName,
  barcode: barCode?.trim(),
  scanSequence: seqNumber,
  userId: user,
  items: indicator === 'Y' ? { upcList, labels: upcList.length - 1 } : undefined,
})
