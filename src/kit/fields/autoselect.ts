import type { ObjectDirective } from 'vue'

const ends = new WeakMap<HTMLInputElement, () => void>()

/** Selects the whole text of a field when it gets the focus, so that typing replaces it. */
export const kvAutoselect: ObjectDirective<HTMLInputElement> = {
  mounted(field) {
    let timer: number | undefined
    const select = () => {
      if (timer) selectAll(field)
      window.clearTimeout(timer)
      timer = undefined
    }
    // Selects on the next tick, because a tap places the caret only after the field has got the focus.
    const selectSoon = () => (timer = window.setTimeout(select))
    field.addEventListener('focus', selectSoon)
    // On a slow device, a key may come before that tick. It selects the text at once, or the next key would replace it.
    field.addEventListener('keydown', select)
    ends.set(field, () => {
      window.clearTimeout(timer)
      field.removeEventListener('focus', selectSoon)
      field.removeEventListener('keydown', select)
    })
  },
  beforeUnmount: (field) => ends.get(field)?.(),
}

function selectAll(field: HTMLInputElement) {
  // On iOS only `setSelectionRange` works, but number fields do not support it.
  if (field.type === 'number') field.select()
  else field.setSelectionRange(0, field.value.length)
}
