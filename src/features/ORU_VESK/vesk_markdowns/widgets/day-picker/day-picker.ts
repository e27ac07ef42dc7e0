import { reactive } from 'vue'
import { text } from '@/core/text'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import DayPicker from './day-picker.vue'

/** Days are texts such as "2027-01-31". */
export interface ChosenDay {
  chosen: string
  last: string
}

/** Asks for a day between today and the last one. Resolves to undefined if the associate closes the question. */
export async function askForDay(title: string, { chosen, last }: ChosenDay): Promise<string | undefined> {
  const entry = reactive({ chosen, last })
  const isConfirmed = await $kvTemplatePopup.show({
    title,
    content: { component: DayPicker, props: { entry } },
    holdsScans: true,
    rightText: text('okText'),
    rightTap: () => true,
  })
  return isConfirmed ? entry.chosen : undefined
}
