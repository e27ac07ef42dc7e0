import { shallowRef } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup, tellAndLeave } from '@/kit/telling'
import { auditUnderWay, enterInventory } from '@/shared/annual-inventory'
import { $storeLocationUtil } from '@/shared/store-location'
import { mayDo } from '../../common/audit-tasks'
import { $invAuditLockOut } from '../../common/inventory-audit-lock-out.service'
import { printAction } from '../../common/inventory-print.service'
import { $itemDataCache } from '../../common/item-data-cache.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { taskMenu } from './task-menu/menu'
import { followLabel } from './task-menu/scanned-label'

/**
 * The start screen of the annual inventory: a menu of today's tasks. A scanned label shows what was counted for it,
 * or starts its recount.
 */
export function AnnualAuditStartController(screen: Screen) {
  screen.header(() => ({ title: text('landingPageTitle'), back: false, actions: [printAction()] }))

  const menu = shallowRef(taskMenu())

  const inventory = useAnswer(screen, {
    async ask() {
      const state = auditUnderWay(await loggedInAudit(AnnualAuditServices.GetAuditId, {}))
      if (state) enterInventory(state)
      return state
    },
    whenAnswered(state) {
      menu.value = taskMenu()
      if (!state) void tellAndLeave(screen, text('invCompletedOrNotInProgress'))
    },
    whenFailed: inPopup('errAnnualInventoryStatus'),
  })

  /** The number of open tasks, by the text key of the menu entry. */
  const totals = useAnswer(screen, {
    async ask(): Promise<Partial<Record<TextKey, number>>> {
      const { COUNT, AUDIT } = await loggedInAudit(AnnualAuditServices.GetPreCountSummary, {})
      return { countTxt: COUNT.totalCount, auditpreCountTxt: AUDIT.totalCount }
    },
  })

  /** Whether the counting service has made errors. */
  const errors = useAnswer(screen, { ask: () => loggedInAudit(AnnualAuditServices.GetErrorIndicator, {}) })

  screen.onEntered(async () => {
    $itemDataCache.removeItemData()
    if (screens.justLeft?.state === 'annualAuditEditDetails') return
    void checkLocations()
    // The associate may have just left a task. It must be given back before the current audit is looked up, because
    // it belongs to the audit in which it was taken.
    await $invAuditLockOut.whenGivenBack()
    await inventory.ask()
    if (!screen.inFront) return
    if (mayDo('precount')) void totals.ask()
    if (mayDo('counterSummary')) void errors.ask()
  })

  /** Later screens need the location numbers of the sales floor and the backroom. */
  async function checkLocations() {
    const halves = await $storeLocationUtil.getSFBRSGLN()
    if (!halves && screen.inFront) await $kvBasicPopup.show({ msg: text('errUnableToGetLocation') })
  }

  screen.on('scanned', async (scanned) => {
    const details = scanned && (await followLabel(scanned))
    if (details && screen.inFront) void openAuditScreen('annualAuditEditDetails', { details })
  })

  return { menu, totals, errors }
}
