import { computed, shallowRef, type ShallowRef } from 'vue'
import { appCache } from '@/core/app-cache'
import { on } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { user } from '@/core/user'
import { SectionWorkServices } from '../../services/sectionWork.service'
import type { Get } from './get'

const FOUND = 'getsFound'

/** Items from the backroom count as found once they are picked. The pick can't be undone, so they stay found. */
export const isPicked = ({ task }: Get) => task === 'ITEM_BIN'

/** The items that an associate has picked. They are on the associate's cart, even if the app restarts. */
interface Picked {
  userid: string
  gets: readonly Get[]
}

function pickedAtStore() {
  const { country, site, userid } = user.getUser()
  const key = `${FOUND}/${country}/${site}`
  const { getStorage, setStorage } = appCache().localStorage()
  return {
    former: (): Picked => getStorage<Picked>(key) ?? { userid, gets: [] },
    keep: (gets: readonly Get[]) =>
      setStorage(key, JSON.stringify({ userid, gets: gets.filter(isPicked) } satisfies Picked)),
  }
}

const known = () => appCache().get<ShallowRef<readonly Get[]>>(FOUND)

/**
 * The gets that were found so far, in that order. Picked items stay found, even if the associate does other work in
 * between.
 */
export function foundSoFar() {
  const found = known() ?? shallowRef(pickedBefore())
  appCache().add(FOUND, found)
  return computed({
    get: () => found.value,
    set(gets) {
      found.value = gets
      pickedAtStore().keep(gets)
    },
  })
}

function pickedBefore(): readonly Get[] {
  const { former, keep } = pickedAtStore()
  const { userid, gets } = former()
  if (user.isSignedIn(userid)) return gets
  keep([])
  clearPicked(gets)
  return []
}

/**
 * Clears picked items, because the next associate would pick them again. Each is cleared in a request of its own: the
 * back end refuses a whole list if a colleague has already cleared one of its items.
 */
function clearPicked(gets: readonly Get[]) {
  for (const get of gets) $oruLoading.quietly(clearGets([get])).catch(() => {})
}

/** Removes gets from everybody's list, because they were fetched or nobody can find them. */
export function clearGets(gets: readonly Get[]) {
  const taskDate = new Date().toISOString()
  const SectionWorkHunt = gets.map(({ auditId, itemNumber, taskType }) => ({
    auditId,
    itemNumber,
    taskType,
    taskDate,
  }))
  return SectionWorkServices.finalizeHunts({ user: user.getUser(), huntData: { SectionWorkHunt } })
}

on('associateLeaves', () => {
  const found = known()?.value
  if (!found) return
  appCache().remove(FOUND)
  pickedAtStore().keep([])
  clearPicked(found.filter(isPicked))
})
