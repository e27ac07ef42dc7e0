/*
 * Serves two levels of the same list: departments first, then the categories of the one that was
 * chosen. The department parameter selects a Listing, which supplies the texts, the request and
 * the reactions to an empty or failed answer. Opening a department goes to this same screen with
 * the parameter set, and opening a category goes on to the screen where its modulars are assigned.
 */
import { failedWith, wasCancelled } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'
import { $commonAisleServices, type ModularDeptEntry } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../services/aisleLocation.service'
import { leaveWithout } from './telling'

interface Listing {
  title: TextKey
  names: TextKey
  counted: TextKey
  ask: () => Promise<Row[]>
  whenNone: () => unknown
  whenFailed: (failure: unknown) => unknown
}

/** A department or a category, with the number of its unassigned modulars. */
interface Row {
  number: string
  name: string
  count: number
  open: () => unknown
}

/** Lists the departments with unconfirmed modulars, or the categories of the chosen department. */
export function AisleLocUnconfirmedModController(screen: Screen<'aisleLocUnconfirmedMod'>) {
  const { department } = screen.params
  const listing = department ? categoriesOf(department, screen) : departments(screen)
  screen.header(() => ({ title: text('modularAisleMaint') }))

  const rows = useAnswer(screen, {
    // Rows with a count of 0 are dropped before whenAnswered sees the length, so a list of
    // finished departments counts as none.
    ask: async () => (await listing.ask()).filter(({ count }) => count),
    whenAnswered: ({ length }) => void (length || listing.whenNone()),
    whenFailed: (failure) => void listing.whenFailed(failure),
  })
  void rows.ask()

  return { title: listing.title, names: listing.names, counted: listing.counted, rows }
}

const departments = (screen: Screen): Listing => ({
  title: 'selectDept',
  names: 'departments',
  counted: 'UnassignedMods',
  async ask() {
    const { modDepts, modLength } = await $commonAisleServices.getModularDeptList()
    return (modLength ? modDepts : []).map((department) => ({
      number: String(department.dept),
      name: department.deptDesc,
      count: department.unconfirmed,
      open: () => $stateLoader.go('aisleLocUnconfirmedMod', { department }),
    }))
  },
  whenNone: () => tellAndLeave(screen, text('noUnconfirmedModDepts')),
  whenFailed: leaveWithout(screen, 'errDeptList'),
})

function categoriesOf({ dept, noManConf }: ModularDeptEntry, screen: Screen): Listing {
  /** Whether the associate has just chosen the department, and not returned from a category. */
  const isNew = screens.front?.state === 'aisleLocUnconfirmedMod'
  // isNew has to be read before this screen comes to the front itself, and so not inside the
  // functions below.
  return {
    title: 'selectCategory',
    names: 'catgsText',
    counted: 'UnassignedSects',
    async ask() {
      const options = { user: user.getUser(), deptNbr: dept }
      const categories = await AisleLocationServices.ALGetModularCatgList(options)
      return categories.map(({ catgNbr, catgDesc: desc, unAssgndSecCnt }) => {
        // Category '37' becomes '0037', and a number of four or more digits stays as it is.
        const nbr = catgNbr.padStart(4, '0')
        const category = { dept, nbr, desc, noManConf }
        // The count must be a number, because the text '0' is truthy and would pass the filter
        // above.
        return {
          number: nbr,
          name: desc,
          count: Number(unAssgndSecCnt),
          open: () => $stateLoader.go('aisleLocFlexItem', category),
        }
      })
    },
    // When the associate returns from a category and nothing is left, the empty list is left too.
    // A department just chosen stays open, even if it is empty.
    whenNone: () => isNew || screens.back(),
    whenFailed(failure) {
      // A new list is left together with the department list behind it, a revisited one by a
      // single step.
      const leave = () => screens.back(isNew ? 2 : 1)
      // A cancelled request or a 404 leads back without a message.
      if (wasCancelled(failure) || failedWith(failure, 404)) return leave()
      return tellAndLeave(screen, text('erroCatgList'), leave)
    },
  }
}
