import { reactive } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { $kvModal, type ModalOptions } from '@/kit/dialogs/modal'
import PickForm from './pick-form.vue'
import { quantityToPick, type PickableItem } from './pickable-item'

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
  const entered = reactive({ quantity })
  return $kvModal.start({
    title: text('pickText') + (bin ? ` - ${bin}` : ''),
    content: { component: PickForm, props: { item, entered } },
    hasTwoButtons: true,
    leftBtnAction: () => onCancel?.(quantityOf(entered.quantity)),
    rightBtnText: text('pickText').toUpperCase(),
    rightBtnAction() {
      const wanted = quantityToPick(entered)
      if (!wanted) throw new Error('no quantity to pick')
      onPick(wanted)
    },
    ...modal,
  })
}
