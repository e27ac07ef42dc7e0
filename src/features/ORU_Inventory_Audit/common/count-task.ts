import { reactive } from 'vue'
import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import type { DisplayTagLocation } from './tag-location'

/** The task that the associate counts, recounts, audits or reviews. Each writer leaves out what it does not know. */
export interface CountTaskLocation {
  fixtureType: string
  /** Nothing until the first item of a new precount tells it. */
  departmentId?: number | string | null
  deptDesc?: string | null
  /** As shown: a place of the sales floor, a bin, "BACKROOM". */
  locationName?: string | null
  /** Sales floor or backroom. */
  locationType?: 'SF' | 'BR'
  /** The place's location number, or the tag of a recount. */
  location?: string | null
  /** "COUNT", "AUDIT", "RECOUNT", "RECOUNTRELEASE" or "MISSEDITEM". */
  taskType: string
  /** Of an item that nobody counted. It counts before the task's type when the task is locked. */
  type?: 'ITEMMISS'
  /** That item, with its check digit. */
  gtin?: number
  seqNbr?: number
  comment?: string
  /** "Y": the precount has a list of items. "N": it is the whole place. */
  indicator?: 'Y' | 'N'
  /** On the precount's label. */
  barcodeId?: string
  status?: string
  locationDisplayStatus?: DisplayTagLocation
  /** "KRECOUNT" for the recount of a precount. */
  taskName?: string
  isKRecount?: boolean
  zone?: string
  /** Who changed the task last. */
  userId?: string
  /** Who counted it, for its label. */
  user?: string
  /** Of a new precount: the first item tells the department, and there is nothing to lock. */
  isNew?: boolean
  /** The labels of the precounts that its place had when the count began. */
  seen?: readonly (string | undefined)[]
  /** It was taken for the associate, for so many milliseconds if that is known. */
  lock?: { lasts?: number }
}

const TASK = 'currentLocationInformation'

/** One record for all screens: what one of them changes in it, the others see. */
export const countTask = {
  get: () => appCache().get<CountTaskLocation>(TASK),
  set: (task: CountTaskLocation) => appCache().add(TASK, reactive(task)),
  remove: () => appCache().remove(TASK),
}

/** As the associate knows it: by its item, its place, or its tag. */
export const nameOfTask = ({ gtin, locationName, location }: CountTaskLocation) =>
  gtin ? `${text('upc')} ${gtin}` : locationName || text('tagTxt') + (location ?? '')

/** Which task is meant, as most requests name it. */
export const placeOf = ({ departmentId, location, fixtureType, seqNbr }: CountTaskLocation) => ({
  deptNbr: departmentId ?? 0,
  location: location ?? '',
  fixtureType,
  seqNbr,
})
