import { computed, reactive, ref } from 'vue'
import { appScope } from '@/core/app-scope'
import { toggled } from '@/core/formats/helpers'
import { text } from '@/core/text'
import { $kvFilter, type FilterDept } from './chosen-departments'

export interface CountedDept extends FilterDept {
  /** How much waits in the department. */
  numPicks?: string | number
}

interface DeptFilterOptions {
  /** The departments to choose from. */
  offered: () => readonly CountedDept[] | undefined
  /** Called when the associate has changed the choice. */
  whenSet: () => void
}

/** The filter for departments, which applies to the lists of all features. A club calls them categories. */
export function useDeptFilter({ offered, whenSet }: DeptFilterOptions) {
  const isClub = appScope.isKorvoOrTallis === 'Tallis'
  const all = () => text(isClub ? 'allCatgs' : 'allDepts')
  const chosen = ref($kvFilter.getSelection())
  const ticked = ref<readonly string[]>([])
  const isOpen = ref(false)
  /** If some departments have a count, those without one have no work and are not offered. */
  const choices = computed(() => {
    const depts = offered() ?? []
    const counted = depts.filter(({ numPicks }) => String(numPicks ?? '').trim())
    return counted.length ? counted : depts
  })

  return reactive({
    isOpen,
    all: computed(all),
    /** The numbers of the chosen departments. An empty list means all. */
    chosen,
    /** A heading for everything on the list. */
    heading: computed(() => (chosen.value.length ? text(isClub ? 'filterCatgs' : 'filterDepts') : all())),
    summary: computed(() =>
      chosen.value.length ? `${text(isClub ? 'catgText' : 'deptText')} ${chosen.value.join()}` : all(),
    ),

    ticked,
    isAllTicked: computed(() => !ticked.value.length),
    rows: computed(() =>
      choices.value.map(({ nbr, desc, numPicks }) => ({
        nbr,
        desc: /^\d/.test(desc) ? desc : `${nbr} ${desc}`,
        numPicks,
      })),
    ),

    openOrClose() {
      isOpen.value = !isOpen.value
      ticked.value = chosen.value
    },
    toggle: (nbr: string) => void (ticked.value = toggled(ticked.value, nbr)),
    tickAll: () => void (ticked.value = []),
    set() {
      const nbrs = choices.value.map(({ nbr }) => nbr)
      chosen.value = nbrs.filter((nbr) => ticked.value.includes(nbr))
      $kvFilter.setSelection(chosen.value)
      isOpen.value = false
      whenSet()
    },
  })
}

export type DeptFilter = ReturnType<typeof useDeptFilter>
