import type { Store } from '../store.ts'
import type { Bin, Held } from '../store/places.ts'
import { itemOf } from './known.ts'
import type { Fields } from './shape.ts'

/** How requests ask for some departments, or for all. */
export const DEPARTMENTS = 'allDepts deptList(deptList(deptNbr)*)?'

export const wantedOf = ({ allDepts, deptList }: Fields, { departments }: Store): string[] =>
  allDepts === 'true'
    ? departments.map(({ number }) => number)
    : deptList.deptList.map(({ deptNbr }: Fields) => deptNbr)

/** Whether a bin or a pallet holds it from one of the departments. */
export const isFrom = (store: Store, departments: string[]) => (held: Held) =>
  departments.includes(itemOf(store, held.upc).acctDeptNbr)

/** A bin as replies name it. */
export const namesOf = ({ sgln, aisle, rack, slot, location, type }: Bin) => ({
  SGLN: sgln,
  aisle,
  rack,
  slot,
  location,
  type,
})

export const isToCap = ({ capReasons }: Bin) => !!capReasons?.length

export const isToPick = ({ pickQuantity }: Held) => pickQuantity > 0

/** The pallets that nobody has counted where they stand. */
export const duePallets = ({ pallets }: Store) =>
  pallets.filter(({ sectionId, isAudited }) => sectionId && !isAudited)
