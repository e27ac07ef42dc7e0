/*
 * Shows the progress of the precounts, opens one by scan or a fixture type by tap, and lets those
 * with the right to do so start inventory day. Starting goes from askToRelease through release to
 * inventoryDays, which is told the status before and after the change. A failed request is checked
 * against the current status, so a day that has begun all the same counts as success. The status
 * is read again at each entry.
 */
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { inPopup } from '@/kit/telling'
import { auditUnderWay } from '@/shared/annual-inventory'
import { mayDo } from '../../common/audit-tasks'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { leaveWithout } from '../../common/refuse'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { openPrecount } from './following-precounts/open-precount'

/**
 * The progress of the store's precounts and their audits. The head office ends them here, and so starts inventory
 * day.
 */
export function AnnualAuditInventoryPrepController(screen: Screen) {
  screen.header(() => ({ title: text('invPrep'), actions: [printAction()] }))
  logRenderTime(screen, 'Fixture', 'prep')

  const status = useAnswer(screen, {
    ask: () => loggedInAudit(AnnualAuditServices.GetInventoryPrepStatus, {}),
    whenFailed: leaveWithout(screen, 'errInvAuditStatus'),
  })
  screen.onEntered(() => void status.ask())
  // An empty scan is ignored.
  screen.on('scanned', (scanned) => void (scanned && openPrecount(scanned)))

  const askToRelease = () =>
    $kvAdvPopup.show({
      title: text('startInvtQTxt'),
      msg: text('startInvtMsg'),
      leftText: text('cancel').toUpperCase(),
      rightText: text('startInvtTxt').toUpperCase(),
      rightTap: () => void release(),
    })

  async function release() {
    const send = () => loggedInAudit(AnnualAuditServices.completePrecounts, {})
    const name = text('inventoryDayTxt')
    // Describes the change as a move from one status to the other; statusNow supplies the value to
    // compare with.
    const day = { about: 'day', name, before: 'INITIAL', after: BEGUN }
    const change = () => inventoryDays.make(day, send).catch(unlessBegun)
    // On failure the associate stays on this screen, so the release can be tried again.
    if (!(await succeeds(repeatable(name), change, inPopup('errUnableToShift'), { canCancel: false }))) return
    $kvToastr.success(text('prepSwitchedTxt'), 2000)
    if (screen.inFront) void screens.back()
  }

  return {
    status,
    mayRelease: mayDo('precountRelease'),
    askToRelease,
    open: (fixtureType: string) =>
      openAuditScreen('annualAuditInventoryPrepDetail', { view: 'prep', fixtureType }),
  }
}

const BEGUN = 'INPROGRESS'

const statusNow = async () => auditUnderWay(await loggedInAudit(AnnualAuditServices.GetAuditId, {}))?.status

/**
 * Lives outside the controller, so what it holds about a change survives leaving and reopening the
 * screen.
 */
const inventoryDays = changesInDoubt({ name: 'inventoryDays', now: statusNow })

/** The request failed, but inventory day may have begun all the same: a colleague may have started it. */
async function unlessBegun(failure: unknown) {
  // Swallowing the failure makes the change count as done. If the status cannot be read either, it
  // is undefined and the first failure is thrown on, not the second.
  if ((await statusNow().catch(() => undefined)) !== BEGUN) throw failure
}
