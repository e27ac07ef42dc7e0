import { computed, reactive, ref, watch } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { useAnswer } from '@/kit/ask-back-end'
import { asksForPlaces, isShelfLabel, offeredPlaces } from '../printing-labels/labels'
import { shelvesOf } from '../printing-labels/print-item'

/** The places on the shelf that the labels go to. If there are several, the associate ticks some of them. */
export function usePlaces(screen: Screen<'printer-setup'>, code: () => string | undefined) {
  const { labelContext, labelId = '', itemInfo, modItem } = screen.params
  const known = ref(labelContext === 'setup' ? undefined : offeredPlaces(labelId))
  const places = computed(() => (modItem ? [modItem] : (known.value ?? [])))

  // The item's screen reads the places last, so they may be missing if the associate was quick.
  const search = useAnswer(screen, {
    ask: () => shelvesOf(labelId),
    whenAnswered: (found) => (known.value = found),
  })
  const areMissing = () => !!itemInfo && !modItem && !known.value && isShelfLabel(code() ?? '')
  watch(areMissing, (isDue) => isDue && void search.ask(), { immediate: true })

  const ticked = ref<string[]>([])
  const offered = computed(() => (places.value.length > 1 && asksForPlaces(code() ?? '') ? places.value : []))
  const all = computed({
    get: () => ticked.value.length === places.value.length,
    set: (isTicked) => (ticked.value = isTicked ? [...places.value] : []),
  })
  const chosen = computed(() => {
    if (offered.value.length) return places.value.filter((place) => ticked.value.includes(place))
    return places.value.length === 1 ? places.value : []
  })
  return reactive({ ticked, offered, all, chosen })
}
