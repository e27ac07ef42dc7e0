import type { Store } from '../store.ts'
import type { Bin, Held } from '../store/places.ts'
import { itemOf } from './known.ts'
import type { Fields } from './shape.ts'

/** The shape in which requests name some departments, or all. */
export const DEPARTMENTS = 'allDepts deptList(deptList(deptNbr)*)?'

export const wantedOf = ({ allDepts, deptList }: Fields, { departments }: Store): string[] =>
  allDepts === 'true'
    ? departments.map(({ number }) => number)
    : deptList.deptList.map(({ deptNbr }: Fields) => deptNbr)

/** Tells whether an item in a bin or on a pallet belongs to one of the departments. */
export const isFrom = (store: Store, departments: string[]) => (held: Held) =>
  departments.includes(itemOf(store, held.upc).acctDeptNbr)

/** The fields by which replies name a bin. Its numbers lack the zeros that stand on its label. */
export const namesOf = ({ sgln, aisle, rack, slot, location, type }: Bin) => ({
  SGLN: sgln,
  aisle: withoutZeros(aisle),
  rack: withoutZeros(rack),
  slot: withoutZeros(slot),
  location,
  type,
})

const withoutZeros = (part: string) => part.replace(/^0+(?=.)/, '')

export const isToCap = ({ capReasons }: Bin) => !!capReasons?.length

export const isToPick = ({ pickQuantity }: Held) => pickQuantity > 0

/** The pallets in a club's sections that are still to be counted. */
export const duePallets = ({ pallets }: Store) =>
  pallets.filter(({ sectionId, isAudited }) => sectionId && !isAudited)
