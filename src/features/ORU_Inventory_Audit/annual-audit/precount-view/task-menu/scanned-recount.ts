/*
 * Takes an open recount for the associate and then opens the screen for scanning its items. The
 * task is first completed with its department's name and zone, because taking it needs that row.
 */
import { screens } from '@/core/screens/screens'
import { answerTo } from '@/kit/ask-back-end'
import { refuse } from '../../../common/refuse'
import { openAuditScreen } from '../../../common/render-time'
import { zonesOf } from '../../../common/tag-zones'
import type { AuditTask } from '../../../services/adapters/audit-task'
import { CommonService } from '../../../services/common-service.service'
import { isKRecount, recountOf, takeListed } from '../choosing-a-place/listed-task'

/** Opens the recount of a scanned label, unless a colleague has taken it. */
export async function startRecount(
  task: AuditTask,
  read: () => Promise<readonly AuditTask[]>,
): Promise<undefined> {
  // Created before the first wait, so that leaving the screen while the names load is noticed.
  const isLeft = screens.whetherLeft()
  const row = await answerTo(described(task), () => {})
  // The order matters: the recount is taken only once its row is loaded and the associate is still
  // on the screen.
  if (!row || isLeft() || !(await takeListed(recountOf(row), task, read, () => answerTo(read(), () => {}))))
    return
  void openAuditScreen('annualAuditScanItem', { view: 'recount', state: 'ANNUAL' })
}

async function described(task: AuditTask) {
  // Both requests run side by side. A K recount asks for no zone, so its zone stays undefined.
  const [nameOf, zoneOf] = await Promise.all([
    CommonService.getDeptName(),
    isKRecount(task) ? undefined : zonesOf([task.location], () => refuse('errGetScanDetails')),
  ])
  const { departmentId = 0 } = task
  return { ...task, departmentId, deptDesc: nameOf(departmentId), zone: zoneOf?.(task.location) }
}
