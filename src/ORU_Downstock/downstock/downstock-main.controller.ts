/*
 * Loads the departments for the first downstock screen and opens the one that is chosen. The load
 * starts as soon as the controller runs, and `depts` carries its result to the page.
 */
import { unlogged, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { DownstockServices, forgetDepts } from '../services/downstock.service'

/** The departments with items that are out or low on the shelf and stand over it. */
export function DownstockMainController(screen: Screen<'downstockMain'>) {
  const depts = useAnswer(screen, {
    async ask() {
      const depts = await unlogged(DownstockServices.GetDepts, {})
      // The second call needs the departments of the first, so the two cannot run side by side.
      return unlogged(DownstockServices.GetOutsLows, { depts })
    },
    // Covers a failure of either call, as both run inside `ask`.
    whenFailed() {
      forgetDepts()
      return 'errDeptList'
    },
  })
  void depts.ask()
  screen.header(() => ({ title: text('downstockTxt') }))

  return {
    depts,
    goToDept: (deptNbr: string) => void $stateLoader.go('downstockCategory', { deptNbr }),
  }
}
