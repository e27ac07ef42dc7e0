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
    // On the next tick: a tap still places the caret after the focus has come.
    const selectSoon = () => (timer = window.setTimeout(select))
    field.addEventListener('focus', selectSoon)
    // On a busy device the first key may come sooner. Selected afterwards, it would be lost to the second.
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
  // iOS heeds only the range, which number fields do not have.
  if (field.type === 'number') field.select()
  else field.setSelectionRange(0, field.value.length)
}
