/*
 * Asks for the summary of the zones whenever the screen is entered, sorts it by zone and opens the
 * tags of the zone that the associate chooses. The filter works on the same answer as the list, so
 * both change together.
 */
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { ZoneStatus } from '../../services/progress.operations'
import { useZoneFilter } from '../widgets/inv-audit-zone-summary/zone-filter'

/** The progress of the counts and recounts in each zone. */
export function AnnualAuditInventoryStatusZoneController(screen: Screen<'annualAuditInventoryStatusZone'>) {
  // The filter gets a function because `zones` is declared further down. Reading it here directly
  // would throw a ReferenceError.
  const filter = useZoneFilter(() => zones.answer ?? [])
  screen.header(() => ({
    title: text('zoneSummary'),
    actions: [printAction()],
  }))
  logRenderTime(screen, 'Zones', 'inventoryStatus')

  const zones = useAnswer(screen, {
    async ask() {
      const found = await loggedInAudit(AnnualAuditServices.GetZoneSummary, {})
      // The two comparisons subtract to -1, 0 or 1. For zones 'A' and 'B' that is 0 - 1 = -1, so
      // 'A' comes first.
      return found.sort((one, other) => Number(one.zone > other.zone) - Number(one.zone < other.zone))
    },
    whyFailed: 'errNoZones',
  })
  screen.onEntered(() => void zones.ask())

  return {
    percentage: screen.params.percentage ?? '',
    zones,
    filter,
    viewTags: ({ zone, zoneid }: ZoneStatus) =>
      openAuditScreen('annualAuditInventoryStatusTag', { zone, zoneid }),
  }
}
