import { openLayer } from '@/core/overlays/layers'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { upcOf, type Downstock } from '../services/adapters/downstock-adapter.service'
import GapPicture from './working-topstock/gap-picture.vue'
import { headingOf } from './working-topstock/heading'
import { loadPicture, type Picture } from './working-topstock/picture'

/** Step 2: what is on the cart goes to its gaps on the shelf. */
export function DownstockPartTwoController(screen: Screen<'downstockPartTwo'>) {
  const section = screen.params.section!
  /** By section of the shelf. */
  const pictures = new Map<number, Picture>()

  screen.header(() => ({ title: text('downstockTxt') }))

  /** One that could not be had is asked for again. */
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

    /** What is on hand, or the shelf's capacity, is not as the store knows it. */
    showItemInfo(item: Downstock) {
      item.collapsed = true
      void $stateLoader.go('edit-inventory', { upc: upcOf(item), applicationName: 'DOWNSTOCK' })
    },

    nextPage: () => void screens.back(2),
  }
}
