/*
 * Answers what a device asks around a task: the audit schedule, the meaning of a scanned label,
 * the zones of tags, and the lock on a task. A scan changes nothing and leads to a tag or a
 * precount, whose state decides the code in the reply. The locks are a shared record from a task's
 * key to a user's id, and precount.ts checks the same record before it accepts a count.
 */
import { Failure, restOperation } from '../../back-end/operation.ts'
import type { Store } from '../../store.ts'
import type { Precount, Tag } from '../../store/inventory.ts'
import { Refusal } from '../../types.ts'
import { lockOf, loneOrList, ofThisAudit, quantitiesOf, recountOf, underWay, withHolder } from './common.ts'

export const operations = [
  restOperation({
    domain: 'InvAudit.AuditSchedule',
    method: 'GET',
    path: '/auditschedule',
    answer({ country, division, store: site }, store) {
      if (country !== store.country || division !== '1' || site !== store.site)
        throw new Refusal(`There is no schedule for store ${site} in ${country}`)
      return { audit: loneOrList(store.audits) }
    },
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'GET',
    path: '/tasks/scan/:label',
    headers: (store) => ({ ...ofThisAudit(store), audittype: 'ANNUAL' }),
    answer({ label }, store) {
      const { tags, precounts } = store.inventory
      const precount = precounts.find(({ barcodeId }) => barcodeId === label)
      // The label's text alone decides the kind, so a label with 'IAF' is never looked up among
      // the tags.
      return {
        countTask: label.includes('IAF')
          ? scannedPrecount(precount, store)
          : scannedTag(
              tags.find(({ tag }) => String(tag) === label),
              store,
            ),
      }
    },
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'PUT',
    path: '/tasks/tags/ANNUAL',
    headers: ofThisAudit,
    // Both sides are compared as text, so 12 and '12' match. Numbers without a tag are left out of
    // the reply.
    answer: ({ valueList }, { inventory }) => ({
      tagzones: loneOrList(
        inventory.tags
          .filter(({ tag }) => valueList.items.map(String).includes(String(tag)))
          .map(({ tag, zoneName, zoneLoc, zoneType }) => ({ tagId: tag, zoneName, zoneLoc, zoneType })),
      ),
    }),
  }),

  restOperation({
    domain: 'InvAudit.LockServices',
    method: 'PUT',
    path: '/task/lock',
    headers: ofThisAudit,
    answer({ lockStatus, itemsNotCountedTask, taskLockStatus, gtin }, { inventory: { locks } }, { headers }) {
      // The lock belongs to the user in the request, who may have signed out by now.
      const { userid = '' } = headers
      const isItem = taskLockStatus.type === 'ITEMMISS'
      if (isItem !== (itemsNotCountedTask === 'true'))
        throw new Refusal('Is this an item that nobody counted?')
      // An associate who has locked a missed item may omit its number afterwards.
      const held =
        isItem && Object.keys(locks).find((lock) => /^ITEMMISS/.test(lock) && locks[lock] === userid)
      // The held lock serves only when no item number is sent. Otherwise, or if the user holds
      // none, the key is built from the request.
      const task = (!gtin && held) || lockOf(taskLockStatus, gtin)
      // A free task counts as the user's own, so a user can lock the same task again, while
      // another user is told that it is not granted.
      const lockGranted = (locks[task] ?? userid) === userid
      if (lockStatus === 'true') {
        if (lockGranted) locks[task] = userid
        return { taskStatus: [{ lockGranted, lockOutTimeSecs: 1200 }] }
      }
      // Unlocking a task that someone else holds changes nothing and raises no error.
      if (lockGranted) delete locks[task]
    },
  }),
]

/**
 * The order matters: a tag without items gets 102 whatever its recount state. INITIAL and
 * INPROGRESS both reach the last line, which adds the holder.
 */
function scannedTag(tag: Tag | undefined, { inventory }: Store) {
  if (!tag) return { code: 101 }
  if (!tag.items.length) return { code: 102 }
  if (tag.recount === 'NONE') return { code: 104 }
  if (tag.recount === 'COMPLETED') return { code: 202, tasks: { ...recountOf(tag), status: 'COMPLETED' } }
  return { code: 105, tasks: withHolder(recountOf(tag), inventory) }
}

function scannedPrecount(precount: Precount | undefined, store: Store) {
  if (!precount) throw new Failure('001', 'No precount has this label')
  const { status, items: _, instrTxt: __, ...task } = precount
  if (status === 'DELETED') return { code: 204 }
  // Once the audit is in progress, a scan no longer gives the quantities but a completed release
  // task. A deleted precount has been answered before this.
  if (underWay(store)?.status === 'INPROGRESS')
    return { code: 206, tasks: { ...task, type: 'RELEASE', status: 'COMPLETED' } }
  return { qnty: quantitiesOf(precount) }
}
