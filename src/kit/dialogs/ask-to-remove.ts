import { markup } from '@/core/markup'
import { text, type TextKey } from '@/core/text'
import { leftAndRight } from './adv-popup'
import { showPopup } from './popup'

interface Removal {
  /** What kind of thing is removed, such as a pallet. `name` says which one. */
  kind: TextKey
  name: string
  remove: () => unknown
  holdsScans?: boolean
}

/** Asks the associate to confirm before something is removed. */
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
