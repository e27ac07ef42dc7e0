import { reactive } from 'vue'
import { toggled } from '@/core/formats/helpers'
import type { ZoneStatus } from '../../../services/progress.operations'

type ZoneId = ZoneStatus['zoneid']

export type ZoneFilter = ReturnType<typeof useZoneFilter>

/** Which zones the associate wants to see. While its list is open, the marks count for nothing yet. */
export function useZoneFilter(zones: () => readonly ZoneStatus[]) {
  const filter = reactive({
    isOpen: false,
    isAllMarked: true,
    marked: [] as ZoneId[],
    chosen: [] as ZoneId[],

    /** All of them, unless some were chosen. */
    get shown(): readonly ZoneStatus[] {
      const chosen = zones().filter(({ zoneid }) => filter.chosen.includes(zoneid))
      return chosen.length ? chosen : zones()
    },

    toggle: () => void (filter.isOpen = !filter.isOpen),
    markAll: () => Object.assign(filter, { isAllMarked: true, marked: [] }),

    mark: ({ zoneid }: ZoneStatus) =>
      Object.assign(filter, { isAllMarked: false, marked: toggled(filter.marked, zoneid) }),

    apply() {
      filter.chosen = filter.marked
      filter.isOpen = false
    },
  })
  return filter
}
