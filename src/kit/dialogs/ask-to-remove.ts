import { markup } from '@/core/markup'
import { text, type TextKey } from '@/core/text'
import { leftAndRight } from './adv-popup'
import { showPopup } from './popup'

interface Removal {
  /** What it is, such as a pallet, and which one. */
  kind: TextKey
  name: string
  remove: () => unknown
  holdsScans?: boolean
}

/** Asks before something leaves its place. */
export const askToRemove = ({ kind, name, remove, holdsScans = true }: Removal) =>
  showPopup({
    holdsScans,
    title: text('confirmRemove'),
    contents: [markup`${text('removeConfirmation')} ${text(kind)}?<br /><b>${name}</b>`],
    buttons: leftAndRight({
      rightText: text('remove'),
      rightType: 'bad',
      rightTap: () => void remove(),
    }),
  })
