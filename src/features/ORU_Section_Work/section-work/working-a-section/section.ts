import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import type { Out } from '@/shared/outs'
import type { OutLabels } from '../scanning-outs/out-labels'
import type { TopStock } from '../stocking/top-stock'
import type { SectionWorkAudit } from './section-audit'

/** A section of the sales floor, identified by its label. */
export interface SectionPlace {
  zoneID: string
  zoneName: string
  aisleID: string
  aisleName: string
  sectionId: string
  sectionName: string
  /** The name of the location, such as "A12-3". */
  aisleLoc: string
}

export interface ScannedOut extends Out {
  /** The on-hand quantity is doubtful, and the associate has neither corrected it nor decided to look for the item. */
  doubt?: 'OVERSTATED' | 'FINDORFIX'
  /** The out-of-stock label is printed when the associate comes back from the item's screen. */
  isLabelDue?: boolean
}

/** The section that the associate works. If its modular has no location yet, only the modular is known. */
export interface SectionWorkSection extends Partial<SectionPlace> {
  modulars: SectionAuditModular[]
  /** The audit was not planned. */
  impromptuAudit?: boolean
  /** Identifies this run of work in the events. */
  sessionId?: string
  /** The report, which exists once the audit has begun. */
  audit?: SectionWorkAudit
  topStock?: TopStock
  /**
   * The top stock that was saved before, by the back end's list or by this associate. The scanned items replace it.
   */
  formerTopStock?: string[]
  /** The outs that the associate has scanned. */
  outs?: ScannedOut[]
  /** The label format for the outs. Missing until the first out. */
  outLabels?: OutLabels
  /** The items of each shelf plan that was requested so far. */
  plans?: Record<string, Promise<ProductInLocation[]>>
}

/** The modular's category and section, such as "0012-0003-XXXX". The position is left open. */
export const nameOfModular = ({ modCatSec }: SectionAuditModular) => `${modCatSec.slice(5)}-XXXX`

/** Meat and produce have no top stock, so their sections have one step less. */
export const isSoldFresh = ({ modulars }: SectionWorkSection) =>
  ['93', '94'].includes(modulars[0]!.modlrDeptNbr)
