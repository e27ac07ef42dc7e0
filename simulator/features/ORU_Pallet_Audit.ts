import { duePallets } from '../back-end/backroom.ts'
import { itemOf } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import type { Pallet } from '../store/places.ts'

/** The operations on pallets to be counted, by place. */
export const operations = [
  storeOperation({
    ...named('ALGetDeptPalletAuditLoc'),
    request: 'ALGetDeptPalletAuditLoc(input allDepts deptList(departments(deptNbr)*))',
    qualified: ['deptList', 'departments'],
    answer({ allDepts, deptList }, store) {
      const isMeant = isFrom(store, allDepts, deptList.departments)
      const due = duePallets(store).filter(isMeant)
      const places = store.sections.filter(({ id }) => due.some(({ sectionId }) => sectionId === id))
      return {
        deptPalletAuditLoc: places.map(({ sgln, zone, aisle, section }) => ({
          aisleName: aisle,
          sectionName: section,
          locationId: sgln,
          zoneName: zone,
        })),
      }
    },
  }),

  storeOperation({
    ...named('ALGetDeptPalletAuditSummary'),
    request: 'ALGetDeptPalletAuditSummary(input locationId allDepts Depts(deptNbr)*)',
    qualified: ['Depts'],
    answer({ locationId, allDepts, Depts }, store) {
      const section = store.sections.find(({ sgln }) => sgln === locationId)
      if (!section) throw new Failure(400, 'There is no such location')
      const isMeant = isFrom(store, allDepts, Depts)
      const due = duePallets(store).filter((pallet) => pallet.sectionId === section.id && isMeant(pallet))
      if (!due.length) throw new Failure(404, 'No pallet is to be counted there')
      return {
        PalletList: due.map(({ id, items }) => ({
          palletId: id.padStart(10, '0'),
          primeItemDesc: items[0] && itemOf(store, items[0].upc).description,
        })),
      }
    },
  }),
]

function isFrom(store: Store, allDepts: string, listed: Fields[]) {
  if (allDepts === 'true' && listed.length)
    throw new Failure(400, 'All departments, or those that are listed')
  const wanted = listed.map(({ deptNbr }) => deptNbr)
  return ({ items }: Pallet) =>
    allDepts === 'true' || items.some(({ upc }) => wanted.includes(itemOf(store, upc).acctDeptNbr))
}

function named(name: string) {
  const datatypes = `/StoreSystems/StoreServices/datatypes/${name}/1.0/`
  return {
    path: `/backroom/${name}`,
    account: 'backroom',
    service: name,
    action: datatypes,
    gateway: ['AL', `/${name}`],
    reply: `${name}Response`,
    gatewayMember: 'service',
  } as const
}
