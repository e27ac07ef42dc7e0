/*
 * Looks up items for the audit: which UPCs belong together, and the basic facts, prices and shelf
 * places of many items at once. The cross-reference takes numbers with their check digit, while
 * the three catalog reads take UPCs without it. The catalog reads share one function that checks
 * the request and picks the items; each adds only the shape of its reply, in which a single entry
 * stands without a list.
 */
import { restOperation } from '../../back-end/operation.ts'
import type { Store } from '../../store.ts'
import type { Item, SalesFloorPlace } from '../../store/item.ts'
import { Refusal } from '../../types.ts'
import { gtinOf, loneOrList, ofThisAudit } from './common.ts'

export const operations = [
  restOperation({
    domain: 'InvAudit.PrimeItemServices',
    method: 'GET',
    path: '/xref/upc/:list',
    headers: ofThisAudit,
    answer({ list }, store) {
      const upcs = list.split(',')
      if (upcs.length > 100) throw new Refusal(`${upcs.length} UPCs are too many at once`)
      // The reply is keyed by each number just as it was sent, so the caller can find its own
      // entries.
      return Object.fromEntries(upcs.map((gtin: string) => [gtin, chainOf(store, gtin)]))
    },
  }),

  catalog('offering-basicinfo-read', 'BASICINFO', (items) => {
    const basicInfoDetail = items.map(({ upc, description, itemNbr, acctDeptNbr }) => ({
      gtin: Number(upc),
      ItemDesc: description,
      ItemNbr: itemNbr,
      DptNbr: acctDeptNbr,
      accountDeptNbr: acctDeptNbr,
    }))
    return { basicInfoDetails: { basicInfoDetail: loneOrList(basicInfoDetail) } }
  }),

  catalog('offering-price-read', 'PRICE', (items) => {
    const PriceDetail = items.map(({ upc, retail }) => ({ Gtin: Number(upc), retailPrice: retail }))
    return { PriceDetails: { PriceDetail: loneOrList(PriceDetail) } }
  }),

  catalog('offering-prod-loc-read', 'LOCATION', (items) => {
    const node = items.map(({ upc, salesFloor }) => ({
      offerings: {
        offering: {
          gtin: Number(upc),
          salesFloor: { salesFloorLocation: loneOrList(salesFloor.map(salesFloorLocation)) },
        },
      },
    }))
    return { productLocations: { locationDetails: { nodes: { node: loneOrList(node) } } } }
  }),
]

function chainOf({ items }: Store, gtin: string) {
  // `gtinOf` appends the check digit, so the number asked for must include it. Comparing as
  // numbers ignores leading zeros.
  const item = items.find(({ upc }) => gtinOf(upc) === Number(gtin))
  // An unknown item gets the same reply as one without a chain, not an error.
  if (!item?.isInCrossReferenceChain) return { upc: gtin, isXRef: 'false' }
  const { primeUpcNbr, eaches } = item
  // The chain includes the item itself and all others with the same prime UPC.
  const chain = items.filter((other) => other.primeUpcNbr === primeUpcNbr)
  return {
    upc: gtin,
    primeUpc: gtinOf(primeUpcNbr),
    isXRef: 'true',
    xref: chain.map(({ upc }) => gtinOf(upc)),
    casePackMultiplier: eaches ?? 1,
    type5item: String(eaches !== undefined),
  }
}

/** An operation of the catalog, which is asked for many items at once. */
function catalog(path: string, consumer: string, answer: (items: Item[]) => object) {
  return restOperation({
    domain: 'APIM',
    method: 'GET',
    path: `/rsso/quarn-us/${path}`,
    takes: 'apimKey',
    headers: { 'kvt-svc-cnsmrid': `QUARN-ORU-${consumer}` },
    answer({ gtinNodes }, { site, items }) {
      // Nodes look like "1234:100,5678:100", each a UPC and a store number.
      const nodes = gtinNodes.split(',').map((node: string) => node.split(':'))
      if (nodes.length > 200) throw new Refusal(`${nodes.length} items are too many at once`)
      // One bad node refuses the whole request: the UPC must be all digits, and the store must be
      // this one.
      const stranger = nodes.find(([upc, at]: string[]) => !/^\d+$/.test(upc!) || at !== site)
      if (stranger) throw new Refusal(`"${stranger}" is no item of store ${site}`)
      const wanted = new Set(nodes.map(([upc]: string[]) => Number(upc)))
      // The reply follows the order of the store's items, not of the request. Unknown UPCs are
      // left out, and one sent twice appears once.
      return answer(items.filter(({ upc }) => wanted.has(Number(upc))))
    },
  })
}

/**
 * Section 2 and position 15 of a modular give the sequence number 20015, which sorts by section
 * first as long as positions stay below 10000. A place without a modular gets no such field.
 */
const salesFloorLocation = ({ zone, aisle, section, modular }: SalesFloorPlace) => ({
  zoneName: zone,
  aisleName: aisle,
  sectionName: section,
  ...(modular && {
    modular: {
      modularCatNbr: modular.category,
      sequenceNumber: Number(modular.section) * 10000 + Number(modular.position),
    },
  }),
})
