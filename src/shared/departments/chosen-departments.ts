import { appCache } from '@/core/app-cache'

/** A department of a list that can be narrowed. */
export interface FilterDept {
  nbr: string
  desc: string
}

const SELECTION = 'filterSelection'

const getSelection = () => appCache().get<string[]>(SELECTION) ?? []

/** The departments that the associate works: what they choose on one screen narrows the lists of all. */
export const $kvFilter = {
  /** By their numbers; none stands for all. */
  getSelection,
  setSelection: (deptNbrs: readonly string[]) => appCache().add(SELECTION, deptNbrs),

  getModifiedDeptList: <T extends { nbr: string }>(depts: readonly T[], chosen = getSelection()) =>
    depts.filter(({ nbr }) => !chosen.length || chosen.includes(nbr)),
}
