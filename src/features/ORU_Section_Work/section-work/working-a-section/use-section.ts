import type { Screen } from '@/core/screens/screen'
import { isClosed, leaveSection } from './close-section'
import type { SectionWorkSection } from './section'
import { takeSection } from './section-in-hand'

type Step =
  | 'sectionWorkScanAL'
  | 'sectionWorkCheckMod'
  | 'sectionWorkTopStock'
  | 'sectionWorkStockShelf'
  | 'sectionWorkItemsNotfit'
  | 'sectionWorkReturnOverstock'
  | 'sectionWorkScanOuts'
  | 'sectionWorkOutsNotScanned'

/** The section for which a step was opened. Going back to a step of a closed section leads to the list instead. */
export function useSection(screen: Screen<Step>): SectionWorkSection {
  const section = screen.params.work!
  screen.onBeforeEnter(() => takeSection(section))
  screen.onEntered(() => void (isClosed(section) && leaveSection(section)))
  return section
}
