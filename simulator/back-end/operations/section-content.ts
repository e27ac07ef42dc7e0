/*
 * Lists and changes what belongs to a section of the sales floor. The assignment is kept on the
 * items, each with its own list of places, so reading a section means going through the items and
 * picking the places that lie within it. typeIn supplies the relationship code wherever one is
 * reported or compared, since a place need not carry one itself.
 */
import type { Store } from '../../store.ts'
import { findItem, type SalesFloorPlace } from '../../store/item.ts'
import { isWithin } from '../../store/sales-floor.ts'
import { aisleOperation, aisleOperationWithInput } from '../aisle-operation.ts'
import { palletLabelled, sectionWith } from '../known.ts'
import { Failure } from '../operation.ts'
import type { Fields } from '../shape.ts'

/** The operations on the items and pallets of a section. */
export const operations = [
  aisleOperation('ALGetSectionToUPCAssignment', {
    action: '/storesystems/backroom/ALGetSectionToUPCAssignment',
    request: 'sectionID isModUPCInd',
    answer({ sectionID }, store) {
      const isHere = isWithin(sectionWith(store, sectionID))
      // An item appears once for each matching place. A code stored on the place wins. Without
      // one, the code is '8' outside division '1' and '3' inside it, except that a place from a
      // modular there has no code and is left out.
      const SecToUPCInd = store.items.flatMap(({ upc, salesFloor }) =>
        salesFloor
          .filter((at) => isHere(at) && typeIn(store, at))
          .map((at) => ({
            UPC: upc,
            relationshipType: typeIn(store, at),
            relationshipTypeName: relationshipTypes[typeIn(store, at)!],
          })),
      )
      // An empty section is reported as a failure, not as an empty list.
      if (!SecToUPCInd.length) throw new Failure(100, 'No records found')
      return { ALGetSectionToUPCAssignmentResult: { arraySecToUPCInd: { SecToUPCInd } } }
    },
  }),

  aisleOperation('ALAssignUPCToSection', {
    action: '/storesystems/backroom/ALAssignUPCToSection',
    request: 'sectionID UPCs(UPC(UPC relationshipType)*) createUserid createPgmId',
    answer({ sectionID, UPCs }, store) {
      const section = sectionWith(store, sectionID)
      // This pass only checks and collects. Nothing is written until every UPC has passed, so an
      // unknown item at the end of the list leaves the section as it was.
      const assigned = (UPCs.UPC as Fields[]).map(({ UPC, relationshipType }) => {
        const item = findItem(store.items, UPC)
        if (!item) throw new Failure(100, 'There is no such item')
        // The same item may be in the section twice under different codes. Only the same code
        // again is refused.
        if (item.salesFloor.some((at) => isWithin(section)(at) && typeIn(store, at) === relationshipType))
          throw new Failure(-268, 'The item is there already')
        return { item, relationshipType }
      })
      // All items are known and free to assign by now, so this loop has nothing left to check.
      for (const { item, relationshipType } of assigned) {
        const { zone, aisle, section: name } = section
        item.salesFloor.push({ zone, aisle, section: name, relationshipType })
      }
      return { ALAssignUPCToSectionResult: { errorOccurred: 'false' } }
    },
  }),

  aisleOperation('ALRemoveAllUPCsFromSection', {
    action: '/storesystems/backroom/ALRemoveAllUPCsFromSection',
    request:
      'sectionID UPCs(UPC(UPC relationshipType)*)? relationshipType? UserInfo(ProgramID UserID MenuID)',
    reply: 'anyName',
    answer({ sectionID, UPCs, relationshipType }, store) {
      const isHere = isWithin(sectionWith(store, sectionID))
      // Drops a place only if it is in this section and has the given type. Places elsewhere, or
      // here under another type, stay. Without a second argument it goes through all items of the
      // store.
      const remove = (type: string, items = store.items) => {
        for (const item of items)
          item.salesFloor = item.salesFloor.filter((at) => !isHere(at) || typeIn(store, at) !== type)
      }
      // Without a list of UPCs, the type in the request applies to every item in the section.
      if (!UPCs) return remove(relationshipType)
      // Here each UPC brings its own type, which hides the one from the request.
      for (const { UPC, relationshipType } of UPCs.UPC as Fields[]) {
        const item = findItem(store.items, UPC)
        if (!item) throw new Failure(100, 'There is no such item')
        remove(relationshipType, [item])
      }
    },
  }),

  aisleOperationWithInput('ALGetAllRelationshipTypes', {
    action: '/storesystems/backroom/ALGetAllRelationshipTypes',
    // The codes come out in ascending order, from 3 to 13, because JavaScript lists integer-like
    // keys that way however they are written.
    answer: () => ({
      relationshipTypes: Object.entries(relationshipTypes).map(
        ([relationshipTypeCode, relationshipTypeName]) => ({ relationshipTypeCode, relationshipTypeName }),
      ),
    }),
  }),

  aisleOperation('ALRemovePalletFromSection', {
    action: '/storesystems/backroom/ALRemovePalletFromSection',
    request: 'palletID UserInfo(ProgramID UserID MenuID)',
    reply: 'anyName',
    answer({ palletID }, store) {
      // The pallet stays in the store and only loses its place.
      delete palletLabelled(store, palletID).sectionId
    },
  }),
]

/**
 * The keys are text at run time, so they can be looked up with the codes from requests and places.
 */
const relationshipTypes: Record<string, string> = {
  3: 'ASSIGNED',
  7: 'TOP STOCK',
  8: 'HOME',
  9: 'SECONDARY',
  12: 'FEATURE',
  13: 'END CAP',
}

/** The code for how an item belongs to its place. A store has none for items that came with a modular. */
const typeIn = ({ division }: Store, { relationshipType, modular }: SalesFloorPlace) =>
  relationshipType ?? (division !== '1' ? '8' : modular ? undefined : '3')
