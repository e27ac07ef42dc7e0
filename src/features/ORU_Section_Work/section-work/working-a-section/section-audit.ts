import dayjs, { type Dayjs } from 'dayjs'
import { keptOnDevice } from '@/core/app-cache'
import { user } from '@/core/user'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import { positionIn } from './modular-items'
import type { ScannedOut, SectionPlace, SectionWorkSection } from './section'

/** The report of a section, which the back end gets after the section is closed. */
export interface SectionWorkAudit {
  auditCreateDate: string
  departmentNo: number
  categoryNo: number
  sectionNo: number
  aisleLocId: number
  /** Dates and times are local. */
  auditStartDate: string
  auditEndDate: string
  deptDescription: string
  aisleLocName: string
  /** "P" while the associate works the section, "F" once it is finalized. */
  auditStatus: 'P' | 'F'
  createdBy: string
  /** The back end expects this field, but no longer reads it. */
  details: []
  OutDetails: OutDetail[]
  /** 0 if top stock was found, otherwise 1. */
  noTopStock: 0 | 1
  progress: Progress
}

/** What was done in the section so far. It is not sent, but kept with the report in case the work is interrupted. */
interface Progress {
  outs: ScannedOut[]
  /** The section's top stock, once it was saved. */
  topStock?: readonly string[]
  /** The scanned top stock, while other items from there are on the cart. It is saved after they are stocked. */
  unsavedTopStock?: { upcs: string[]; returning: string[] }
}

/** An item that must be fetched or taken off the sales floor, with the reason. */
export interface OutDetail {
  itemNumber: number
  upcNumber: number
  itemDescription: string
  aisleLocationId: number
  productPosition: string
  deptNumber: 0
  taskType: string
  shelfCap: number
  binnedQty: number
  taskLocation: string
  status: 'P'
  comments: ''
}

interface FoundOut {
  itemNbr?: string
  upc?: string | number
  description?: string
  taskType: string
  shelfCap?: string | number
  binnedQty?: string
  /** A bin that has the item. */
  taskLocation?: string
}

/** After 12 hours, the outs of an open section are outdated, and a new report begins. */
const HOURS_OPEN = 12

/**
 * The reports of sections that are not closed yet, by section. They are kept on the device, in case the app restarts.
 */
function begunAudits() {
  const { country, site } = user.getUser()
  const key = `sectionAudits/${country}/${site}/begun`
  const { entry: begun, keep } = keptOnDevice<Record<string, SectionWorkAudit>>(key, {})
  return { begun, keep }
}

/**
 * Starts the report of a section. If the section was left open before, even by another associate, the earlier outs
 * are taken over. So there is only one report to send.
 */
export function beginAudit(place: SectionPlace, modular: SectionAuditModular): SectionWorkAudit {
  const { begun, keep } = begunAudits()
  const audit = newAudit(place, modular)
  const former = begun[audit.aisleLocId]
  if (former && dayjs().diff(dayjs(former.auditStartDate), 'hour') < HOURS_OPEN) {
    // A report from before an update of the app has no progress.
    const { OutDetails, noTopStock, progress = audit.progress } = former
    Object.assign(former, audit, { OutDetails, noTopStock, progress })
  } else begun[audit.aisleLocId] = audit
  keep()
  return begun[audit.aisleLocId]!
}

/**
 * Ends the report, so that nobody takes it over. After a restart of the app, the section may have been started again.
 * That newer report stays.
 */
export function endAudit(audit: SectionWorkAudit) {
  const { begun, keep } = begunAudits()
  if (begun[audit.aisleLocId]?.auditStartDate === audit.auditStartDate) delete begun[audit.aisleLocId]
  keep()
  Object.assign(audit, { auditStatus: 'F', auditEndDate: reportTime() })
}

const newAudit = ({ sectionId, aisleLoc }: SectionPlace, modular: SectionAuditModular): SectionWorkAudit => ({
  auditCreateDate: modular.auditStartTime ?? '',
  departmentNo: whole(modular.modlrDeptNbr),
  categoryNo: whole(modular.modlrCatgNbr),
  sectionNo: whole(modular.modlrSecNbr),
  aisleLocId: whole(sectionId),
  auditStartDate: reportTime(),
  auditEndDate: '',
  deptDescription: modular.modlrDeptName,
  aisleLocName: aisleLoc,
  auditStatus: 'P',
  createdBy: user.getUser().userid,
  details: [],
  OutDetails: [],
  noTopStock: 1,
  progress: { outs: [] },
})

export function reportTopStock(section: SectionWorkSection) {
  section.audit!.noTopStock = 0
  begunAudits().keep()
}

/** Top stock that was not saved is forgotten, unless `kept` has it. */
export function keepTopStock({ progress }: SectionWorkAudit, kept: Omit<Progress, 'outs'>) {
  Object.assign(progress, { unsavedTopStock: undefined, ...kept })
  keepProgress()
}

/** Call this after the progress of a section has changed. */
export const keepProgress = () => begunAudits().keep()

/** Adds an item to the report. If the item is there already, the new entry replaces the old one. */
export function reportOut(section: SectionWorkSection, out: FoundOut) {
  const { OutDetails, aisleLocId } = section.audit!
  const itemNumber = whole(out.itemNbr)
  if (!itemNumber) return
  const detail: OutDetail = {
    itemNumber,
    upcNumber: whole(out.upc),
    itemDescription: out.description ?? '',
    aisleLocationId: aisleLocId,
    productPosition: '',
    deptNumber: 0,
    taskType: out.taskType,
    shelfCap: whole(out.shelfCap),
    binnedQty: whole(out.binnedQty),
    taskLocation: out.taskLocation ?? '',
    status: 'P',
    comments: '',
  }
  const known = OutDetails.findIndex((one) => one.itemNumber === itemNumber)
  OutDetails.splice(known < 0 ? OutDetails.length : known, 1, detail)
  begunAudits().keep()
  // The position is added later, because the shelf plan may still be loading.
  void positionIn(section, out.itemNbr!).then((position) => {
    detail.productPosition = position
    begunAudits().keep()
  })
}

/** Removes items that a colleague has reported or fetched. */
export function dropOuts(audit: SectionWorkAudit, outs: readonly OutDetail[]) {
  audit.OutDetails = audit.OutDetails.filter((out) => !outs.includes(out))
  begunAudits().keep()
}

/** The current time in the format of the report. */
const reportTime = () => dayjs().format('YYYY-MM-DDTHH:mm:ss')
export const today = () => asDay(dayjs())
/** A day and today, which are the same until midnight. */
export const daysSince = (day: string) => [...new Set([day, today()])]
export const asDay = (time: Dayjs) => time.format('MM/DD/YYYY')

const whole = (value?: string | number) => parseInt(String(value), 10) || 0
