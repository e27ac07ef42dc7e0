import { computed, shallowRef, type ShallowRef } from 'vue'
import { appCache } from '@/core/app-cache'
import { on } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { user } from '@/core/user'
import { SectionWorkServices } from '../../services/sectionWork.service'
import type { Get } from './get'

const FOUND = 'getsFound'

/** What was picked is out of its bin, whatever becomes of the list. */
export const isPicked = ({ task }: Get) => task === 'ITEM_BIN'

/** What an associate has picked. It lies on their cart, also when the app starts anew. */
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

/** In the order in which they were found. What was picked stays so, also when the associate does something else first. */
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
 * The next associate would pick it again. Each is cleared alone, because the back end refuses all of them when somebody
 * else has cleared one.
 */
function clearPicked(gets: readonly Get[]) {
  for (const get of gets) $oruLoading.quietly(clearGets([get])).catch(() => {})
}

/** Takes off everybody's list what was fetched, or what nobody can find. */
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
