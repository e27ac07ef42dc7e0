import { shallowRef, type ShallowRef } from 'vue'
import { appCache } from '@/core/app-cache'
import { on } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { user } from '@/core/user'
import { SectionWorkServices } from '../../services/sectionWork.service'
import type { Get } from './get'

const FOUND = 'getsFound'

const known = () => appCache().get<ShallowRef<readonly Get[]>>(FOUND)

/** In the order in which they were found. What was picked stays so, also when the associate does something else first. */
export function foundSoFar() {
  const found = known() ?? shallowRef<readonly Get[]>([])
  appCache().add(FOUND, found)
  return found
}

/** What was picked is out of its bin, whatever becomes of the list. */
export const isPicked = ({ task }: Get) => task === 'ITEM_BIN'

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

// What they picked is on their cart: the next associate would pick it again. Each alone, because the back end refuses
// all of them when somebody else has cleared one.
on('associateLeaves', () => {
  const picked = known()?.value.filter(isPicked) ?? []
  appCache().remove(FOUND)
  for (const get of picked) $oruLoading.quietly(clearGets([get])).catch(() => {})
})
