/*
 * Asks for a department's topstock sections as soon as the controller is created, and opens step 1
 * for the one tapped. An empty or failed answer returns to the previous screen, so this one never
 * stays open without sections.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { unlogged, useAnswer } from '@/kit/ask-back-end'
import type { DownstockSection } from '../services/adapters/downstock-adapter.service'
import { DownstockServices } from '../services/downstock.service'
import { findingsArrived } from './working-topstock/findings'
import { inOrderOfWork, rememberAisle } from './working-topstock/last-aisle'

/** Lists the topstock sections that hold items missing on a department's shelves. */
export function DownstockCategoryController(screen: Screen<'downstockCategory'>) {
  const { deptNbr = '' } = screen.params
  const leave = () => void screens.back()

  const aisles = useAnswer(screen, {
    async ask() {
      // Findings still on their way must arrive first, or the new list could show sections that
      // were just finished.
      await findingsArrived()
      return inOrderOfWork(await unlogged(DownstockServices.GetDeptOutsLows, { deptNbr }))
    },
    whenAnswered: ({ length }) => length || leave(),
    whenFailed() {
      leave()
      return 'errDeptList'
    },
  })
  void aisles.ask()
  screen.header(() => ({ title: text('downstockTxt') }))

  return {
    deptNbr,
    aisles,

    nextPage(aisleName: string, categoryNbr: number, section: DownstockSection) {
      // `inOrderOfWork` puts the remembered aisle on top when the list is next loaded.
      rememberAisle(aisleName)
      void $stateLoader.go('downstockPartOne', { deptNbr, categoryNbr, sectionNbr: section.section, section })
    },
  }
}
