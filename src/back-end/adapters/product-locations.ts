/*
 * Flattens the nested reply about an item's places into lists of aisles, features, modular
 * positions and backroom places, each with a text to show. The sales floor is read section by
 * section, then the modulars that stand outside the zones. Both steps share the list of known
 * positions and the last plan seen, so their order affects the result. The backroom is read as
 * sections if the scope says 'Tallis', and as bins otherwise. A lone element may come without a
 * list, so the nested levels are unpacked with list.
 */
import { appScope } from '@/core/app-scope'
import { formatAisleFromObj, formatBinNbrFromObj, formatModularNbrFromObj } from '@/core/formats/helpers'
import { quantityOf } from '@/core/formats/quantity'
import type { CallTimes } from '../transport/call'
import { list } from './base'

/** All places of an item in the store. */
export interface ItemPlaces {
  aisle: SalesFloorLocation[]
  /** Each position once, in the order of the reply. */
  modular: ModularLocation[]
  feature: SalesFloorLocation[]
  backroom: BackroomLocation[]
}

export interface ProductLocations extends ItemPlaces, CallTimes {}

export interface SalesFloorLocation {
  zone?: string
  aisle?: string
  /**
   * The name is null if the reply gives none. isFeature stays as sent, a text or a boolean.
   */
  section: { sectionId: string; isFeature?: string | boolean; sectionName: string | null }
  /** Such as "A12-3". */
  formatted: string
  /**
   * Positions that no earlier section of the reply has listed, so it may be empty although the
   * section has modulars.
   */
  modulars: ModularLocation[]
}

export interface ModularLocation {
  planId?: string
  catgId?: string
  sectionId: string
  sequenceNbr: string
  /** Plan, section and position, such as "0012-0003-0007". */
  formatted: string
}

export interface BackroomLocation {
  /** Such as "005/012/003" in a store and "A12-3" in a club. */
  formatted: string
  aisle: string

  // These fields describe a bin of a store.
  rack?: string
  slot?: string
  SGLN?: string
  /** "Each" if the bin is for single units. */
  type?: string
  /**
   * The name of the bin's type, while the field type holds the name of its subtype.
   */
  location?: string
  /**
   * Rounded down to whole units, and undefined if unknown.
   */
  qty?: number
  /** "false" if the bin still waits for an audit. */
  isAudited?: string

  // These fields describe a section of a club.
  zone?: string
  section?: { sectionId: string; sectionQuantity?: number }
}

type OneOrMany<T> = T | T[]

export interface SentLocations {
  SalesFloor?: { Zone?: OneOrMany<Zone<FloorSection>>; Modular?: OneOrMany<Modular> }
  Backroom?: { Zone?: OneOrMany<Zone<StockSection>>; Aisle?: OneOrMany<Aisle<StockSection>> }
}

interface Zone<S> {
  id: string
  Aisle?: OneOrMany<Aisle<S>>
}

interface Aisle<S> {
  id: string
  Section?: OneOrMany<S>
  Rack?: OneOrMany<{ number: string; Bin?: OneOrMany<Bin> }>
}

interface FloorSection {
  id: string
  type?: { isFeature?: string | boolean; name?: string }
  Modular?: OneOrMany<Modular>
}

interface StockSection {
  id: string
  sectionQuantity?: Amount
}

interface Modular {
  planID?: string
  ModularDepartment?: { ModularCategory?: { number: string } }
  modularSection?: OneOrMany<{ id: string; modularPosition?: OneOrMany<{ sequenceNumber: string }> }>
}

interface Bin {
  id: string
  sgln: string
  BinType?: { name?: string; BinSubtype?: { name?: string }; AuditDetails?: { isAudited?: string | boolean } }
  binQuantity?: Amount
}

interface Amount {
  amount?: string
}

export function readProductLocations(
  { SalesFloor, Backroom }: SentLocations,
  times: CallTimes,
): ProductLocations {
  return { ...readSalesFloor(SalesFloor), backroom: readBackroom(Backroom), ...times }
}

