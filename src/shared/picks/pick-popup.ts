/*
 * Opens a modal with a form for one item and hands the entered quantity to `onPick`. The form and
 * the buttons share one reactive record, so each press reads what it holds at that moment. An
 * ordinary quantity is passed on at once, while an entry that the field refused goes through
 * `hasRefusedQuantity` first.
 */
import { reactive } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { $kvModal, type ModalOptions } from '@/kit/dialogs/modal'
import { refusedEntry } from '@/kit/quantity/refused-entry'
import { hasRefusedQuantity } from '../items/refused-quantity'
import PickForm from './pick-form.vue'
import { quantityToPick, type EnteredPick, type PickableItem } from './pickable-item'

interface PickRequest extends Partial<ModalOptions> {
  item: PickableItem
  /** Shown after the title. */
  bin?: string
  /** The offered quantity. */
  quantity: ShownQuantity
  onPick: (quantity: number) => void
  /** Called with the quantity entered so far. */
  onCancel?: (quantity?: number) => void
}

/** Asks for the quantity of one item to take out of a bin. */
export function askForPick({ item, bin, quantity, onPick, onCancel, ...modal }: PickRequest) {
  const entered = reactive<EnteredPick & { upc: string | number }>({ upc: item.upc, quantity })
  const popup = $kvModal.start({
    title: text('pickText') + (bin ? ` - ${bin}` : ''),
    content: { component: PickForm, props: { item, entered } },
    hasTwoButtons: true,
    leftBtnAction: () => onCancel?.(quantityOf(entered.quantity)),
    rightBtnText: text('pickText').toUpperCase(),
    rightBtnAction() {
      if (refusedEntry(entered)) void pickOnceAccepted()
      else if (pick()) return
      // This is also reached while `pickOnceAccepted` still waits. That function closes the popup
      // itself, so the error doesn't mean that nothing will be picked.
      throw new Error('no quantity to pick')
    },
    ...modal,
  })

  function pick(): boolean {
    const wanted = quantityToPick(entered)
    if (wanted) onPick(wanted)
    return !!wanted
  }

  async function pickOnceAccepted() {
    // `pick` must come last, because it reads the record anew after the wait.
    if (!(await hasRefusedQuantity([{ item: entered }])) && pick()) popup.cleanup()
  }

  return popup
}
