import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { $userSettings } from '@/core/user-settings'
import { InvAudit } from '../../common/inventory-audit.constant'
import { printAction } from '../../common/inventory-print.service'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { WAS_ASSIGNED } from './assignment'

/** A manager chooses the kind of place that is to be precounted. */
export function AnnualAuditSelectPrecountController(screen: Screen<'annualSelectPrecount'>) {
  screen.header(() => ({
    title: text('assignCountTxt'),
    // A finished assignment returns here, so its other screens may lie behind this one.
    back: () =>
      void screens.backPast(['annualSelectPrecount', 'annualPrecountScanAisle', 'annualPrecountScanItem']),
    actions: [printAction()],
  }))
  logRenderTime(screen, 'Fixture', 'assign')

  screen.onEntered(() => {
    if (!$userSettings.get(WAS_ASSIGNED)) return
    $kvToastr.success(text('precountAssignedMessage'), 5000)
    $userSettings.set(WAS_ASSIGNED, false)
  })

  return {
    fixtureTypes: InvAudit.AssignPrecountFixtureTypes,
    choose: (name: string) =>
      openAuditScreen('annualPrecountScanAisle', { fixtureType: name.replace(/ /g, '') }),
  }
}
