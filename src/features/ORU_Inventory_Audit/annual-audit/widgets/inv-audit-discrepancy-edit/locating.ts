import { shallowRef } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import type { DisplayTagLocation } from '../../../common/tag-location'
import FoundItem from './found-item.vue'
import type { FoundRow } from './found-row'
import type { DetailsView } from './shown-counts'

const HIGHLIGHT_MS = 4000

/** Finds the row of a scanned item in a list. The row is highlighted for a while. */
export function useLocating<Row extends object>(
  screen: Screen,
  view: DetailsView,
  display: DisplayTagLocation,
) {
  const located = shallowRef<Row>()
  let timer: number | undefined
  screen.onDestroyed(() => window.clearTimeout(timer))

  function locate(row: Row) {
    located.value = row
    window.clearTimeout(timer)
    timer = window.setTimeout(() => (located.value = undefined), HIGHLIGHT_MS)
  }

  return {
    located,
    locate,
    /** Shows the details of a scanned item. From there, the associate can go to its row. */
    askToLocate: (row: Row, found: FoundRow) =>
      $kvAdvPopup.show({
        title: found.item.desc || text('notFound'),
        msg: { component: FoundItem, props: { row: found, view, display } },
        leftText: text('cancel').toUpperCase(),
        rightText: text('locateItemTxt'),
        rightTap: () => locate(row),
      }),
  }
}
