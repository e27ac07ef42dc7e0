/*
 * Sets up the list of bins for the departments named in the screen's parameter. The parameter is
 * turned into the heading and into the request, and useBinsToWork gets the request together with
 * what to do when the work is done or the loading fails.
 */
import { wasCancelled } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { leaveEmpty, tellAndLeave } from '@/kit/telling'
import { BackroomToolServices } from '../services/backroomTool.service'
import { SECTION } from './capping-a-bin/usage'
import { useBinsToWork } from './listing-bins/bins-to-work'
import { withReasons } from './listing-bins/reasons'

/** Lists the bins to cap or pick from, in one department, in several or in all. */
export function BackroomToolBinsController(screen: Screen<'backroomToolBins'>) {
  const { deptNbr = 'all' } = screen.params
  const allDepts = deptNbr === 'all'
  // "12,40" gives two numbers and a heading that ends in "12, 40". For "all" the list holds just
  // that word, and allDepts is sent along as true.
  const deptNbrs = deptNbr.split(',')

  return {
    instruction: text('scanToCapOrPickText'),
    department: allDepts ? text('allDeptsText') : `${text('deptText')} ${deptNbrs.join(', ')}`,
    notice: undefined as TextKey | undefined,
    ...useBinsToWork(screen, {
      title: text('capPicksText'),
      appSection: SECTION,
      async ask() {
        const call = logged(SECTION, BackroomToolServices.GetBkrmToolDeptBinList, { allDepts, deptNbrs })
        return (await call).map(withReasons)
      },
      whenDone: () => void leaveEmpty('binsAlreadyWorkedText'),
      // A cancelled request ends quietly; any other failure is told and the screen is left.
      whenFailed: async (failure) => wasCancelled(failure) || tellAndLeave(screen, text('errBinList')),
    }),
  }
}
