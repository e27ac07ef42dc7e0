/*
 * Keeps two selections: the ticks being made and the zones that are applied. A tick changes only
 * `ticked`, and `set` copies it to `chosen`, from which `shown`, and through it `summary`, are
 * computed. An empty `chosen` stands for all zones, so `tickAll` followed by `set` lifts the
 * filter.
 */
import { reactive } from 'vue'
import { toggled } from '@/core/formats/helpers'
import { text } from '@/core/text'
import type { ZoneStatus } from '../../../services/progress.operations'

type ZoneId = ZoneStatus['zoneid']

/** Filters the zones of the list. Ticks take effect when the associate applies them. */
export function useZoneFilter(zones: () => readonly ZoneStatus[]) {
  const filter = reactive({
    isOpen: false,
    isAllTicked: true,
    ticked: [] as ZoneId[],
    chosen: [] as ZoneId[],

    /** All zones, unless the associate has chosen some. */
    get shown(): readonly ZoneStatus[] {
      // If none of the chosen zones is in the list any more, this is empty and all zones are
      // shown.
      const chosen = zones().filter(({ zoneid }) => filter.chosen.includes(zoneid))
      return chosen.length ? chosen : zones()
    },
    get all(): string {
      return text('allZonesTxt')
    },
    get summary(): string {
      // Choosing every zone one by one also counts as showing all.
      const isWhole = filter.shown.length === zones().length
      return `${text('showTxt').trim()} ${isWhole ? filter.all : text('filteredZonesTxt')}`
    },
    get rows() {
      return zones().map(({ zoneid, zone }) => ({ nbr: zoneid, desc: zone }))
    },

    openOrClose: () => void (filter.isOpen = !filter.isOpen),
    tickAll: () => void Object.assign(filter, { isAllTicked: true, ticked: [] }),

    toggle: (zone: ZoneId) =>
      void Object.assign(filter, { isAllTicked: false, ticked: toggled(filter.ticked, zone) }),

    set() {
      filter.chosen = filter.ticked
      filter.isOpen = false
    },
  })
  return filter
}
