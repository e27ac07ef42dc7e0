import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $aisleLocSearch } from '@/shared/aisles/find-aisle-location'
import { isNumber } from './assigning/scanned-item'
import { useCategory } from './assigning/use-category'
import { useFlexItem } from './assigning/use-flex-item'
import { menuButton } from './location-search'

/** The associate scans a section here, either for one item or for the modulars of a category. */
export function flexItemController(screen: Screen<'aisleLocFlexItem'>) {
  const category = screen.params.dept ? useCategory(screen) : undefined
  const flex = category ? undefined : useFlexItem(screen)
  const { scan } = (category ?? flex)!

  screen.header(() => ({
    title: text(category ? 'assignModular' : 'flexItemText'),
    actions: category?.confirm && [menuButton('modManualConfirmationText', category.confirm)],
  }))
  screen.on('scanned', (label) => {
    // While the search for a missing label is open, a scan is meant for it: it links the printer.
    if ($aisleLocSearch.isOpen()) return
    if (isNumber(label)) void scan(label)
    else $kvToastr.error(text('invalidLoc'), 3000)
  })

  return { category, flex }
}
