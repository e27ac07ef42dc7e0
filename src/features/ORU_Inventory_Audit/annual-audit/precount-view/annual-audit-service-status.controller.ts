/*
 * Shows how far the zones of the audit have been completed, and leads from a scanned label to the
 * details of its precount.
 */
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { printAction } from '../../common/inventory-print.service'
import { $itemDataCache } from '../../common/item-data-cache.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { precountOnRecord } from './inventory-status/precount-on-record'

/** The progress of the counting service. Scanning a precount's label shows what was counted for it. */
export function AnnualAuditServiceStatusController(screen: Screen) {
  // The reprint screen is told which view it was opened from.
  const reprint = {
    desc: text('reprintLabelContextTxt'),
    onTap: () => void $stateLoader.go('annualAuditReprintScan', { view: 'inventoryStatus' }),
  }
  screen.header(() => ({ title: text('inventoryStatusTxt'), back: false, actions: [printAction(reprint)] }))

  const status = useAnswer(screen, {
    ask: () => loggedInAudit(AnnualAuditServices.GetZoneCompletionPercentage, {}),
    whyFailed: 'errAnnualInventoryStatus',
  })
  // Each entry drops the cached item data and asks for the progress again, so returning from
  // another screen does not leave old figures standing.
  screen.onEntered(() => {
    $itemDataCache.removeItemData()
    void status.ask()
  })

  screen.on('scanned', async (scanned) => {
    const details = scanned && (await precountOnRecord(scanned))
    // The lookup takes time, so the details open only if a precount was found and this screen is
    // still in front.
    if (details && screen.inFront) void openAuditScreen('annualAuditEditDetails', { details })
  })

  return { status }
}
