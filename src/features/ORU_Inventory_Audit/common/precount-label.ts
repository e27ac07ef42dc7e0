import type { CountLabel } from '../services/print.operations'
import type { CountTaskLocation } from './count-task'

/** As the back end answers a count with it. */
export interface Barcode {
  barCode?: string
  seqNumber?: number
}

type Labelled = Pick<CountTaskLocation, 'fixtureType' | 'locationName' | 'indicator' | 'user'>

/** The label that says that a place was counted. A precount with a list of items has a label for each of most of them. */
export const precountLabel = (
  printLabelType: CountLabel['printLabelType'],
  { fixtureType, locationName, indicator, user }: Labelled,
  { barCode, seqNumber }: Barcode,
  upcList: number[] = [],
  labels = upcList.length - 1,
): CountLabel => ({
  printLabelType,
  fixtureType,
  location: locationName,
  barcode: barCode?.trim(),
  scanSequence: seqNumber,
  userId: user,
  items: indicator === 'Y' ? { upcList, labels } : undefined,
})
