/*
 * Makes the families of related items that a cross-reference chain links: 24 toilet paper variants
 * around a given prime item, and a can with its two larger packs. Each item points to its prime by
 * item number and UPC. Numbers and quantities follow from positions in the lists, so each call
 * gives the same chain.
 */
import { newItem, type Item } from './item.ts'

/**
 * A kind's position adds 30 cents: four rolls cost 3.28 as Mega Roll and 3.88 as Extra Strong.
 */
const kinds = ['Mega Roll', 'Soft', 'Extra Strong']
/**
 * Another count here shifts the UPCs of the later kinds, since these go by row * rolls.length.
 */
const rolls = [4, 6, 9, 16, 18, 24, 30, 36]

/** The other items of a product's cross-reference chain. With the prime item, the chain has 25. */
export const newChain = (prime: Item): Item[] =>
  kinds.flatMap((kind, row) =>
    rolls.map((count, place) =>
      newItem({
        upc: `070139${10241 + (row * rolls.length + place) * 137}`,
        itemNbr: String(501390000 + row * 1000 + place * 113),
        primeItemNbr: prime.itemNbr,
        primeUpcNbr: prime.upc,
        isInCrossReferenceChain: true,
        description: `Toilet Paper ${kind}`,
        acctDeptNbr: prime.acctDeptNbr,
        size: `${count} EA`,
        retail: Math.round(count * 82 + row * 30) / 100,
        casePackQty: 4,
        onHandQty: (place * 7 + row) % 12,
        shelfCapacityQty: 12,
      }),
    ),
  )

/** A can and its packs of twelve and twenty-four. Their stock is counted in cans. */
export const newPacks = (): Item[] =>
  [1, 12, 24].map((eaches, place) =>
    newItem({
      upc: `0701602024${place}`,
      itemNbr: String(501602000 + place),
      primeItemNbr: '501602000',
      primeUpcNbr: '07016020240',
      isInCrossReferenceChain: true,
      eaches,
      description: eaches === 1 ? 'Lemonade Can' : `Lemonade ${eaches} Pack`,
      acctDeptNbr: '16',
      size: `${eaches} EA`,
      retail: Math.round(eaches * 68) / 100,
      onHandQty: 48 / eaches,
      shelfCapacityQty: 48 / eaches,
      salesFloor: [
        {
          zone: 'A',
          aisle: '16',
          section: '4',
          modular: { planId: '31016', category: '16', section: '4', position: String(place + 1) },
        },
      ],
    }),
  )