function readSalesFloor({ Zone, Modular }: NonNullable<SentLocations['SalesFloor']> = {}) {
  // Serves both as the result and as the record of positions already met.
  const modular: ModularLocation[] = []
  // Kept outside newPositions so that the last plan carries over from one section to the next.
  let plan: Pick<ModularLocation, 'planId' | 'catgId'> = {}

  // Adds the positions not met before to modular, and returns just those.
  const newPositions = (sent?: OneOrMany<Modular>) =>
    list<Modular>(sent).flatMap(({ planID, ModularDepartment, modularSection }) => {
      // An entry without a plan of its own belongs to the plan of the entry before it.
      if (planID) plan = { planId: planID, catgId: ModularDepartment?.ModularCategory?.number }
      return list(modularSection).flatMap(({ id, modularPosition }) =>
        list(modularPosition).flatMap(({ sequenceNumber }) => {
          const place = { ...plan, sectionId: id, sequenceNbr: sequenceNumber }
          // A position found again in another section is dropped there, so the first place in the
          // reply keeps it.
          if (modular.some((known) => isSame(known, place))) return []
          const position = { ...place, formatted: formatModularNbrFromObj(place) }
          modular.push(position)
          return [position]
        }),
      )
    })

  const sections = inZones(Zone).flatMap(({ zone, aisle }) =>
    list<FloorSection>(aisle.Section).map(({ id, type, Modular }): SalesFloorLocation => {
      const section = { sectionId: id, isFeature: type?.isFeature, sectionName: type?.name ?? null }
      const place = { zone, aisle: aisle.id, section }
      return { ...place, formatted: formatAisleFromObj(place), modulars: newPositions(Modular) }
    }),
  )
  // Called for its additions to modular. If it ran before the sections, it could claim positions
  // that would then go missing from their own lists.
  newPositions(Modular)

  // String lets true and 'true' count alike, and a missing flag means no feature.
  const isFeature = ({ section }: SalesFloorLocation) => String(section.isFeature) === 'true'
  return {
    aisle: sections.filter((place) => !isFeature(place)),
    feature: sections.filter(isFeature),
    modular,
  }
}

/**
 * Plans or categories that are undefined on both sides count as equal.
 */
const isSame = (one: ModularLocation, other: Omit<ModularLocation, 'formatted'>) =>
  one.planId === other.planId &&
  one.catgId === other.catgId &&
  one.sectionId === other.sectionId &&
  one.sequenceNbr === other.sequenceNbr

/** The reply may list the backroom's aisles without zones. */
function readBackroom({ Zone, Aisle }: NonNullable<SentLocations['Backroom']> = {}): BackroomLocation[] {
  const inZone = inZones(Zone)
  // Aisles inside zones win: those listed beside the zones are read just when the zones hold none.
  const aisles = inZone.length
    ? inZone
    : list<Aisle<StockSection>>(Aisle).map((aisle) => ({ zone: undefined, aisle }))
  return aisles.flatMap(({ zone, aisle }): BackroomLocation[] =>
    appScope.isKorvoOrTallis === 'Tallis' ? readSections(zone, aisle) : readBins(aisle),
  )
}

const readSections = (zone: string | undefined, { id: aisle, Section }: Aisle<StockSection>) =>
  list<StockSection>(Section).map(({ id, sectionQuantity }) => {
    const section = { sectionId: id, sectionQuantity: wholeNumber(sectionQuantity) }
    return { zone, aisle, section, formatted: formatAisleFromObj({ zone, aisle, section }) }
  })

/**
 * The audit flag becomes a text, and stays undefined if the bin has no audit details.
 */
const readBins = ({ id: aisle, Rack }: Aisle<StockSection>) =>
  list(Rack).flatMap(({ number: rack, Bin }) =>
    list<Bin>(Bin).map(({ id: slot, sgln, BinType, binQuantity }) => ({
      aisle,
      rack,
      slot,
      SGLN: sgln,
      type: BinType?.BinSubtype?.name,
      location: BinType?.name,
      qty: wholeNumber(binQuantity),
      isAudited: BinType?.AuditDetails && String(BinType.AuditDetails.isAudited),
      formatted: formatBinNbrFromObj({ aisle, rack, slot }),
    })),
  )

/** The quantity may be unknown. */
function wholeNumber(sent?: Amount) {
  const quantity = quantityOf(sent?.amount)
  // 4.7 becomes 4. The check keeps an unknown quantity from turning into NaN.
  return quantity === undefined ? undefined : Math.floor(quantity)
}

/**
 * Pairs each aisle with its zone's ID. A zone without aisles adds nothing.
 */
const inZones = <S>(zones?: OneOrMany<Zone<S>>) =>
  list<Zone<S>>(zones).flatMap(({ id: zone, Aisle }) =>
    list<Aisle<S>>(Aisle).map((aisle) => ({ zone, aisle })),
  )
