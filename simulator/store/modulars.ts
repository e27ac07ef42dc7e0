import type { Store } from '../store.ts'
import { newDepartments } from './assortment.ts'
import { daysFromNow, type Item } from './item.ts'
import type { Section } from './places.ts'
import { isWithin } from './sales-floor.ts'

/** One section of a category's shelf plan, with its items in their order. */
export interface Modular {
  planId: string
  section: string
  department: string
  category: string
  description: string
  /** A date, or "*EXPIRED*". */
  effective: string
  upcs: string[]
}

/** A category with modulars that are not confirmed yet. */
export interface UnconfirmedCategory {
  department: string
  category: string
  description: string
}

/** The modular's number at the back end. */
export const modularId = ({ planId, section }: Pick<Modular, 'planId' | 'section'>) =>
  String(Number(planId) * 100000 + Number(section))

export const newUnconfirmedCategories = (): UnconfirmedCategory[] => [
  { department: '92', category: '921', description: 'BREAKFAST' },
  { department: '92', category: '924', description: 'CANNED FOOD' },
  { department: '13', category: '131', description: 'TISSUES' },
]

/** The modulars that the shelves follow now, and next week's, which have no place yet. */
export function newModulars(items: Item[]): Modular[] {
  const followed = new Map<string, Modular>()
  for (const { upc, acctDeptNbr: department, salesFloor } of items) {
    for (const { modular } of salesFloor) {
      if (!modular) continue
      const { planId, section, category } = modular
      const known = followed.get(modularId(modular))
      if (known) known.upcs.push(upc)
      else {
        const { description } = newDepartments().find(({ number }) => number === department)!
        followed.set(modularId(modular), {
          planId,
          section,
          department,
          category,
          description: `${description} ${section}`,
          effective: description === 'TOYS' ? '*EXPIRED*' : day(-60),
          upcs: [upc],
        })
      }
    }
  }
  const planned = newUnconfirmedCategories().flatMap(({ department, category, description }) =>
    plans[category]!.map((names, place) => ({
      planId: `4${category}`,
      section: String(place + 1),
      department,
      category,
      description: `${description} ${place + 1}`,
      effective: day(7),
      upcs: items.filter((item) => names.includes(item.description)).map(({ upc }) => upc),
    })),
  )
  return [...followed.values(), ...planned]
}

const plans: Record<string, string[][]> = {
  921: [['Peanut Butter Crunchy', 'Strawberry Jam'], ['Honey']],
  924: [['Black Beans', 'Tuna Chunks', 'Chicken Noodle Soup']],
  131: [['Facial Tissues', 'Napkins White']],
}

const day = (days: number) => daysFromNow(days).slice(0, 10)

/** The sections where a modular stands. The list is empty while it has no place. */
export function placesOf({ items, sections }: Store, modular: Modular): Section[] {
  const places = items.flatMap(({ salesFloor }) => salesFloor.filter(belongsTo(modular)))
  return sections.filter((section) => places.some(isWithin(section)))
}

/** The number of a category's modulars without a place. */
export const withoutPlace = (store: Store, { category }: Pick<Modular, 'category'>) =>
  store.modulars.filter((modular) => modular.category === category && !placesOf(store, modular).length).length

/** Puts a modular and its items into a section. */
export function placeModular({ items }: Store, modular: Modular, { zone, aisle, section }: Section) {
  const { planId, category, section: own } = modular
  modular.upcs.forEach((upc, place) =>
    items
      .find((item) => item.upc === upc)
      ?.salesFloor.push({
        zone,
        aisle,
        section,
        modular: { planId, category, section: own, position: String(place + 1) },
      }),
  )
}

export function removeModular({ items }: Store, modular: Modular, section: Section) {
  const isGone = belongsTo(modular)
  for (const item of items)
    item.salesFloor = item.salesFloor.filter((at) => !(isGone(at) && isWithin(section)(at)))
}

const belongsTo =
  (one: Modular) =>
  ({ modular }: Item['salesFloor'][number]) =>
    !!modular && modularId(modular) === modularId(one)
