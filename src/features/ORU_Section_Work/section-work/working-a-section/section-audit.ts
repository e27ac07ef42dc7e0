import dayjs, { type Dayjs } from 'dayjs'
import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'
import type { Out } from '@/shared/outs'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import { positionIn } from './modular-items'
import type { SectionPlace, SectionWorkSection } from './section'

/** What the store is told of a section once it is worked. */
export interface SectionWorkAudit {
  auditCreateDate: string
  departmentNo: number
  categoryNo: number
  sectionNo: number
  aisleLocId: number
  /** Local times. */
  auditStartDate: string
  auditEndDate: string
  deptDescription: string
  aisleLocName: string
  /** "P" while it is worked, "F" once it is finalized. */
  auditStatus: 'P' | 'F'
  createdBy: string
  /** Nobody reads them any more. */
  details: []
  OutDetails: OutDetail[]
  /** 0 as soon as top stock was found. */
  noTopStock: 0 | 1
}

/** An item that is to be fetched, or taken off the floor, and why. */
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
  /** The bin that has some. */
  taskLocation?: string
}

/** By then, what was found missing has been seen to. */
const HOURS_OPEN = 12

/** The open reports of a store, by their sections. They outlive the app, which may end before a section is closed. */
function begunAudits() {
  const { country, site } = user.getUser()
  const key = `sectionAudits/${country}/${site}/begun`
  const { getStorage, setStorage } = appCache().localStorage()
  const begun: Record<string, SectionWorkAudit> = appCache().get(key) ?? getStorage(key) ?? {}
  appCache().add(key, begun)
  return { begun, keep: () => setStorage(key, JSON.stringify(begun)) }
}

/**
 * The report on a section. Whoever begins one anew, also after another associate, takes over what was found there
 * before, and there is one report to hand in.
 */
export function beginAudit(place: SectionPlace, modular: SectionAuditModular): SectionWorkAudit {
  const { begun, keep } = begunAudits()
  const audit = newAudit(place, modular)
  const former = begun[audit.aisleLocId]
  if (former && dayjs().diff(dayjs(former.auditStartDate), 'hour') < HOURS_OPEN) {
    const { OutDetails, noTopStock } = former
    Object.assign(former, audit, { OutDetails, noTopStock })
  } else begun[audit.aisleLocId] = audit
  keep()
  return begun[audit.aisleLocId]!
}

/** From then on nobody takes it over. Since a restart of the app, the same section may have been begun anew. */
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
})

/** What was scanned for want of it on the shelf. What may not be sold was found above the shelf. */
export const outsIn = ({ OutDetails }: SectionWorkAudit): Out[] =>
  OutDetails.filter(({ taskType }) => !['C', 'D'].includes(taskType)).map(({ upcNumber, itemNumber }) => ({
    scanned: String(upcNumber),
    upc: String(upcNumber),
    itemNbr: String(itemNumber),
  }))

export function reportTopStock(section: SectionWorkSection) {
  section.audit!.noTopStock = 0
  begunAudits().keep()
}

/** Enters an item into the report, once: what is found out later counts. */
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
  // The shelf plan may still be on its way, and nobody waits for it.
  void positionIn(section, out.itemNbr!).then((position) => {
    detail.productPosition = position
    begunAudits().keep()
  })
}

/** Takes items off the report, which a colleague has reported or fetched. */
export function dropOuts(audit: SectionWorkAudit, outs: readonly OutDetail[]) {
  audit.OutDetails = audit.OutDetails.filter((out) => !outs.includes(out))
  begunAudits().keep()
}

/** Now, as the report has it. */
const reportTime = () => dayjs().format('YYYY-MM-DDTHH:mm:ss')
export const today = () => asDay(dayjs())
export const asDay = (time: Dayjs) => time.format('MM/DD/YYYY')

const whole = (value?: string | number) => parseInt(String(value), 10) || 0
