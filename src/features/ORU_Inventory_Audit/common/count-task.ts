import { reactive } from 'vue'
import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import type { DisplayTagLocation } from './tag-location'

/**
 * The task that the associate counts, recounts, audits or reviews. Each screen fills in only the fields that it
 * knows.
 */
export interface CountTaskLocation {
  fixtureType: string
  /** Empty for a new precount until its first item tells the department. */
  departmentId?: number | string | null
  deptDesc?: string | null
  /** The name that screens show: a place on the sales floor, a bin, or "BACKROOM". */
  locationName?: string | null
  /** "SF" is the sales floor, "BR" the backroom. */
  locationType?: 'SF' | 'BR'
  /** The place's location number, or the tag of a recount. */
  location?: string | null
  /** "COUNT", "AUDIT", "RECOUNT", "RECOUNTRELEASE" or "MISSEDITEM". */
  taskType: string
  /** Set for an item that nobody counted. The lock service then takes this type instead of `taskType`. */
  type?: 'ITEMMISS'
  /** The item that nobody counted, as a GTIN with its check digit. */
  gtin?: number
  seqNbr?: number
  comment?: string
  /** "Y": the precount has a list of items. "N": the whole place is counted. */
  indicator?: 'Y' | 'N'
  /** The barcode on the precount's label. */
  barcodeId?: string
  status?: string
  locationDisplayStatus?: DisplayTagLocation
  /** "KRECOUNT" if a precount is recounted. */
  taskName?: string
  isKRecount?: boolean
  zone?: string
  /** The associate who changed the task last. */
  userId?: string
  /** The associate who counted. Their name is printed on the label. */
  user?: string
  /** A new precount has no task in the back end, so it can't be locked. */
  isNew?: boolean
  /**
   * The labels of the precounts that the place had when the count began. They show later whether a colleague has
   * added one.
   */
  seen?: readonly (string | undefined)[]
  /** Set while this associate has taken the task. `lasts` is the lifetime of the lock in milliseconds, if known. */
  lock?: { lasts?: number }
}

const TASK = 'currentLocationInformation'

/** All screens share one reactive record, so a change on one screen shows on the others. */
export const countTask = {
  get: () => appCache().get<CountTaskLocation>(TASK),
  set: (task: CountTaskLocation) => appCache().add(TASK, reactive(task)),
  remove: () => appCache().remove(TASK),
}

/** The name by which the associate knows a task: its item, its place or its tag. */
export const nameOfTask = ({ gtin, locationName, location }: CountTaskLocation) =>
  gtin ? `${text('upc')} ${gtin}` : locationName || text('tagTxt') + (location ?? '')

/** The fields with which most requests identify a task. */
export const placeOf = ({ departmentId, location, fixtureType, seqNbr }: CountTaskLocation) => ({
  deptNbr: departmentId ?? 0,
  location: location ?? '',
  fixtureType,
  seqNbr,
})
