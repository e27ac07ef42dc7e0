/*
 * Lists the tags of one zone with their progress and opens what was counted at a tag as read-only
 * details. The zone's id is used to read the list, while its name goes into the lookup of the
 * details.
 */
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { TagStatus } from '../../services/progress.operations'
import { detailsInZone } from './task-menu/counted-details'

/** The progress of each tag in a zone, and what was counted at it. */
export function AnnualAuditInventoryStatusTagController(screen: Screen<'annualAuditInventoryStatusTag'>) {
  const { zone = '', zoneid = '' } = screen.params
  screen.header(() => ({ title: text('tagSummary'), actions: [printAction()] }))
  logRenderTime(screen, 'Tags', 'inventoryStatus')

  const tags = useAnswer(screen, {
    async ask() {
      const found = await loggedInAudit(AnnualAuditServices.GetZoneTagRecountStatus, { zoneid })
      // Compares as numbers, so tag 9 comes before tag 10; as text, 10 would come first.
      return found.sort((one, other) => Number(one.tagid) - Number(other.tagid))
    },
    whyFailed: 'errGetDetails',
  })
  void tags.ask()

  async function open({ tagid }: TagStatus) {
    const details = await detailsInZone(tagid, zone)
    // Nothing opens if no details came back or if the associate left during the lookup.
    if (details && screen.inFront) void openAuditScreen('annualAuditEditDetails', { details })
  }

  return { zone, tags, open }
}
