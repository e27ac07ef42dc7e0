/*
 * Plays the services of a stock audit: scanning labels, comparing counts, locking tasks and
 * looking items up in a catalog. A scanned label leads to a tag or a precount, and the state found
 * there decides which code or quantities are returned. Locks lie in the store's inventory under a
 * text key built from the task. Whether an open recount is in progress is not stored but read from
 * that key, so scanning and locking must build it in the same way.
 */
import type { Store } from '../../store.ts'
import type { Inventory, Precount, Tag } from '../../store/inventory.ts'
import { withCheckDigit, type Item, type SalesFloorPlace } from '../../store/item.ts'
import { Refusal } from '../../types.ts'
import { Failure, restOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'

/** The audit that the requests must name. */
const underWay = ({ audits }: Store) =>
  audits.find(({ status }) => ['INITIAL', 'INPROGRESS'].includes(status))
/**
 * The id is undefined when no audit is in the state INITIAL or INPROGRESS.
 */
export const ofThisAudit = (store: Store) => ({ auditid: underWay(store)?.id })

/**
 * Builds the key under which a lock is kept. An item is known by its GTIN alone, as in "ITEMMISS
 * 123"; any other task by type, place and number, as in "RECOUNT 501 1". The department is not
 * part of the key.
 */
export const lockOf = ({ type, location, seqNbr }: Fields, gtin?: number) =>
  gtin ? `ITEMMISS ${gtin}` : [type, location, seqNbr].join(' ')

/** As the services write it: a lone entry is no list. */
export const loneOrList = <T>(entries: T[]) => (entries.length === 1 ? entries[0] : entries)

export const operations = [
  restOperation({
    domain: 'InvAudit.AuditSchedule',
    method: 'GET',
    path: '/auditschedule',
    answer({ country, division, store: site }, store) {
      if (country !== store.country || division !== '1' || site !== store.site)
        throw new Refusal(`There is no schedule for store ${site} in ${country}`)
      return { audit: store.audits }
    },
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'GET',
    path: '/tasks/scan/:label',
    headers: (store) => ({ ...ofThisAudit(store), audittype: 'ANNUAL' }),
    // A label containing IAF is taken for a precount, any other for a tag number. An unknown tag
    // is answered with a code, but an unknown precount throws a failure.
    answer({ label }, store) {
      const { tags, precounts } = store.inventory
      const precount = precounts.find(({ barcodeId }) => barcodeId === label)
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
    // Numbers are compared as text, so it does not matter whether the request sends them as
    // numbers or strings. Tags that are not found are left out, and the reply keeps the store's
    // order.
    answer: ({ valueList }, { inventory }) => ({
      tagzones: inventory.tags
        .filter(({ tag }) => valueList.items.map(String).includes(String(tag)))
        .map(({ tag, zoneName, zoneLoc, zoneType }) => ({ tagId: tag, zoneName, zoneLoc, zoneType })),
    }),
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'GET',
    path: '/mismatch/bytag/:place',
    headers: ofThisAudit,
    answer(fields, { inventory }) {
      const items = fields.fixtureType
        ? itemsOfPrecount(inventory.precounts, fields)
        : itemsOfTag(inventory.tags, fields.place)
      // One entry is sent as a bare object, several as a list, and none as an empty list.
      return { recountMismatchDetails: { recountMismatch: loneOrList(items) } }
    },
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'GET',
    path: '/mismatch/:departmentId/:place',
    headers: ofThisAudit,
    answer(fields, { inventory }) {
      const items = precountOf(inventory.precounts, fields, fields.seqNbr ?? '1').items
      // An item without an audited count takes its own quantity as default and so never differs.
      // With 12 counted and 10 audited it stays in; with 12 counted and nothing audited it drops
      // out. The assertion on audited below relies on this.
      const differing = items.filter(({ quantity, audited = quantity }) => audited !== quantity)
      return {
        itemMismatchDetails: {
          counted: 'Precount',
          audited: 'Audit',
          precountMismatch: loneOrList(
            differing.map(({ upc, quantity, audited }) => ({
              gtin: gtinOf(upc),
              countQuantity: count(quantity),
              auditQuantity: count(audited!),
            })),
          ),
        },
      }
    },
  }),

  restOperation({
    domain: 'InvAudit.LockServices',
    method: 'PUT',
    path: '/task/lock',
    headers: ofThisAudit,
    // Takes, releases or merely asks for a lock. A refused lock is no error: the reply comes as
    // usual with lockGranted false. A lockStatus other than 'true' or 'false' changes nothing.
    answer({ lockStatus, itemsNotCountedTask, taskLockStatus, gtin }, { inventory: { locks } }, { headers }) {
      // The request tells who is meant: they may have signed out.
      const { userid = '' } = headers
      // The type and the flag must say the same, as the type decides which kind of key is used
      // below.
      const isItem = taskLockStatus.type === 'ITEMMISS'
      if (isItem !== (itemsNotCountedTask === 'true'))
        throw new Refusal('Is this an item that nobody counted?')
      // Whoever has such an item need not name it again.
      const held =
        isItem && Object.keys(locks).find((lock) => /^ITEMMISS/.test(lock) && locks[lock] === userid)
      // A GTIN in the request wins over the item already held. Without one, the held item is
      // meant, so it can be released without being named.
      const task = (!gtin && held) || lockOf(taskLockStatus, gtin)
      // A free task counts as the user's own. If A holds the lock, A gets true and B gets false,
      // so B can neither take nor delete it.
      const lockGranted = (locks[task] ?? userid) === userid
      if (lockGranted && lockStatus === 'true') locks[task] = userid
      if (lockGranted && lockStatus === 'false') delete locks[task]
      return { taskStatus: [{ lockGranted, lockOutTimeSecs: 1200 }] }
    },
  }),

  restOperation({
    domain: 'InvAudit.PrimeItemServices',
    method: 'GET',
    path: '/xref/upc/:list',
    headers: ofThisAudit,
    answer({ list }, store) {
      const upcs = list.split(',')
      if (upcs.length > 100) throw new Refusal(`${upcs.length} UPCs are too many at once`)
      // The keys are the GTINs just as they were sent, so one that is sent twice appears once.
      return Object.fromEntries(upcs.map((gtin: string) => [gtin, chainOf(store, gtin)]))
    },
  }),

  catalog('offering-basicinfo-read', 'BASICINFO', (items) => {
    // The GTIN is the plain UPC as a number here, whereas the audit replies above use gtinOf.
    const basicInfoDetail = items.map(({ upc, description, itemNbr, acctDeptNbr }) => ({
      gtin: Number(upc),
      ItemDesc: description,
      ItemNbr: itemNbr,
      DptNbr: acctDeptNbr,
      accountDeptNbr: acctDeptNbr,
    }))
    return { basicInfoDetails: { basicInfoDetail: loneOrList(basicInfoDetail) } }
  }),

  catalog('offering-price-read', 'PRICE', (items) => {
    const PriceDetail = items.map(({ upc, retail }) => ({ Gtin: Number(upc), retailPrice: retail }))
    return { PriceDetails: { PriceDetail: loneOrList(PriceDetail) } }
  }),

  catalog('offering-prod-loc-read', 'LOCATION', (items) => {
    // Lone entries are unwrapped on two levels: an item with two places gives a list of places,
    // even when the item itself is the only node.
    const node = items.map(({ upc, salesFloor }) => ({
      offerings: {
        offering: {
          gtin: Number(upc),
          salesFloor: { salesFloorLocation: loneOrList(salesFloor.map(salesFloorLocation)) },
        },
      },
    }))
    return { productLocations: { locationDetails: { nodes: { node: loneOrList(node) } } } }
  }),
]

/**
 * The order of the tests matters: a tag without items gives 102 whatever its recount state is, and
 * the last line is reached only when a recount is still open.
 */
function scannedTag(tag: Tag | undefined, { inventory }: Store) {
  if (!tag) return { code: 101 }
  if (!tag.items.length) return { code: 102 }
  if (tag.recount === 'NONE') return { code: 104 }
  if (tag.recount === 'COMPLETED') return { code: 202, tasks: { ...recountOf(tag), status: 'COMPLETED' } }
  return { code: 105, tasks: withHolder(recountOf(tag), inventory) }
}

/** The task in which the store recounts what the service counted at a tag. */
export const recountOf = ({ tag, departmentId }: Tag, type = 'RECOUNT') => ({
  type,
  location: tag,
  departmentId,
  seqNbr: 1,
})

/** A task is under way while somebody has locked it. */
export function withHolder<Task extends Fields>(task: Task, { locks }: Inventory, gtin?: number) {
  // This must be the same key that the lock request writes. When "RECOUNT 501 1" is locked, the
  // task for tag 501 is INPROGRESS and names the holder; once the lock is deleted, it is INITIAL
  // again.
  const holder = locks[lockOf(task, gtin)]
  return { ...task, status: holder ? 'INPROGRESS' : 'INITIAL', lastChangeUserId: holder ?? null }
}

/**
 * A deleted precount is reported as such even while the audit runs. Once the audit is INPROGRESS
 * the task is returned as a completed release; before that, the counted quantities are returned.
 */
function scannedPrecount(precount: Precount | undefined, store: Store) {
  if (!precount) throw new Failure('001', 'No precount has this label')
  const { status, items: _, ...task } = precount
  if (status === 'DELETED') return { code: 204 }
  if (underWay(store)?.status === 'INPROGRESS')
    return { code: 206, tasks: { ...task, type: 'RELEASE', status: 'COMPLETED' } }
  return { qnty: quantitiesOf(precount) }
}

/** What was counted for a precount, as its label tells it. */
export const quantitiesOf = ({ items, status: _, location, ...task }: Precount) =>
  loneOrList(
    items.map(({ upc, quantity }) => ({
      ...task,
      type: 'COUNT',
      location: `${location}  `,
      gtin: gtinOf(upc),
      inventoryCount: quantity,
    })),
  )

function itemsOfTag(tags: Tag[], place: string) {
  const found = tags.find(({ tag }) => String(tag) === place)
  if (!found) throw new Failure('009', `There is no tag ${place}`)
  // While a recount is open its counts are withheld. Tags with the state NONE or COMPLETED pass.
  if (found.recount === 'INITIAL' || found.recount === 'INPROGRESS')
    throw new Failure('005', 'The tag is being recounted')
  // Two equal counts make a Match. Anything else is Uncompared, and both counts are sent so that
  // the difference can be seen.
  return found.items.map(({ upc, service, store, sequence }) => ({
    gtin: gtinOf(upc),
    type: service === store ? 'Match' : 'Uncompared',
    inventoryCounted: count(service),
    korvoCounted: count(store),
    countSequence: loneOrList(sequence.map((scanSequence) => ({ scanSequence }))),
  }))
}

/**
 * This request calls the department dept and the number scanSeq, so they are renamed for
 * precountOf. A precount has one count per item, which is sent on both sides.
 */
const itemsOfPrecount = (precounts: Precount[], fields: Fields) =>
  precountOf(precounts, { ...fields, departmentId: fields.dept }, fields.scanSeq).items.map(
    ({ upc, quantity }) => ({
      gtin: gtinOf(upc),
      inventoryCounted: count(quantity),
      korvoCounted: count(quantity),
    }),
  )

/**
 * Finds the one precount that agrees in place, fixture, department and number. The number is
 * compared as text, as it comes from the request that way; the other three must be equal in type
 * as well.
 */
function precountOf(precounts: Precount[], { place, fixtureType, departmentId }: Fields, seqNbr: string) {
  const found = precounts.find(
    (task) =>
      task.location === place &&
      task.fixtureType === fixtureType &&
      task.departmentId === departmentId &&
      String(task.seqNbr) === seqNbr,
  )
  if (!found) throw new Failure('009', 'The task has no quantities')
  return found
}

export const count = (quantity: number) => ({ inventoryCount: quantity, financialCount: quantity })

/**
 * Leading zeros are lost in the conversion, so GTINs have to be compared as numbers, as chainOf
 * does.
 */
export const gtinOf = (upc: string) => Number(withCheckDigit(upc))

function chainOf({ items }: Store, gtin: string) {
  const item = items.find(({ upc }) => gtinOf(upc) === Number(gtin))
  // An unknown item is answered, not refused, so that one stranger does not spoil the whole list.
  if (!item) return { upc: gtin, isXRef: 'false' }
  const { primeUpcNbr, isInCrossReferenceChain, eaches } = item
  // The chain contains the item itself, as it shares its own prime UPC.
  const chain = items.filter((other) => other.primeUpcNbr === primeUpcNbr)
  // With eaches at 6 the multiplier is 6 and type5item is 'true'. Without eaches they are 1 and
  // 'false'.
  return {
    upc: gtin,
    primeUpc: gtinOf(primeUpcNbr),
    isXRef: String(isInCrossReferenceChain),
    xref: chain.map(({ upc }) => gtinOf(upc)),
    casePackMultiplier: eaches ?? 1,
    type5item: String(eaches !== undefined),
  }
}

/** The catalog answers for many items of the store at once. */
function catalog(path: string, consumer: string, answer: (items: Item[]) => object) {
  return restOperation({
    domain: 'APIM',
    method: 'GET',
    path: `/rsso/quarn-us/${path}`,
    takes: 'apimKey',
    headers: { 'kvt-svc-cnsmrid': `QUARN-ORU-${consumer}` },
    answer({ gtinNodes }, { site, items }) {
      // The list has the form "123:100,456:100", a UPC and a store in each entry. All entries must
      // be digits and name this store, or the whole request is refused.
      const nodes = gtinNodes.split(',').map((node: string) => node.split(':'))
      if (nodes.length > 200) throw new Refusal(`${nodes.length} items are too many at once`)
      const stranger = nodes.find(([upc, at]: string[]) => !/^\d+$/.test(upc!) || at !== site)
      if (stranger) throw new Refusal(`"${stranger}" is no item of store ${site}`)
      // Comparing as numbers lets "00123" find the item stored as "123", and the set makes an item
      // asked for twice appear once. Items that are not in the store are left out silently.
      const wanted = new Set(nodes.map(([upc]: string[]) => Number(upc)))
      return answer(items.filter(({ upc }) => wanted.has(Number(upc))))
    },
  })
}

/**
 * Section and position are packed into one number: section 3 and position 12 give 30012. This
 * stays unambiguous as long as positions are below 10000. A place without a modular has no such
 * key at all.
 */
const salesFloorLocation = ({ zone, aisle, section, modular }: SalesFloorPlace) => ({
  zoneName: zone,
  aisleName: aisle,
  sectionName: section,
  ...(modular && {
    modular: {
      modularCatNbr: modular.category,
      sequenceNumber: Number(modular.section) * 10000 + Number(modular.position),
    },
  }),
})
