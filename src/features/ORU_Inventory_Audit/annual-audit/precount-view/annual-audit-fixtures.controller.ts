/*
 * Shows each kind of place with its number of open count or audit tasks and sends the associate on
 * from there. Most choices lead to the list of aisles. Counting in the backroom differs: it sets a
 * new count task first, then goes straight to the items if the location is known, or to scanning a
 * place if it is not.
 */
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $storeLocationUtil } from '@/shared/store-location'
import { countTask } from '../../common/count-task'
import { InvAudit } from '../../common/inventory-audit.constant'
import { $invAuditLockOut } from '../../common/inventory-audit-lock-out.service'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'

/** The kinds of places that are precounted, each with its number of open tasks. */
export function AnnualAuditFixturesController(screen: Screen<'annualAuditFixtures'>) {
  const { view = 'count', state = 'ANNUAL' } = screen.params
  const isCount = view === 'count'

  screen.header(() => ({
    title: text(isCount ? 'countTxt' : 'auditpreCountTxt'),
    actions: [printAction()],
  }))
  logRenderTime(screen, 'Fixtures', view)

  const summary = useAnswer(screen, {
    async ask() {
      const taskType = isCount ? 'COUNT' : 'AUDIT'
      // The answer is keyed by task type, so the same value is used to ask and to pick the part
      // that is read.
      const { counts } = (await loggedInAudit(AnnualAuditServices.GetPreCountSummary, { taskType }))[taskType]
      // Walks the fixed list of types, not the answer, so the order is stable. A type that the
      // answer lacks, or whose count is not a number, shows 0.
      return InvAudit.PrecountFixtureTypes.map((fixtureType) => ({
        fixtureType,
        count: Number(counts.find(({ name }) => name === fixtureType)?.count) || 0,
      }))
    },
    whyFailed: 'errGetInvCounts',
  })
  $invAuditLockOut.askOnVisit(screen, summary.ask)

  async function choose(fixtureType: string) {
    const isBackroom = fixtureType === 'BIN' || fixtureType === 'UNBINNED'
    // Audits take this way for backroom places too; the special path below is for counts.
    if (!isCount || !isBackroom) return openAuditScreen('annualAuditAisleLoc', { view, state, fixtureType })
    // A bin starts with an empty location, because it is still to be scanned. Unbinned stock
    // belongs to the backroom as a whole, whose number is looked up.
    const location = fixtureType === 'BIN' ? '' : await backroom()
    // Compares with undefined on purpose: the empty string of a bin must pass, while a failed
    // lookup must stop here.
    if (location === undefined || !screen.inFront) return
    countTask.set({
      fixtureType,
      departmentId: '0',
      locationName: 'BACKROOM',
      locationType: 'BR',
      location,
      taskType: 'COUNT',
      indicator: 'N',
    })
    // Unbinned stock has a location by now and goes to its items. A bin has none and goes to the
    // scan screen.
    if (location) return openAuditScreen('annualAuditScanItem', { view, state })
    return openAuditScreen('annualPrecountScanAisle', { view, fixtureType })
  }

  /** The backroom's location number. If the lookup fails, the associate gets a message. */
  async function backroom(): Promise<string | undefined> {
    const halves = await $oruLoading.during($storeLocationUtil.getSFBRSGLN())
    // The message is held back if the associate has left; choose then stops on its own check.
    if (!halves?.Backroom && screen.inFront) void $kvBasicPopup.show({ msg: text('errUnableToGetLocation') })
    return halves?.Backroom
  }

  return { summary, choose }
}
