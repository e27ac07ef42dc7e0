import { DEPARTMENTS, isFrom, isToPick, namesOf, wantedOf } from '../back-end/backroom.ts'
import { itemOf, palletsAt } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import { pickPallet } from '../back-end/operations/picking.ts'
import type { Fields } from '../back-end/shape.ts'
import type { Store } from '../store.ts'
import type { Held } from '../store/places.ts'

export const flags = ['@UA-PICK']

const summary = {
  account: 'inventory',
  service: 'GetDeptBinPickSummary',
} as const

export const operations = [
  storeOperation({
    path: '/mobility/deptPickSummary',
    account: 'inventory',
    service: 'DeptPickSummary',
    request: `deptPickSummaryRequest(input ${DEPARTMENTS})`,
    reply: 'deptPickSummaryResponse',
    answer(wanted, store) {
      const toPick = heldInBackroom(store).filter(isToPick)
      const binList = wantedOf(wanted, store).map((deptNbr) => ({
        dept: { deptNbr },
        skuQty: toPick.filter(isFrom(store, [deptNbr])).length,
      }))
      return { binList: binList.filter(({ skuQty }) => skuQty) }
    },
  }),

  storeOperation({
    ...summary,
    path: '/mobility/getDeptBinPickSummary',
    request: `getDeptBinPickSummaryRequest(input ${DEPARTMENTS})`,
    reply: 'getDeptBinPickSummaryResponse',
    answer: (wanted, store) => ({
      deptBinPickSummary: withPicks(store, wanted, store.bins, ({ items }) => items).map(
        ({ at, skuQty }) => ({
          bin: { ...namesOf(at), pickReasonDesc: 'Sales Floor' },
          skuQty,
        }),
      ),
    }),
  }),

  storeOperation({
    ...summary,
    path: '/mobility/getDeptALBinPickSummary',
    request: `getDeptALBinPickSummaryRequest(input ${DEPARTMENTS})`,
    reply: 'getDeptALBinPickSummaryResponse',
    answer: (wanted, store) => ({
      deptALBinPickSummary: withPicks(store, wanted, store.sections, ({ sgln }) =>
        palletsAt(store, sgln).flatMap(({ items }) => items),
      ).map(({ at: { sgln, zone, aisle, section }, skuQty }) => ({
        bin: { sgln, zone, aisle, section, objectTypeName: 'Section', relationshipTypeName: 'Reserve' },
        skuQty,
      })),
    }),
  }),

  storeOperation({
    path: '/mobility/getBinPalletInformation',
    account: 'inventory',
    service: 'GetBinItemInformation',
    request: 'getBinPalletInformationRequest(input bin(sgln) allDept deptList*)',
    reply: 'getBinPalletInformationResponse',
    answer({ bin: { sgln } }, store) {
      const palletsInBin = palletsAt(store, sgln)
        .filter(({ items }) => items.some(isToPick))
        .map(({ id, createDate, items }) => ({
          palletID: id,
          palletCreateDate: createDate,
          itemsOnPallet: items.map(({ upc, quantity }) => {
            const { description, acctDeptNbr } = itemOf(store, upc)
            return { item: { description, acctDeptNbr }, itemQtyOnPallet: quantity }
          }),
        }))
      return { currentBin: { palletsInBin } }
    },
  }),

  storeOperation({
    path: '/mobility/finalizePick_AL',
    account: 'inventory',
    service: 'FinalizePick',
    request: 'finalizePickRequest_AL(input palletID)',
    answer({ palletID }, store) {
      if (!pickPallet(store, palletID))
        throw new Failure(400, 'Pallet cannot be finalized, no pickable item present')
    },
  }),
]

const heldInBackroom = ({ division, bins, pallets }: Store): Held[] =>
  (division === '1' ? bins : pallets.filter(({ sectionId }) => sectionId)).flatMap(({ items }) => items)

/** The places with something to pick for the given departments, and the number of items at each. */
function withPicks<Place>(
  store: Store,
  wanted: Fields,
  places: Place[],
  heldAt: (place: Place) => Held[],
): { at: Place; skuQty: number }[] {
  const isMeant = isFrom(store, wantedOf(wanted, store))
  return places
    .map((at) => ({ at, skuQty: heldAt(at).filter(isToPick).filter(isMeant).length }))
    .filter(({ skuQty }) => skuQty)
}
