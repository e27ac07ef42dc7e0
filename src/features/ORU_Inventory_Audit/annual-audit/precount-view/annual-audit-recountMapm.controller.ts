/*
 * Asks for the completion percentages each time the screen is entered and leads on to the zones.
 * Percentages from the previous screen fill the gap until the answer is there. If the question
 * fails, the associate is told and the screen is left.
 */
import { quantityOf } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'

/** The progress of the counting service, and of the store's recounts. */
export function AnnualAuditRecountMapmController(screen: Screen<'annualAuditMAPM'>) {
  const { view, state, percentage1, percentage2 } = screen.params
  screen.header(() => ({ title: text('inventoryStatusTxt'), actions: [printAction()] }))
  logRenderTime(screen, 'Percentage', view)

  const status = useAnswer(screen, {
    ask: () => loggedInAudit(AnnualAuditServices.GetZoneCompletionPercentage, {}),
    whenFailed: () => tellAndLeave(screen, text('errInvAuditStatus')),
  })
  screen.onEntered(() => void status.ask())

  // `former` needs both percentages. If just one was passed on, neither is shown, so a half-filled
  // pair can't appear.
  return {
    status,
    /** The percentages of the previous screen are shown until the back end has answered. */
    former: percentage1 &&
      percentage2 && { serviceStatus: quantityOf(percentage1), recountStatus: quantityOf(percentage2) },
    // Before the answer has arrived the percentage is undefined, and the zone screen then shows an
    // empty one.
    viewZones: () =>
      openAuditScreen('annualAuditInventoryStatusZone', { state, percentage: status.answer?.serviceStatus }),
  }
}
