import { list } from '@/back-end/adapters/base'
import { formatAisleFromObj, formatName, round10 } from '@/core/formats/helpers'
import { known } from './audit-task'

/** An item that was counted twice: by the counting service and the store, or in a precount and its audit. */
export interface ComparedItem {
  /** The GTIN with its check digit. */
  gtin: number
  type?: 'Mismatch' | 'Match' | 'Uncompared'
  /** "RECOUNT" or "RECOUNTRELEASE". */
  taskType?: string
  first: Count
  second: Count
  /** The associate who made the second count. */
  countedBy?: string
  /** The department that the precount has for the item. */
  acctDeptNbr?: number
  /** The place where a fresh item was counted. */
  location?: string
  /** The item's positions in the sequence of scans. */
  countSequence: number[]
}

export interface Count {
  inventoryCount?: number
  financialCount?: number
}

/** The items for which an audit differs from its precount, and the names of the two counts. */
export interface Mismatch<Item = ComparedItem> {
  counted?: string
  audited?: string
  items: Item[]
}

interface SentItem {
  gtin: number | string
  type?: string
  taskType?: string
  acctDeptNbr?: number | string
  location?: string
  countSequence?: OneOrMany<{ scanSequence?: number | string }>
}

type SentCount = Partial<Record<keyof Count, number | string>> & { userId?: string }

interface SentTagItem extends SentItem {
  inventoryCounted?: SentCount | null
  korvoCounted?: SentCount | null
}

interface SentPrecountItem extends Omit<SentItem, 'gtin'> {
  gtin?: number | string
  GTIN?: number | string
  countQuantity?: SentCount | null
  auditQuantity?: SentCount | null
}

interface SentMismatch extends Omit<Mismatch, 'items'> {
  precountMismatch?: OneOrMany<SentPrecountItem>
  itemMismatch?: OneOrMany<SentPrecountItem>
}

/** The places of an item on the sales floor. */
interface AuditItemLocations {
  gtin: number | string
  locations: AuditFloorLocation[]
}

export interface AuditFloorLocation {
  zone?: string
  aisle?: string
  section?: string
  aisleId?: string
  sectionId?: string
  /** "A12-3" */
  aisleLocation: string
  /** "A12" */
  aisleTxt: string
  modulars: AuditModular[]
}

interface AuditModular {
  category?: number | string
  section: number
  position: number
  /** "0123-0003-0012" */
  modular: string
  /** "0123-0003-XXXX" */
  modularSection: string
}

type OneOrMany<T> = T | T[]

interface CatalogLocations {
  locationDetails: { nodes?: { node?: OneOrMany<{ offerings: { offering: Offering } }> } }
}

interface Offering {
  gtin: number | string
  salesFloor?: { salesFloorLocation?: OneOrMany<SalesFloorLocation> }
}

interface SalesFloorLocation {
  zoneName?: string
  aisleName?: string
  sectionName?: string
  aisleId?: string
  sectionId?: string
  modular?: OneOrMany<{ sequenceNumber: number | string; modularCatNbr?: number | string }>
}

export const AnnualAuditAdapter = {
  /** The reply for a fresh audit uses other field names than the one for an annual audit. */
  adaptGetCountMismatch: ({
    counted,
    audited,
    itemMismatch,
    precountMismatch = itemMismatch,
  }: SentMismatch): Mismatch => ({
    counted,
    audited,
    items: list<SentPrecountItem>(precountMismatch).map(({ GTIN, gtin = GTIN!, ...item }) =>
      comparedItem({ ...item, gtin }, item.countQuantity, item.auditQuantity),
    ),
  }),

  adaptGetItemsInventoryStatus: (sent: { recountMismatch?: OneOrMany<SentTagItem> }): ComparedItem[] =>
    list<SentTagItem>(sent.recountMismatch).map((item) =>
      comparedItem(item, item.inventoryCounted, item.korvoCounted),
    ),

  adaptGetProductLocationsForLocation: ({ offerings }: { offerings?: OneOrMany<{ offering: Offering }> }) =>
    list<{ offering: Offering }>(offerings).map(({ offering }) => itemLocations(offering)),

  adaptGetQuarnProductLocation: ({ locationDetails }: CatalogLocations): AuditItemLocations[] =>
    list<{ offerings: { offering: Offering } }>(locationDetails.nodes?.node).map(({ offerings }) =>
      itemLocations(offerings.offering),
    ),
}

const comparedItem = (
  { gtin, type, taskType, acctDeptNbr, location, countSequence }: SentItem,
  first?: SentCount | null,
  second?: SentCount | null,
): ComparedItem => ({
  gtin: Number(gtin),
  // The back end writes the type in upper or lower case.
  type: type ? (formatName(type) as ComparedItem['type']) : undefined,
  taskType: taskType?.toUpperCase(),
  first: count(first),
  second: count(second),
  countedBy: known<SentCount>(second ?? {}).userId,
  acctDeptNbr: Number(acctDeptNbr) || undefined,
  location,
  countSequence: list<{ scanSequence?: number | string }>(countSequence)
    .map(({ scanSequence }) => Number(scanSequence))
    .filter(Boolean),
})

const count = (sent?: SentCount | null): Count => ({
  inventoryCount: quantity(sent?.inventoryCount),
  financialCount: quantity(sent?.financialCount),
})

const quantity = (sent?: number | string) =>
  sent == null || sent === '' || Number.isNaN(Number(sent)) ? undefined : round10(sent, -2)

const itemLocations = ({ gtin, salesFloor }: Offering): AuditItemLocations => ({
  gtin,
  locations: list<SalesFloorLocation>(salesFloor?.salesFloorLocation).map(floorLocation),
})

function floorLocation({
  zoneName,
  aisleName,
  sectionName,
  ...sent
}: SalesFloorLocation): AuditFloorLocation {
  const place = { zone: zoneName, aisle: aisleName, section: sectionName }
  return {
    ...place,
    aisleId: sent.aisleId,
    sectionId: sent.sectionId,
    aisleLocation: formatAisleFromObj(place),
    aisleTxt: `${zoneName ?? ''}${aisleName ?? ''}`,
    modulars: list(sent.modular).map(({ sequenceNumber, modularCatNbr }) => {
      const number = parseInt(String(sequenceNumber), 10)
      const modular = {
        category: modularCatNbr,
        section: Math.trunc(number / 10000) || 0,
        position: number % 10000,
      }
      return { ...modular, ...formatModularNumber(modular) }
    }),
  }
}

function formatModularNumber({
  category,
  section,
  position,
}: Pick<AuditModular, 'category' | 'section' | 'position'>) {
  const modularSection = `${fourDigits(category)}-${fourDigits(section)}`
  return { modular: `${modularSection}-${fourDigits(position)}`, modularSection: `${modularSection}-XXXX` }
}

/** Formats a part of a modular's number with four digits. 0 or a missing number means that the part is unknown. */
const fourDigits = (part: number | string | undefined) =>
  parseInt(String(part), 10) ? `0000${part}`.slice(-4) : 'XXXX'
