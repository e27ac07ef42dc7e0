import { computed, reactive, ref } from 'vue'
import { bus } from '@/core/bus'
import { $audio } from '@/core/device/audio'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { report, useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { oneAtATime } from '@/kit/one-at-a-time'
import { tellNews } from '@/kit/still-true'
import type { ItemMessage } from '@/shared/items/item-messages'
import type { HuntEntry } from '../../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { logEvent, reportEdits } from '../working-a-section/events'
import { countGets, countGetsOf } from '../working-a-section/find-work'
import { daysSince, today } from '../working-a-section/section-audit'
import { findInChain } from './find-in-chain'
import { clearGets, foundSoFar, isPicked } from './found-gets'
import { isSame, itemOf, type Get } from './get'
import { locateGets } from './locate-gets'
import { pickGet } from './pick-get'

interface GetsOptions {
  department: string
  /** The number of gets, if it is known. */
  count?: number
  whenNoneLeft: () => void
}

/**
 * The items to get for a department. An item that was found stays on the list, marked as found, until it is cleared.
 */
export function useGets(screen: Screen, { department, whenNoneLeft, ...known }: GetsOptions) {
  const count = ref(known.count)
  const found = foundSoFar()
  /**
   * Items without a bin, which the app has cleared by itself. If the back end still lists them, they are not cleared
   * again.
   */
  const clearedByApp: Get[] = []
  let edited: Get | undefined

  /** The first day that has gets on the list. After midnight they stay listed until they are done. */
  let since = today()

  const list = useAnswer(screen, {
    async ask() {
      const asked = daysSince(since).map(async (auditDate) => {
        const ask = { user: user.getUser(), deptNumber: department, auditDate }
        return { auditDate, gets: await SectionWorkServices.huntSectionByDepartments(ask) }
      })
      logEvent('GETS_TAB_SELECTED', 'SYSTEM')
      const lists = await Promise.all(asked)
      since = lists.find(({ gets }) => gets.length)?.auditDate ?? today()
      return lists.flatMap(({ gets }) => gets).map((get): Get => reactive({ ...whereabouts(get), ...get }))
    },
    async whenAnswered(gets) {
      count.value = gets.length
      // Items that are in no bin are cleared next.
      await $oruLoading.during($oruLoading.quietly(locateGets(gets)))
      const inNoBin = gets.filter(
        (get) => get.bins?.length === 0 && !isFound(get) && !clearedByApp.some(isSame(get)),
      )
      clearedByApp.push(...inNoBin)
      if (inNoBin.length) await clear(inNoBin, true)
    },
    whyFailed: 'errGetListInfo',
  })

  /** Keeps the places that are known until they are loaded again. */
  function whereabouts(get: HuntEntry) {
    const { bins, places, isInDoubt } = list.answer?.find(isSame(get)) ?? {}
    return { bins, places, isInDoubt }
  }

  const isFound = (get: Get) => found.value.some(isSame(get))
  const listed = computed(() => list.answer?.filter(({ task }) => task) ?? [])
  const done = computed(() => listed.value.filter(isFound))

  /** Clears gets. `isQuiet` is for gets that the app clears by itself: a refusal then shows no message. */
  async function clear(gets: readonly Get[], isQuiet = false) {
    const name = gets.length > 1 ? `${text('deptText')} ${department}` : gets[0]!.itemDescription
    const change = () => clearGets(gets)
    logEvent('GETS_FINALIZED', 'SYSTEM')
    let refusal: unknown
    if (await succeeds(repeatable(name), change, (failure) => void (refusal = failure))) {
      // The items leave the list at once. Otherwise they would look as if they had not been found while the list
      // loads again.
      list.answer = list.answer?.filter((get) => !gets.some(isSame(get)))
      forget(gets)
      $kvToastr.success(text('updatesSaved'), 5000)
    }
    // Loads the items that the back end still lists.
    const left = screen.inFront && (await list.ask())
    // The back end refuses the whole list if a colleague has already cleared one of its items. The others are sent
    // again.
    const clearedBefore = refusal && left ? gets.filter((get) => !left.some(isSame(get))) : []
    if (clearedBefore.length) {
      forget(clearedBefore)
      if (!isQuiet) tellCleared(clearedBefore)
      const open = gets.filter((get) => !clearedBefore.includes(get))
      if (open.length) return clear(open, isQuiet)
    } else if (refusal && !isQuiet) report(refusal, 'errUpdates')
    if (left && !left.length) whenNoneLeft()
  }

  function tellCleared(gets: readonly Get[]) {
    const names = gets.map(({ itemDescription }) => itemDescription).join('\n')
    void tellNews(`${text('doneAlready')}\n\n${names}`)
  }

  const forget = (gets: readonly Get[]) =>
    (found.value = found.value.filter((one) => !gets.some(isSame(one))))

  async function recount() {
    const asked = Promise.all(daysSince(since).map(countGetsOf))
    logEvent('GETS_TAB_SELECTED', 'SYSTEM')
    const counts = await asked.catch((failure) => void report(failure, 'errGetListInfo'))
    const own = counts?.flat().filter(({ departmentNo }) => Number(departmentNo) === Number(department))
    count.value = own?.reduce((total, { count }) => total + count, 0)
  }

  async function scan(scanned: string) {
    if (list.hasFailed) return $audio.error()
    logEvent('ITEM', 'SCANNED', { item: { upc: scanned } })
    /** Finds the get for a UPC. If the item is missing in several sections, each scan finds another of its gets. */
    const withUpc = (upc: string) => {
      const same = listed.value.filter(({ upcNumber }) => Number(upcNumber) === parseInt(upc, 10))
      return same.find((get) => !isFound(get)) ?? same[0]
    }
    const get = withUpc(scanned) ?? (await findInChain(scanned, withUpc))
    if (get) take(get)
  }

  function take(get: Get) {
    logEvent(get.task!, 'SCANNED', { item: itemOf(get) })
    if (get.task !== 'ITEM_BIN') return mark(get)
    if (!get.bins?.[0]?.qty) return $kvToastr.info(text('noBRLocationsText'), 3000)
    void pick(get)
  }

  function mark(get: Get) {
    found.value = [...found.value.filter((one) => !isSame(get)(one)), get]
  }

  const pick = oneAtATime(
    (get: Get) =>
      pickGet(get, {
        whenPicked() {
          get.isInDoubt = false
          mark(get)
          locateAgain(listed.value.filter(({ task }) => task === 'ITEM_BIN'))
        },
        whenUnanswered() {
          get.isInDoubt = !isFound(get)
          locateAgain([get])
        },
        whenNew: () => locateAgain([get]),
      }),
    () => $audio.error(),
  )

  function locateAgain(gets: readonly Get[]) {
    if (screen.inFront) void $oruLoading.during(locateGets(gets))
  }

  const onCounted = ({ item }: ItemMessage) => {
    if (edited && Number(item.upc) === Number(edited.upcNumber)) take(edited)
  }

  return reactive({
    list,
    listed,
    count,
    found,
    isFound,
    done,
    load: list.ask,
    scan,

    startOver() {
      found.value = found.value.filter(isPicked)
      return list.ask()
    },

    /** Counts the gets again. Resolves when all older reports have been sent, too. */
    recount: () => countGets(recount).isComplete,

    finish() {
      logEvent('GETS_FINALIZED', 'CLICKED')
      void clear(done.value)
    },

    giveUp(get: Get) {
      logEvent('ITEM_CANNOT_FIND', 'CLICKED', { item: itemOf(get) })
      void clear([get])
    },

    pick(get: Get) {
      logEvent('BIN', 'CLICKED', { item: itemOf(get) })
      void pick(get)
    },

    /** Opens the item's on-hand quantity. The result arrives as an event. */
    editOnHand(get: Get) {
      logEvent('EDIT_INVENTORY', 'CLICKED', { item: itemOf(get) })
      edited = get
      reportEdits()
      screen.onDestroyed(bus.on('ON_HAND_EDIT_SYSTEM', onCounted))
      void $stateLoader.go('edit-inventory', { upc: String(get.upcNumber), isFoF: 'true' })
    },
  })
}
