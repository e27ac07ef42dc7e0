import { appCache } from '@/core/app-cache'

/** A department that the filter can show or hide. */
export interface FilterDept {
  nbr: string
  desc: string
}

const SELECTION = 'filterSelection'

const getSelection = () => appCache().get<string[]>(SELECTION) ?? []

/** The departments that the associate works in. One choice filters the lists of all features. */
export const $kvFilter = {
  /** The numbers of the chosen departments. An empty list means all. */
  getSelection,
  setSelection: (deptNbrs: readonly string[]) => appCache().add(SELECTION, deptNbrs),

  getModifiedDeptList: <T extends { nbr: string }>(depts: readonly T[], chosen = getSelection()) =>
    depts.filter(({ nbr }) => !chosen.length || chosen.includes(nbr)),
}
