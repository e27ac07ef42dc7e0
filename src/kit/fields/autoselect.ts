import type { ObjectDirective } from 'vue'

/** A tap that comes sooner than this after the last one is the same tap: the keyboard was slow to open. */
const SAME_TAP_MS = 600
/** After a longer time, the associate has looked at the shelf, and types the whole number again. */
const LOOK_AWAY_MS = 3000

/**
 * Lets typing replace the text of a field: whatever gives the field the focus selects all of it, and so does a tap while
 * it has the focus. A further tap soon after places the caret, to correct a part.
 */
export const kvAutoselect: ObjectDirective<HTMLInputElement> = {
  mounted(field) {
    let timer: number | undefined
    /** When a tap selected the text. Not set once another tap has placed the caret. */
    let tappedAt: number | undefined
    let placesCaret = false

    const select = () => {
      if (timer && field.isConnected) field.setSelectionRange(0, field.value.length)
      window.clearTimeout(timer)
      timer = undefined
    }
    // Selects on the next tick, because a tap places the caret only after the field has got the focus.
    const selectSoon = () => (timer ??= window.setTimeout(select))

    const listeners = {
      focus: selectSoon,
      mousedown({ timeStamp }: Event) {
        const sinceTap = timeStamp - (tappedAt ?? Infinity)
        placesCaret = sinceTap > SAME_TAP_MS && sinceTap < LOOK_AWAY_MS && isAllSelected(field)
        // A finger places the caret only where nothing is selected.
        if (placesCaret) field.setSelectionRange(0, 0)
      },
      click({ timeStamp }: Event) {
        tappedAt = placesCaret ? undefined : timeStamp
        // A part that was selected on purpose stays selected. A mouse unselects the whole text only after the click.
        const isPartSelected = field.selectionStart !== field.selectionEnd && !isAllSelected(field)
        if (!placesCaret && !isPartSelected) selectSoon()
      },
      // On a slow device, a key may come before that tick. It selects the text at once, or the next key would replace it.
      keydown: select,
      blur: () => (tappedAt = undefined),
    }
    for (const [name, listener] of Object.entries(listeners)) field.addEventListener(name, listener)
  },
}

const isAllSelected = ({ value, selectionStart, selectionEnd }: HTMLInputElement) =>
  selectionStart === 0 && selectionEnd === value.length
