import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { unlogged, useAnswer } from '@/kit/ask-back-end'
import { DownstockServices, forgetDepts } from '../services/downstock.service'

/** Lists the departments with items that are out or low on the shelf but available in topstock. */
export function DownstockMainController(screen: Screen<'downstockMain'>) {
  const depts = useAnswer(screen, {
    async ask() {
      const depts = await unlogged(DownstockServices.GetDepts, {})
      return unlogged(DownstockServices.GetOutsLows, { depts })
    },
    whyFailed: 'errDeptList',
    whenFailed: forgetDepts,
  })
  void depts.ask()
  screen.header(() => ({ title: text('downstockTxt') }))

  return {
    depts,
    goToDept: (deptNbr: string) => void $stateLoader.go('downstockCategory', { deptNbr }),
  }
}
