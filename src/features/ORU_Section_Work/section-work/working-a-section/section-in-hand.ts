import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import { appCache } from '@/core/app-cache'
import type { Screen } from '@/core/screens/screen'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import type { OutLabels } from '../scanning-outs/out-labels'
import type { ScannedOut } from '../scanning-outs/outs'
import type { TopStock } from '../stocking/top-stock'
import { isClosed, isOver, leaveSection } from './close-section'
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

/** The section that the associate works. While its modular has no place, nothing but the modular is known. */
export interface SectionWorkSection extends Partial<SectionPlace> {
  modulars: SectionAuditModular[]
  /** Nobody had planned its audit. */
  impromptuAudit?: boolean
  /** One run of work, as the event stream knows it. */
  sessionId?: string
  /** The report on it. */
  audit?: SectionWorkAudit
  topStock?: TopStock
  /** What was scanned for want of it on the shelf. */
  outs?: ScannedOut[]
  /** How the labels of its outs look. Nobody has asked before the first of them. */
  outLabels?: OutLabels
  /** What stands on its shelf plans, as far as it was asked for. */
  plans?: Record<string, Promise<ProductInLocation[]>>
}

const IN_HAND = 'section'

export const sectionInHand = () => appCache().get<SectionWorkSection>(IN_HAND)
export const takeSection = (section: SectionWorkSection) => appCache().add(IN_HAND, section)
export const laySectionDown = () => appCache().remove(IN_HAND)

const BEGUN = 'sectionsBegun'

const begun = () => appCache().get<SectionWorkSection[]>(BEGUN) ?? []

export function beginSection(section: SectionWorkSection) {
  appCache().add(BEGUN, [...begun(), section])
  takeSection(section)
}

/** Ends each run of work on this place: whoever left one half-way may have begun another. */
export function endRuns({ sectionId }: SectionWorkSection) {
  const runs = begun()
  for (const run of runs) if (run.sectionId === sectionId) run.audit!.auditStatus = 'F'
  const open = runs.filter((run) => !isClosed(run))
  appCache().add(BEGUN, open)
}

const ofSteps = new WeakMap<object, SectionWorkSection>()

/**
 * The section of a step: the one for which it was opened, on every visit, whatever was in hand meanwhile. Once it is
 * closed, no way back leads to its steps.
 */
export function useSection(
  screen: Pick<Screen, 'params' | 'onBeforeEnter' | 'onEntered'>,
): SectionWorkSection {
  const section = ofSteps.get(screen.params) ?? sectionInHand()!
  ofSteps.set(screen.params, section)
  screen.onBeforeEnter(() => takeSection(section))
  screen.onEntered(() => void (isOver(section) && leaveSection(section)))
  return section
}

/** "0012-0003-XXXX": its category and section, for any position in them. */
export const nameOfModular = ({ modCatSec }: SectionAuditModular) => `${modCatSec.slice(5)}-XXXX`

/** Meat and produce have no top stock, so their sections take a step less. */
export const isSoldFresh = ({ modulars }: SectionWorkSection) =>
  ['93', '94'].includes(modulars[0]!.modlrDeptNbr)
