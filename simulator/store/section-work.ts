import type { Store } from '../store.ts'
import type { Item } from './item.ts'
import { modularId, placesOf, type Modular } from './modulars.ts'
import type { Section } from './places.ts'

/** An item that section work missed on its shelf, and that somebody is to fetch. */
export interface Get {
  /** The audit in which it was missed. */
  auditId: number
  itemNbr: string
  department: string
  /** Where it was found: "BR" in the backroom, "F" on a feature. */
  taskType: string
}

/** The modulars that are to be audited: some of three departments, and one that has no place yet. */
export const newSectionAudits = (modulars: Modular[]) =>
  modulars
    .filter(({ planId, section }) => ['31092', '31001', '31005'].includes(planId) && Number(section) < 4)
    .concat(modulars.find(({ planId }) => planId === '4921') ?? [])
    .map(modularId)

export const newGets = (items: Item[]): Get[] =>
  items
    .filter(
      ({ acctDeptNbr, isOnFeature, backroomQty }) => acctDeptNbr === '13' && (isOnFeature || backroomQty),
    )
    .map(({ itemNbr, acctDeptNbr: department, isOnFeature }) => ({
      auditId: 1,
      itemNbr,
      department,
      taskType: isOnFeature ? 'F' : 'BR',
    }))

/** Each modular that is to be audited, once for every place where it stands, or without one. */
export function sectionsToAudit(store: Store, department: string): { modular: Modular; place?: Section }[] {
  const due = store.modulars.filter(
    (modular) => modular.department === department && store.sectionAudits.includes(modularId(modular)),
  )
  return due.flatMap((modular): { modular: Modular; place?: Section }[] => {
    const places = placesOf(store, modular)
    return places.length ? places.map((place) => ({ modular, place })) : [{ modular }]
  })
}
