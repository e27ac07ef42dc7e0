import { watch } from 'vue'
import type { CountTaskLocation } from '../../../common/count-task'
import { CommonService } from '../../../services/common-service.service'
import type { ItemRow, ItemRows } from '../../widgets/inv-audit-list/item-row'

/**
 * A new precount belongs to the department of its first item. If that one is deleted, the next one decides. Without
 * items, it has no department.
 */
export function takeDepartmentFrom(rows: ItemRows, task: CountTaskLocation) {
  if (!task.isNew) return
  let first: ItemRow | undefined
  watch(
    () => rows.all,
    (all) => {
      if (first && all.includes(first)) return
      // The item that was scanned last is on top.
      first = all[all.length - 1]
      if (first) void name(first.item.upcDeptNbr)
      else task.departmentId = task.deptDesc = null
    },
    { flush: 'sync' },
  )

  async function name(department?: number) {
    task.departmentId = department
    const nameOf = await CommonService.getDeptName().catch(() => String)
    if (task.departmentId === department) task.deptDesc = nameOf(department)
  }
}
