import { computed, reactive, ref } from 'vue'
import { asksForPlaces } from './labels'

/** Where on the shelf the labels go: to the places that the associate ticks, or to the only one that there is. */
export function usePlaces(places: readonly string[], code: () => string | undefined) {
  const ticked = ref<string[]>([])
  const offered = computed(() => (places.length > 1 && asksForPlaces(code() ?? '') ? places : []))
  const all = computed({
    get: () => ticked.value.length === places.length,
    set: (isTicked) => (ticked.value = isTicked ? [...places] : []),
  })
  const chosen = computed(() => {
    if (offered.value.length) return places.filter((place) => ticked.value.includes(place))
    return places.length === 1 ? places : []
  })
  return reactive({ ticked, offered, all, chosen })
}
