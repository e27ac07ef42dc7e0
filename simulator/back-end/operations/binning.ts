import type { Fields } from '../shape.ts'
import { storeOperation } from '../operation.ts'

const service = {
  account: 'inventory',
  service: 'GetBinList',
} as const

export const binningOperations = [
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
]

/** What is left empty widens the search; 7 and 007 are the same aisle. */
const matching = (wanted: Fields) => (place: object) =>
  Object.entries(wanted).every(([name, value]) => {
    const known = (place as Fields)[name]
    return !value || value === known || (/^\d+$/.test(value) && Number(value) === Number(known))
  })
