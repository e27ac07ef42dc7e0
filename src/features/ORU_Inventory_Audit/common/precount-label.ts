import type { CountLabel } from '../services/print.operations'
import type { CountTaskLocation } from './count-task'

/** The label data that the back end returns for a submitted count. */
export interface Barcode {
  barCode?: string
  seqNumber?: number
}

type Labelled = Pick<CountTaskLocation, 'fixtureType' | 'locationName' | 'indicator' | 'user'>

/**
 * The label that marks a place as counted. If the precount has a list of items, one label fewer than items is
 * printed.
 */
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
