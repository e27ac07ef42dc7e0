import { openLayer } from '@/core/overlays/layers'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { upcOf, type Downstock } from '../services/adapters/downstock-adapter.service'
import GapPicture from './working-topstock/gap-picture.vue'
import { headingOf } from './working-topstock/heading'
import { loadPicture, type Picture } from './working-topstock/picture'

/** Step 2: the associate puts the items from the cart into their gaps on the shelf. */
export function DownstockPartTwoController(screen: Screen<'downstockPartTwo'>) {
  const section = screen.params.section!
  /** The key is the section of the shelf. */
  const pictures = new Map<number, Picture>()

  screen.header(() => ({ title: text('downstockTxt') }))

  /** A picture that failed to load is requested again. */
  function pictureOf({ finding, session }: Downstock) {
    const known = pictures.get(finding.section)
    if (known && !known.message) return known
    const picture = loadPicture({
      ...section,
      spot: finding,
      session,
      imageTypeCode: 0,
      whenNone: 'NO IMAGE AVAILABLE.',
    })
    pictures.set(finding.section, picture)
    return picture
  }

  return {
    heading: headingOf(screen.params),
    section,
    items: section.items.filter(({ isScanned }) => isScanned),

    showModal(item: Downstock) {
      const modal = openLayer({
        component: GapPicture,
        props: {
          name: item.itemDesc,
          picture: pictureOf(item),
          gap: item.finding,
          onClose: () => modal.close(),
        },
      })
    },

    /** Opens the item's count, where the associate corrects the on-hand quantity or the shelf capacity. */
    showItemInfo(item: Downstock) {
      item.collapsed = true
      void $stateLoader.go('edit-inventory', { upc: upcOf(item), applicationName: 'DOWNSTOCK' })
    },

    nextPage: () => void screens.back(2),
  }
}
