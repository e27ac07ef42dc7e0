import { newBin, type Bin } from '../../store/places.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { aisleOperationWithInput } from './aisle-operation.ts'

const service = {
  account: 'inventory',
  service: 'GetBinList',
} as const

export const operations = [
  storeOperation({
    ...service,
    path: '/mobility/getBinList',
    request: 'getBinListRequest(input bin(SGLN? binBarCode? aisle? rack? slot?) allDept)',
    gateway: ['ORU', '/getBinList'],
    reply: 'getBinListResponse',
    answer: ({ bin: { SGLN: sgln, binBarCode: barcode, ...place } }, { bins }) => ({
      binList: bins.filter(matching({ sgln, barcode, ...place })).map((bin) => ({
        SGLN: bin.sgln,
        aisle: bin.aisle,
        rack: bin.rack,
        slot: bin.slot,
        type: bin.type,
        location: bin.location,
        skuQty: bin.items.length,
        nbrOfPicks: bin.items.filter(({ pickQuantity }) => pickQuantity > 0).length,
      })),
    }),
  }),

  storeOperation({
    ...service,
    path: '/mobility/getBinList_AL',
    request: 'getBinListRequest_AL(input alBin(sgln? alBarCode? zone? aisle? section?) allDept)',
    reply: 'getBinListResponse_AL',
    /** A label's barcode names one place, whatever else was derived from it. */
    answer: ({ alBin: { alBarCode: id, ...place } }, { sections, items }) => ({
      alBinList: sections.filter(matching(id ? { id } : place)).map(({ sgln, zone, aisle, section }) => ({
        sgln,
        zone,
        aisle,
        section,
        objectTypeName: 'Section',
        relationshipTypeName: 'Reserve',
        skuQty: items.filter(({ salesFloor }) =>
          salesFloor.some((at) => at.zone === zone && at.aisle === aisle && at.section === section),
        ).length,
      })),
    }),
  }),

  aisleOperationWithInput('ALCreateBin', {
    request: 'binType aisle rack slot subType',
    answer({ aisle, rack, slot, subType }, { bins }) {
      const bin = newBin(
        1 + Math.max(...bins.map(({ sgln }) => Number(sgln.split('.')[1]))),
        [aisle, rack, slot],
        binTypes[subType],
      )
      if (bins.some(({ barcode }) => barcode === bin.barcode)) throw new Failure(500, 'The bin exists')
      bins.push(bin)
      return { sglnNbr: bin.sgln }
    },
  }),

  aisleOperationWithInput('ALDeleteBin', {
    request: 'sgln',
    answer({ sgln }, store) {
      if (!store.bins.some((bin) => bin.sgln === sgln)) throw new Failure(404, 'There is no such bin')
      store.bins = store.bins.filter((bin) => bin.sgln !== sgln)
    },
  }),
]

const binTypes: Record<string, Bin['type']> = { 1: 'Pallet', 3: 'Case', 4: 'Each' }

/** What is left empty widens the search; 7 and 007 are the same aisle. */
export const matching = (wanted: Fields) => (place: object) =>
  Object.entries(wanted).every(([name, value]) => {
    const known = (place as Fields)[name]
    return !value || value === known || (/^\d+$/.test(value) && Number(value) === Number(known))
  })
