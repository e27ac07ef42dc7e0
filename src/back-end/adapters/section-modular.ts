import type { StoreDepartments } from './store'

/** One section of a category's shelf plan, which a section of the sales floor follows. */
export interface SectionModular {
  /** The numbers of the plan and of its section in one. */
  modularSectionID: number
  /** In four digits, as is the section within the plan. */
  catgNbr: string
  section: string
  deptNbr: string
  deptNumAndDesc: string
  desc: string
  effDate: string
  isExpired: boolean
}

/** What the back end says in place of a date. */
export const EXPIRED = '*EXPIRED*'

export const readModular = (
  departments: StoreDepartments,
  sent: Omit<SectionModular, 'deptNumAndDesc'>,
): SectionModular => ({
  modularSectionID: sent.modularSectionID,
  catgNbr: inFourDigits(sent.catgNbr),
  section: inFourDigits(sent.section),
  deptNbr: sent.deptNbr,
  deptNumAndDesc: departments[sent.deptNbr]?.numAndDesc ?? sent.deptNbr,
  desc: sent.desc,
  effDate: sent.effDate,
  isExpired: sent.isExpired,
})

const inFourDigits = (number: string) => `0000${number}`.slice(-4)
