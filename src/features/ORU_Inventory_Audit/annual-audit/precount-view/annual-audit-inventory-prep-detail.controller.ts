/*
 * Lists the precounts of one fixture type, sorted by location, and opens the details of the one
 * that is tapped. The list is read again at each entry, so progress made meanwhile shows on the
 * way back. Without a list there is nothing to show, so a failed read ends in leaving the screen.
 */
import { wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $invAuditUtil } from '../../common/inventory-audit-util.service'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { logRenderTime } from '../../common/render-time'
import type { AuditTask } from '../../services/adapters/audit-task'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { openPrecount, tellNoData } from './following-precounts/open-precount'

/** The precounts of a fixture type, each with its progress. */
export function AnnualAuditInventoryPrepDetailController(screen: Screen<'annualAuditInventoryPrepDetail'>) {
  const { fixtureType = '', view } = screen.params
  screen.header(() => ({ title: text('invPrep'), actions: [printAction()] }))
  logRenderTime(screen, 'Locaitons', view)

  const precounts = useAnswer(screen, {
    async ask() {
      const found = await loggedInAudit(AnnualAuditServices.GetPrepInfo, { fixtureType })
      // The name and sequence number sit inside the task, so they are lifted out for the sort. A
      // missing name counts as empty.
      return $invAuditUtil.locationSort(found, ({ task: { locationName = '', seqNbr } }) => ({
        locationName,
        seqNbr,
      }))
    },
    async whenFailed(failure) {
      if (!wasCancelled(failure)) {
        $audio.error()
        // Awaited, so that the screen is left after the message and not underneath it.
        await tellNoData()
      }
      // Also reached when the read was cancelled, in which case the screen closes without sound or
      // message.
      if (screen.inFront) void screens.back()
    },
  })
  screen.onEntered(() => void precounts.ask())

  const fixture = fixtureType === 'ACTIONALLEY' ? text('actionalley').toUpperCase() : fixtureType
  return {
    instruction: text('prepInvMsg') + fixture,
    precounts,
    open: (task: Partial<AuditTask>) => openPrecount(task.barcodeId ?? '', task),
  }
}
