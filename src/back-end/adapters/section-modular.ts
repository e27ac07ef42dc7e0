import type { StoreDepartments } from './store'

/** One section of a category's shelf plan. A section of the sales floor follows it. */
export interface SectionModular {
  /** One number for both the plan and its section. */
  modularSectionID: number
  /** Has four digits, and so has `section`. */
  catgNbr: string
  section: string
  deptNbr: string
  deptNumAndDesc: string
  desc: string
  effDate: string
  isExpired: boolean
}

/** The back end sends this text instead of a date if the modular has expired. */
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

const inFourDigits = (number = '') => `0000${number}`.slice(-4)
