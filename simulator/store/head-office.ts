import { newItem, type Item } from './item.ts'

/**
 * The head office's reply for a UPC that is not on file. The codes: "200" with an item that is added to the
 * assortment, "204" still being processed, "514" no reply in time, "518" the department allows no local items, "513"
 * the lookup is switched off. All other UPCs get "510", unknown.
 */
export interface HostAnswer {
  upc: string
  code: string
  hint: string
  item?: Item
}

export const newHostAnswers = (): HostAnswer[] => [
  {
    upc: '09999900002',
    code: '200',
    hint: 'the head office knows it',
    item: newItem({
      upc: '09999900002',
      description: 'Oat Drink Barista',
      size: '1 L',
      retail: 2.96,
      acctDeptNbr: '1',
    }),
  },
  { upc: '09999900003', code: '204', hint: 'still being processed' },
  { upc: '09999900004', code: '514', hint: 'the head office does not answer' },
  { upc: '09999900005', code: '518', hint: 'its department is blocked' },
  { upc: '09999900006', code: '513', hint: 'the lookup is switched off' },
]

export interface Supplier {
  id: string
  name: string
}

export const newSuppliers = (): Supplier[] =>
  [
    'ALDERWOOD FOODS',
    'ALDERWOOD PAPER',
    'BAYSIDE BAKERY',
    'BLUE HERON DAIRY',
    'CEDAR & SONS PRODUCE',
    'GREENFIELD FARMS',
    'HARBOR LIGHT SEAFOOD',
    'NORTHFIELD BEVERAGES',
    'NORTHFIELD HOUSEHOLD',
    'OAKRIDGE TOYS',
    'SUNNY ACRES ORCHARD',
    'WILLOW CREEK PET FOOD',
  ].map((name, place) => ({ id: String(417001 + place * 31), name }))
