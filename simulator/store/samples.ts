/*
 * Builds the list of labels that can be scanned against a simulated store. It picks items by trait
 * through a table of predicates, then adds labels for places, pallets, packages, inventory tags
 * and printers, mostly from what the store holds at the time of the call. Two small builders give
 * the entries their shape, and the barcode helpers turn item numbers and prices into the digits of
 * a label. A sample whose item, tag or pallet isn't in the store is mostly left out, so the list
 * varies in length.
 */
import type { Store } from '../store.ts'
import { roomOnShelf, shelfLabelOf, withCheckDigit, type Item } from './item.ts'

/** A label to scan: its barcode with the check digit, and the label type that the scanner reports. */
interface Sample {
  /**
   * Either "Items" or "Other labels".
   */
  group: string
  /**
   * For an item this is its description or "Unknown item", and the hint tells why it is of
   * interest. For the other labels it is the other way round: this is the kind of label, and the
   * hint tells what it stands on.
   */
  name: string
  hint: string
  value: string
  type: string
}

/**
 * Reads the store without changing it. The store must hold at least one item, because the shelf
 * and case labels are made from the first one without a check.
 */
export function samples(store: Store): Sample[] {
  // Gives the first match in the store's order, or undefined, so the order of the items decides
  // which one stands for a trait.
  const found = (like: (item: Item) => unknown) => store.items.find(like)
  // One entry for each kind, in the order of the table. An item that matches several kinds comes
  // up once for each, with a different hint.
  const items = kinds.map(([hint, like]) => ({ hint, item: found(like) }))
  const item = store.items[0]!
  // Only the first change with this code counts. Its item may still be absent from the store, and
  // then no label is made for it.
  const priceChange = store.pendingPriceChanges.find(({ screenActionCode }) => screenActionCode === 'PRT')
  const changing = priceChange && found(({ upc }) => upc === priceChange.upc)
  // Twelve digits plus the check digit make the thirteen of an EAN-13. UPCs of eleven digits give
  // a UPC-A instead.
  const imported = found(({ upc }) => upc.length === 12)
  const weighed = found(({ isVariableWeight }) => isVariableWeight)
  // The pattern makes sure of what the short form needs: a leading 0, a fourth digit from 0 to 2,
  // and four zeros after it. So 01210000345 becomes 0, 12, 345, 1 and then the check digit, eight
  // digits in all.
  const small = found(({ upc }) => /^0\d\d[012]0000/.test(upc))
  return [
    ...items.flatMap(({ hint, item }) => (item ? [itemLabel(item, hint)] : [])),
    ...(changing ? [itemLabel(changing, 'its price is to change')] : []),
    {
      group: 'Items',
      name: 'Unknown item',
      hint: 'not on file',
      value: withCheckDigit('09999900001'),
      type: upcA,
    },
    ...store.headOffice.map(({ upc, hint }) => ({
      group: 'Items',
      name: 'Unknown item',
      hint,
      value: withCheckDigit(upc),
      type: upcA,
    })),
    ...(imported
      ? [label('EAN-13', imported.description, withCheckDigit(imported.upc), 'LABEL-TYPE-EAN13')]
      : []),
    ...(small ? [label('UPC-E', small.description, shortened(small.upc), 'LABEL-TYPE-UPCE0')] : []),
    label('Shelf label', item.description, withCheckDigit(item.upc.padStart(12, '0'))),
    label('Shelf label', 'with the item’s number', shelfLabelOf(item)),
    label('Case', item.description, item.caseUpc, 'LABEL-TYPE-I2OF5'),
    ...store.bins.slice(0, 2).map((bin) => label('Bin', `${bin.aisle}/${bin.rack}/${bin.slot}`, bin.barcode)),
    ...store.aisles.slice(0, 1).map((at) => label('Aisle', at.zone + at.aisle, at.id.padStart(6, '0'))),
    ...store.sections.slice(0, 1).map((at) => label('Section', `${at.zone}${at.aisle}-${at.section}`, at.id)),
    ...store.pallets.slice(0, 2).map((pallet) => label('Pallet', `${pallet.items.length} items`, pallet.id)),
    ...store.pallets
      .filter(({ items }) => items[0]?.pickQuantity)
      .slice(0, 2)
      .map((pallet) => label('Pallet', 'to be picked', pallet.id)),
    ...(weighed
      ? [label('Package', `2.45 ${weighed.uom} of ${weighed.description}`, packageOf(weighed))]
      : []),
    ...(store.audits.length ? inventoryLabels(store) : []),
    ...store.markdownLabels
      .slice(-1)
      .map(({ barcode, sellPrice }) => label('Markdown', (sellPrice / 100).toFixed(2), barcode)),
    label('Printer', 'label printer', '00A0F8123456'),
    label('Printer', 'another one', '00A0F8654321'),
    label('Spoilt label', 'no item code', '*4711 ?'),
  ]
}

