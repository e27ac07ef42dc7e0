import { watch } from 'vue'
import type { CountTaskLocation } from '../../../common/count-task'
import { CommonService } from '../../../services/common-service.service'
import type { ItemRows } from '../../widgets/inv-audit-list/item-row'

/** A new precount belongs to the department of its first item. Without items, it has no department. */
export function takeDepartmentFrom(rows: ItemRows, task: CountTaskLocation) {
  if (!task.isNew) return
  watch(
    () => rows.all.length,
    (items) => {
      if (!items) task.departmentId = task.deptDesc = null
      else if (!task.departmentId) void name(rows.all[0]!.item.upcDeptNbr)
    },
    { flush: 'sync' },
  )

  async function name(department?: number) {
    task.departmentId = department
    const nameOf = await CommonService.getDeptName().catch(() => String)
    if (task.departmentId === department) task.deptDesc = nameOf(department)
  }
}
