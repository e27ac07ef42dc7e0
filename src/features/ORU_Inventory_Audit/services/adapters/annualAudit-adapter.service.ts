import { formatAisleFromObj, formatName, round10 } from '@/core/formats/helpers'
import { entries } from './entries'

/** An item that was counted twice: by the counting service and the store, or by a precount and its audit. */
export interface ComparedItem {
  /** With its check digit. */
  gtin: number
  type?: 'Mismatch' | 'Match' | 'Uncompared'
  /** "RECOUNT" or "RECOUNTRELEASE". */
  taskType?: string
  first: Count
  second: Count
  /** Who made the second count. */
  countedBy?: string
  /** Its department as the precount has it. */
  acctDeptNbr?: number
  /** Where a fresh item was counted. */
  location?: string
  /** The places in the sequence of scans at which the item was counted. */
  countSequence: number[]
}

export interface Count {
  inventoryCount?: number
  financialCount?: number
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

interface SentMismatch {
  counted: string
  audited: string
  precountMismatch?: OneOrMany<SentPrecountItem>
  itemMismatch?: OneOrMany<SentPrecountItem>
}

/** Where an item stands on the sales floor. */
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
  /** A fresh audit's items have names of their own. */
  adaptGetCountMismatch: ({
    counted,
    audited,
    itemMismatch,
    precountMismatch = itemMismatch,
  }: SentMismatch) => ({
    counted,
    audited,
    items: entries<SentPrecountItem>(precountMismatch).map(({ GTIN, gtin = GTIN!, ...item }) =>
      comparedItem({ ...item, gtin }, item.countQuantity, item.auditQuantity),
    ),
  }),

  adaptGetItemsInventoryStatus: (sent: { recountMismatch?: OneOrMany<SentTagItem> }): ComparedItem[] =>
    entries<SentTagItem>(sent.recountMismatch).map((item) =>
      comparedItem(item, item.inventoryCounted, item.korvoCounted),
    ),

  adaptGetProductLocationsForLocation: ({ offerings }: { offerings?: OneOrMany<{ offering: Offering }> }) =>
    entries<{ offering: Offering }>(offerings).map(({ offering }) => itemLocations(offering)),

  adaptGetQuarnProductLocation: ({ locationDetails }: CatalogLocations): AuditItemLocations[] =>
    entries<{ offerings: { offering: Offering } }>(locationDetails.nodes?.node).map(({ offerings }) =>
      itemLocations(offerings.offering),
    ),
}

const comparedItem = (
  { gtin, type, taskType, acctDeptNbr, location, countSequence }: SentItem,
  first?: SentCount | null,
  second?: SentCount | null,
): ComparedItem => ({
  gtin: Number(gtin),
  // Written in either case.
  type: type ? (formatName(type) as ComparedItem['type']) : undefined,
  taskType: taskType?.toUpperCase(),
  first: count(first),
  second: count(second),
  countedBy: second?.userId?.trim() || undefined,
  acctDeptNbr: Number(acctDeptNbr) || undefined,
  location,
  countSequence: entries<{ scanSequence?: number | string }>(countSequence)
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
  locations: entries<SalesFloorLocation>(salesFloor?.salesFloorLocation).map(floorLocation),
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
    modulars: entries(sent.modular).map(({ sequenceNumber, modularCatNbr }) => {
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

/** What is 0 or no number is not known. */
const fourDigits = (part: number | string | undefined) =>
  parseInt(String(part), 10) ? `0000${part}`.slice(-4) : 'XXXX'