/**
 * At most three service tags and one precount, and none if the inventory has no such entries. A
 * tag number is split after its first digit: 4711 gives 00, 4, 12340 and 711, thus 00412340711.
 */
const inventoryLabels = ({ inventory: { tags, precounts } }: Store): Sample[] => [
  ...tags
    .slice(0, 3)
    .map(({ tag, zoneName, recount }) => label('Service tag', `${zoneName}, ${recount}`, tagLabel(tag))),
  ...precounts.slice(0, 1).map(({ barcodeId, locationName }) => label('Precount', locationName, barcodeId)),
]

/** The barcode of a tag has the tag's number in two parts. */
const tagLabel = (tag: number) => `00${String(tag)[0]}12340${String(tag).slice(1)}`

/**
 * Each test is judged by truthiness, so a quantity of 0 or an absent field means no match. The
 * last one compares with 0 instead, because there a count of 0 must match while an absent one must
 * not. Overstocked means eight shelves full: with a capacity of 12, it takes 96 on hand.
 */
const kinds: [hint: string, like: (item: Item) => unknown][] = [
  ['pending picks', (item) => item.pendingPickQty],
  [
    'a case fits on the shelf',
    (item) => item.backroomQty >= item.casePackQty && roomOnShelf(item) >= item.casePackQty,
  ],
  ['out of stock', (item) => !item.onHandQty],
  ['overstocked', (item) => item.onHandQty >= 8 * item.shelfCapacityQty],
  ['its bins hold less than the books say', (item) => item.binQty],
  ['binned in a display with others', (item) => item.assortment],
  ['recalled', (item) => item.isRecalled],
  ['not to be sold', (item) => item.isNonSellable && !item.isRecalled],
  ['on feature', (item) => item.isOnFeature],
  ['on clearance', (item) => item.clearance],
  ['its supply is out', (item) => item.supplyOut],
  ['end of season', (item) => item.carryOption === 'EOS'],
  ['sold by weight', (item) => item.fractionalOnHandQty],
  ['to be counted', (item) => item.count && !item.pendingPickQty],
  ['count waits for approval', (item) => item.pendingSalesFloorCountQty >= 0],
]

/**
 * This and the table above are constants that are read when the samples are built, so the module
 * must have loaded completely before that.
 */
const upcA = 'LABEL-TYPE-UPCA'

/**
 * An item of variable weight gets the first six digits of its UPC and five for the price: a retail
 * of 5 gives 900, padded to 00900. That makes eleven digits again before the check digit is added.
 */
const itemLabel = (item: Item, hint: string): Sample => ({
  group: 'Items',
  name: item.description,
  hint,
  value: withCheckDigit(item.isVariableWeight ? priced(item) : item.upc),
  type: upcA,
})

/** The barcode that a scale prints, with the price in it. */
const priced = ({ upc, retail }: Item) => upc.slice(0, 6) + String(Math.round(retail * 180)).padStart(5, '0')

/** The label of a weighed package: the weight in hundredths, a date, and the item's number. */
const packageOf = ({ itemNbr }: Item) => `0245270101${itemNbr.padStart(9, '0')}`

/**
 * The type needs to be given only where the label is not a Code 128.
 */
const label = (name: string, hint: string, value: string, type = 'LABEL-TYPE-CODE128'): Sample => ({
  group: 'Other labels',
  name,
  hint,
  value,
  type,
})

/** The eight digits of a UPC-E label. The UPC must have four zeros after its fourth digit. */
const shortened = (upc: string) =>
  '0' + upc.slice(1, 3) + upc.slice(8) + upc[3] + withCheckDigit(upc).slice(-1)
