/*
 * Loads the departments with work of one task type and gives each its name; missed items come from
 * an operation of their own, all other types from the shared count operation.
 */
import { loggedInAudit } from '../../../common/logged-in-audit'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import { CommonService } from '../../../services/common-service.service'
import type { DepartmentWork } from '../../../services/inventory-day.operations'

export interface DepartmentRow extends DepartmentWork {
  deptDesc: string
}

/** The departments that have such tasks, sorted by number. */
export async function departmentRows(taskType: string): Promise<DepartmentRow[]> {
  const departments =
    taskType === 'MISSEDITEM'
      ? await loggedInAudit(AnnualAuditServices.GetDepartmentItemsMissed, {})
      : (await loggedInAudit(AnnualAuditServices.GetLocationCount, { taskType })).departments
  // Returns before the names are requested, so an empty list needs no second request and can't
  // fail on it.
  if (!departments.length) return []
  const nameOf = await CommonService.getDeptName()
  return departments
    .map((department) => ({ ...department, deptDesc: nameOf(department.deptId) }))
    .sort((one, other) => Number(one.deptId) - Number(other.deptId))
}
