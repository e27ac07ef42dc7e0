import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import type { Out } from '@/shared/outs'
import type { OutLabels } from '../scanning-outs/out-labels'
import type { TopStock } from '../stocking/top-stock'
import type { SectionWorkAudit } from './section-audit'

/** A section of the sales floor, as its label proved it. */
export interface SectionPlace {
  zoneID: string
  zoneName: string
  aisleID: string
  aisleName: string
  sectionId: string
  sectionName: string
  /** Such as "A12-3". */
  aisleLoc: string
}

interface ScannedOut extends Out {
  /** Its label is printed once the associate is done with the item. */
  isLabelDue?: boolean
}

/** The section that the associate works. While its modular has no place, nothing but the modular is known. */
export interface SectionWorkSection extends Partial<SectionPlace> {
  modulars: SectionAuditModular[]
  /** Nobody had planned its audit. */
  impromptuAudit?: boolean
  /** Somebody had begun it before on this device, and their outs are in the report. */
  isTakenOver?: boolean
  /** One run of work, as the event stream knows it. */
  sessionId?: string
  /** The report on it, from the moment on that its audit has begun. */
  audit?: SectionWorkAudit
  topStock?: TopStock
  /** What was saved of it before, by the store's word or by this associate. What is scanned takes its place. */
  formerTopStock?: string[]
  /** What was scanned for want of it on the shelf. */
  outs?: ScannedOut[]
  /** How the labels of its outs look. Nobody has asked before the first of them. */
  outLabels?: OutLabels
  /** What stands on its shelf plans, as far as it was asked for. */
  plans?: Record<string, Promise<ProductInLocation[]>>
}

/** "0012-0003-XXXX": its category and section, for any position in them. */
export const nameOfModular = ({ modCatSec }: SectionAuditModular) => `${modCatSec.slice(5)}-XXXX`

/** Meat and produce have no top stock, so their sections take a step less. */
export const isSoldFresh = ({ modulars }: SectionWorkSection) =>
  ['93', '94'].includes(modulars[0]!.modlrDeptNbr)
