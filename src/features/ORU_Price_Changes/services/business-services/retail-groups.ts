import { appCache } from '@/core/app-cache'

const CHOSEN = 'lastRetailGroupSelected'
const SCANNED = 'lastRetailGroupScanned'

/** The retail group whose labels the associate prints now. */
export const chosenRetailGroup = () => appCache().get<string>(CHOSEN)

/** The printer must be set up for this group next. A setup for scanned items of another group no longer applies. */
export function chooseRetailGroup(description: string) {
  appCache().add(CHOSEN, description)
  if (!isForScans(description)) appCache().remove(SCANNED)
}

/** Whether the printer was set up for scanned items of this retail group. */
export const isForScans = (description: string) => appCache().get(SCANNED) === description
export const setUpForScans = (description: string) => appCache().add(SCANNED, description)
