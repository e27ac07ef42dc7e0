/*
 * Handles scans on a screen that works in one of two modes, chosen once by whether a department
 * was passed in. Both modes offer a scan function, so the header and the scan handler are shared,
 * and the page gets both results, one of them undefined.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { $aisleLocSearch } from '@/ORU_Widgets_Components/widgets/aisle-loc-print/aisle-loc-print.service'
import { isNumber } from './assigning/scanned-item'
import { useCategory } from './assigning/use-category'
import { useFlexItem } from './assigning/use-flex-item'
import { menuButton } from './location-search'

/** A section is scanned: for one item, or for the modulars of a department's category. */
export function flexItemController(screen: Screen<'aisleLocFlexItem'>) {
  // Only the mode in use is set up, so the other one does nothing on this screen.
  const category = screen.params.dept ? useCategory(screen) : undefined
  const flex = category ? undefined : useFlexItem(screen)
  // One of the two is set in either case, which the compiler can't infer.
  const { scan } = (category ?? flex)!

  screen.header(() => ({
    title: text(category ? 'assignModular' : 'flexItemText'),
    actions: category?.confirm && [menuButton('modManualConfirmationText', category.confirm)],
  }))
  screen.on('scanned', (label) => {
    // A printer's label is meant for the search.
    if ($aisleLocSearch.isOpen()) return
    // Blank or non-numeric labels get a message and never reach the mode's scan.
    if (isNumber(label)) void scan(label)
    else $kvToastr.success(text('invalidLoc'), 3000)
  })

  return { category, flex }
}
