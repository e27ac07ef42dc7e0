/*
 * Builds the items that stock the simulated store, together with its list of departments. The data
 * is a table of short rows grouped by department, and newAssortment turns each row into a full
 * item through stocked, which derives the numbers and shelf place from the department and the
 * row's position. Whatever is special about an item sits in the last part of its row and is laid
 * over the derived values. Since the position feeds the identifiers, the order of the rows is part
 * of the data. The table is built anew on each call, so its dates count from the time of that
 * call.
 */
import { daysFromNow, newItem, type Item } from './item.ts'

/**
 * A function rather than a constant, so each caller gets its own array and objects and can change
 * them without touching another's. The numbers are strings, as in an item's acctDeptNbr, and each
 * department named in shelves has its entry here.
 */
export const newDepartments = () => [
  { number: '1', description: 'DAIRY' },
  { number: '3', description: 'PRODUCE' },
  { number: '4', description: 'MEAT AND FISH' },
  { number: '5', description: 'FROZEN' },
  { number: '8', description: 'BAKERY' },
  { number: '12', description: 'STATIONERY' },
  { number: '13', description: 'PAPER GOODS' },
  { number: '16', description: 'DRINKS' },
  { number: '21', description: 'CONFECTIONERY' },
  { number: '34', description: 'CLEANING' },
  { number: '40', description: 'HEALTH AND BEAUTY' },
  { number: '52', description: 'PET SUPPLIES' },
  { number: '61', description: 'KITCHEN' },
  { number: '66', description: 'TOYS' },
  { number: '70', description: 'ELECTRONICS' },
  { number: '75', description: 'CLOTHING' },
  { number: '92', description: 'DRY GOODS' },
]

/** A hundred items. A few have something special, such as a recall or a pending pick. */
export function newAssortment(): Item[] {
  // The place counts from 0 again in each department, so a row added to one department leaves the
  // numbers of the others alone. The result is one flat list, in the order of the departments in
  // shelves and not by number: 92 comes first and 12 last.
  return shelves().flatMap(([department, rows]) => rows.map((row, place) => stocked(department, place, row)))
}

/**
 * Positional, so that a row fits on one line; swapping two of the numbers still compiles. The
 * backroom quantity counts as a part of onHand: openCounts takes onHand minus backroom as the
 * sales floor quantity, so Rolled Oats with 10 and 4 have 6 on the floor. The on-hand quantity may
 * be a fraction, as for Bananas with 62.5, or negative, as for Sour Cream with -2. The optional
 * last element can set or replace any field of the item.
 */
type Row = [
  description: string,
  size: string,
  retail: number,
  casePack: number,
  onHand: number,
  backroom: number,
  shelfCapacity: number,
  besides?: Partial<Item>,
]

/**
 * Gives the same identifiers and place for the same department and position, with nothing random,
 * so other data can refer to an item by its number. The department must be a numeric string,
 * because it is used both as padded text and as a number.
 */
function stocked(department: string, place: number, row: Row) {
  const [description, size, retail, casePackQty, onHandQty, backroomQty, shelfCapacityQty, besides] = row
  // Three items share a section. Place 7 gives 1 + floor(7 / 3) = section 3, and its position
  // there is 1 + 7 % 3 = 2.
  const section = String(1 + Math.floor(place / 3))
  // For place 1 of department 92 the UPC is 07, 092, 0 and 10378, so 07092010378 with eleven
  // digits, and the item number is 500000000 + 9200000 + 113 = 509200113. Departments lie 100000
  // apart, so item numbers can't meet while place * 113 stays below that. The spread of besides
  // has to come last: it replaces derived values such as the UPC, the retail price or the whole
  // salesFloor list.
  const item = newItem({
    upc: `07${department.padStart(3, '0')}0${String(10241 + place * 137)}`,
    itemNbr: String(500000000 + Number(department) * 100000 + place * 113),
    description,
    acctDeptNbr: department,
    size,
    retail,
    casePackQty,
    onHandQty,
    backroomQty,
    shelfCapacityQty,
    salesFloor: [
      {
        zone: 'A',
        aisle: department,
        section,
        modular: {
          planId: `31${department.padStart(3, '0')}`,
          category: department,
          section,
          position: String(1 + (place % 3)),
        },
      },
    ],
    ...besides,
  })
  // The item stands on a feature display, beside its usual place.
  if (item.isOnFeature) item.salesFloor.push({ zone: 'A', aisle: '92', section: '1', relationshipType: '12' })
  // The display was added after newItem because isOnFeature arrives through besides. Orange Juice
  // Chilled, at place 6 of department 1, thus ends up with two places: section 3 of aisle 1, and
  // the display in aisle 92.
  return item
}

/**
 * Shared by several rows, which spread it into an object of their own, so a change to one item's
 * fields doesn't reach the others. Those rows have the size 1 LB and bring their own UPC, which
 * begins with 2 instead of the derived 07.
 */
const weighed = { isVariableWeight: true, uom: 'LB' }
/** A clearance that the store has started by itself. */
const clearedByStore = (wasPrice: number): Partial<Item> => ({
  wasPrice,
  priceChange: {
    underWay: {
      description: 'SI_INITIATEDCLEARANCE',
      startDate: daysFromNow(-10).slice(0, 10),
      endDate: daysFromNow(10).slice(0, 10),
    },
  },
})
/**
 * Sets the former price but not the present one. That comes from the row, as for Pumpkin Candy at
 * 1.5, or from a retail beside the spread: Croissants have 3.24 in their row, but retail: 2.24
 * replaces it, half of the 4.48 in wasPrice.
 */
const cleared = (level: 1 | 2 | 3 | 4 | 'final', wasPrice: number) => ({
  clearance: { level, isHomeOfficeInitiated: true },
  wasPrice,
})

/** Items at the checkouts have no place on the sales floor. */
const atCheckouts = () => ({ salesFloor: [] })

/**
 * Add new rows at the end of a department, as a row put in earlier renumbers and moves those after
 * it. Other data counts on the order: Building Blocks name the item 506600226, which is the Teddy
 * Bear at place 2 (500000000 + 6600000 + 226), the feature plans cut departments 61, 66 and 92 by
 * position, and openCounts picks every other item. It is a function so that daysFromNow runs per
 * call and no two assortments share nested objects.
 */
const shelves = (): [department: string, rows: Row[]][] => [
  [
    '92',
    [
      [
        'Rolled Oats Wholegrain',
        '1 KG',
        3.48,
        12,
        10,
        4,
        12,
        { upc: '01234567890', itemNbr: '123456', pendingPickQty: 12 },
      ],
      ['Mac & Cheese', '206 G', 1.24, 24, 96, 72, 48],
      ['Basmati Rice', '2 KG', 6.98, 8, 21, 16, 16, { isWicEligible: true }],
      ['Spaghetti', '500 G', 1.18, 20, 14, 0, 40, { onOrderQty: 40 }],
      ['Chopped Tomatoes', '400 G', 0.92, 24, 51, 24, 36],
      [
        'Olive Oil Extra Virgin',
        '750 ML',
        8.94,
        6,
        0,
        0,
        12,
        { inTransitQty: 12, lastSaleDate: daysFromNow(-6) },
      ],
      ['Peanut Butter Crunchy', '340 G', 2.76, 12, 240, 216, 24],
      ['Strawberry Jam', '370 G', 2.48, 12, 19, 0, 24, { isRecalled: true }],
      ['Black Beans', '425 G', 0.86, 24, 33, 0, 36, { isWicEligible: true }],
      ['Tuna Chunks', '142 G', 1.06, 48, 133, 96, 72],
      ['Chicken Noodle Soup', '305 G', 1.42, 24, 62, 24, 48, { isOnRollback: true, wasPrice: 1.78 }],
      ['Flour All Purpose', '2.5 KG', 3.12, 8, 9, 0, 16],
      ['Brown Sugar', '900 G', 2.08, 12, 17, 12, 18, { pendingSalesFloorCountQty: 5 }],
      ['Honey', '680 G', 9.96, 6, 8, 0, 12],
      ['Ginger Biscuits Imported', '250 G', 2.94, 14, 11, 0, 14, { upc: '500712300418' }],
    ],
  ],
  [
    '1',
    [
      ['Whole Milk', '3.78 L', 3.36, 4, 38, 16, 32, { isWicEligible: true }],
      ['Butter Salted', '454 G', 4.18, 18, 27, 0, 36],
      ['Cheddar Mature', '400 G', 5.24, 12, 8, 0, 24, { onOrderQty: 24 }],
      ['Natural Yogurt', '907 G', 2.72, 6, 13, 6, 12],
      ['Eggs Large', '12 EA', 2.98, 15, 4, 45, 60, { isWicEligible: true, pendingPickQty: 30 }],
      ['Sour Cream', '454 G', 1.94, 12, -2, 0, 12],
      ['Orange Juice Chilled', '1.5 L', 3.84, 8, 22, 8, 16, { isOnFeature: true }],
    ],
  ],
  [
    '3',
    [
      ['Bananas', '1 LB', 0.58, 40, 62.5, 40, 80, { ...weighed, upc: '20401100000' }],
      ['Gala Apples', '1 LB', 1.47, 40, 31.25, 0, 60, { ...weighed, upc: '20417300000' }],
      ['Baby Spinach', '142 G', 2.24, 8, 6, 0, 16],
      ['Carrots', '907 G', 1.34, 20, 44, 20, 40],
      ['Potatoes', '4.5 KG', 4.97, 10, 34, 20, 30],
      ['Avocado', '1 EA', 0.88, 48, 71, 0, 96, { isOnPromotion: true }],
    ],
  ],
  [
    '4',
    [
      [
        'Ground Beef Lean',
        '1 LB',
        5.46,
        12,
        18,
        0,
        24,
        { ...weighed, upc: '21234500000', fractionalOnHandQty: 0.5 },
      ],
      ['Chicken Breast', '1 LB', 3.97, 10, 26, 10, 30, { ...weighed, upc: '21301700000' }],
      ['Salmon Fillet', '340 G', 9.87, 8, 5, 0, 12],
      ['Pork Sausages', '454 G', 4.32, 12, 15, 0, 18, { isRecalled: true, isNonSellable: true }],
      ['Bacon Smoked', '340 G', 5.12, 12, 29, 12, 24],
    ],
  ],
  [
    '5',
    [
      ['Peas', '750 G', 1.98, 12, 47, 24, 24, { binQty: 22 }],
      ['Vanilla Ice Cream', '1.4 L', 4.44, 6, 3, 12, 18],
      ['Pizza Margherita', '410 G', 3.92, 10, 20, 0, 20],
      ['Fish Fingers', '600 G', 5.68, 10, 0, 20, 20, { pendingPickQty: 20, lastSaleDate: daysFromNow(-2) }],
      ['Mixed Berries', '1.3 KG', 8.76, 6, 11, 6, 12],
      ['Hash Browns', '850 G', 2.84, 12, 24, 0, 24],
    ],
  ],
  [
    '8',
    [
      ['White Bread Sliced', '680 G', 1.88, 8, 16, 0, 24],
      ['Bagels Plain', '6 EA', 2.56, 8, 12, 0, 16],
      ['Croissants', '4 EA', 3.24, 6, 2, 0, 12, { ...cleared(1, 4.48), retail: 2.24 }],
      ['Burger Buns', '8 EA', 1.76, 10, 30, 0, 30, { isOnFeature: true }],
    ],
  ],
  [
    '13',
    [
      ['Toilet Paper Mega Roll', '12 EA', 9.94, 4, 42, 28, 16, { isInCrossReferenceChain: true }],
      ['Kitchen Roll', '6 EA', 7.84, 4, 7, 16, 12],
      ['Facial Tissues', '3 EA', 4.62, 10, 25, 0, 30],
      ['Paper Plates', '50 EA', 3.28, 12, 18, 12, 12],
      ['Napkins White', '200 EA', 2.94, 12, 0, 0, 12, { carryOption: 'EOL', isActive: false }],
      ['Lunch Bags', '100 EA', 2.38, 24, 21, 0, 24],
    ],
  ],
  [
    '16',
    [
      ['Sparkling Water', '12 EA', 4.88, 2, 64, 48, 20],
      ['Cola', '2 L', 2.18, 8, 56, 32, 32, { isOnPromotion: true }],
      ['Ground Coffee', '326 G', 7.98, 6, 14, 6, 12],
      [
        'Green Tea',
        '40 EA',
        3.46,
        6,
        0,
        0,
        12,
        { supplyOut: { reason: 'Poor harvest', until: daysFromNow(20), memo: 'Offer the black tea.' } },
      ],
      ['Apple Juice', '1.89 L', 2.64, 8, 23, 0, 24, { isWicEligible: true }],
      ['Still Water', '24 EA', 3.98, 1, 90, 66, 30],
      ['Hot Chocolate', '500 G', 4.26, 6, 12, 0, 12],
      ['Tonic Water', '6 EA', 5.14, 4, 1, 4, 8],
    ],
  ],
  [
    '21',
    [
      ['Chewing Gum Mint', '15 EA', 1.28, 12, 33, 0, 36, { upc: '04210000526' }],
      ['Milk Chocolate', '100 G', 1.64, 24, 85, 48, 48],
      ['Gummy Bears', '141 G', 1.38, 12, 19, 0, 24],
      ['Pumpkin Candy', '300 G', 1.5, 24, 57, 24, 24, { ...cleared('final', 5.98), carryOption: 'EOS' }],
      ['Salted Peanuts', '454 G', 3.18, 12, 10, 0, 18],
      ['Potato Chips', '235 G', 3.98, 9, 36, 18, 18, { isOnFeature: true }],
    ],
  ],
  [
    '34',
    [
      ['Bleach', '3.58 L', 4.24, 6, 17, 6, 12, { isHazmat: true }],
      ['Laundry Detergent', '2.72 L', 12.94, 4, 9, 8, 8, { hasEASTag: true }],
      ['Dish Soap', '828 ML', 3.42, 9, 27, 9, 18],
      ['Sponges', '6 EA', 3.88, 12, 22, 0, 24],
      ['Drain Cleaner', '946 ML', 5.76, 6, 6, 0, 12, { isHazmat: true, isNonSellable: true }],
      ['Bin Liners', '45 EA', 8.46, 6, 13, 6, 12],
    ],
  ],
  [
    '40',
    [
      ['Toothpaste', '153 G', 2.97, 12, 31, 12, 24],
      ['Shampoo', '355 ML', 5.94, 6, 8, 0, 12, { isOnRollback: true, wasPrice: 6.97 }],
      ['Razor Blades', '8 EA', 24.97, 4, 5, 0, 8, { hasEASTag: true }],
      ['Pain Relief Tablets', '100 EA', 7.48, 6, 12, 6, 12],
      ['Sun Cream SPF 50', '237 ML', 9.48, 6, 16, 0, 12, { ...cleared(2, 12.98), retail: 6 }],
      ['Hand Soap', '221 ML', 1.97, 12, 40, 24, 24],
      ['Cotton Buds', '500 EA', 2.64, 12, 14, 0, 12],
    ],
  ],
  [
    '52',
    [
      ['Dog Food Chicken', '14 KG', 26.98, 1, 7, 4, 6],
      ['Cat Litter', '18 KG', 11.84, 1, 12, 6, 8],
      ['Cat Food Tuna', '85 G', 0.74, 24, 116, 48, 72],
      ['Dog Treats', '680 G', 7.46, 6, 18, 6, 12],
      ['Bird Seed', '4.5 KG', 8.92, 4, 3, 0, 8, { onOrderQty: 8 }],
    ],
  ],
  [
    '61',
    [
      ['Frying Pan', '28 CM', 19.88, 4, 6, 0, 6, { color: 'BLACK' }],
      ['Storage Boxes', '10 EA', 12.48, 4, 5, 4, 6, { color: 'CLEAR' }],
      ['Mug', '350 ML', 2.97, 12, 28, 12, 24, { color: 'BLUE' }],
      ['Chef Knife', '20 CM', 14.97, 6, 4, 0, 6, { hasEASTag: true }],
      ['Baking Tray', '1 EA', 8.64, 6, 9, 0, 6],
    ],
  ],
  [
    '66',
    [
      [
        'Building Blocks',
        '250 EA',
        19.97,
        4,
        12,
        8,
        8,
        { color: 'MULTI', assortment: { itemNbr: '506600226', quantity: 8, total: 48 } },
      ],
      ['Puzzle', '1000 EA', 11.88, 6, 6, 0, 6],
      ['Teddy Bear', '30 CM', 9.97, 6, 7, 0, 8, { color: 'BROWN' }],
      ['Card Game', '1 EA', 5.97, 12, 15, 0, 12],
      ['Toy Car', '1 EA', 1.25, 36, 58, 36, 36, clearedByStore(2.5)],
      ['Beach Ball', '50 CM', 1, 24, 38, 24, 12, { ...cleared(3, 3.97), carryOption: 'EOS' }],
    ],
  ],
  [
    '70',
    [
      ['Batteries AA', '16 EA', 13.97, 12, 26, 12, 24, { hasEASTag: true, isHazmat: true }],
      ['USB Charging Cable', '2 M', 9.88, 12, 11, 0, 12, { color: 'WHITE' }],
      ['Headphones', '1 EA', 24.88, 4, 3, 4, 6, { hasEASTag: true, color: 'BLACK' }],
      ['Light Bulbs LED', '4 EA', 7.94, 6, 19, 6, 12],
    ],
  ],
  [
    '75',
    [
      ['Socks', '6 PR', 9.98, 6, 22, 0, 18, { color: 'WHITE' }],
      ['T-Shirt', 'M', 6.98, 12, 13, 12, 12, { color: 'NAVY' }],
      ['T-Shirt', 'L', 6.98, 12, 2, 12, 12, { color: 'NAVY' }],
      ['Rain Jacket', 'L', 24.98, 4, 4, 0, 4, { color: 'YELLOW', hasEASTag: true }],
    ],
  ],
  [
    '12',
    [
      ['Ballpoint Pens', '10 EA', 3.94, 12, 32, 12, 24, atCheckouts()],
      ['Copy Paper', '500 EA', 5.87, 10, 26, 10, 20, atCheckouts()],
      ['Notebook Ruled', 'A5', 2.24, 24, 41, 0, 48, atCheckouts()],
      ['Sticky Notes', '6 EA', 4.46, 12, 17, 0, 24, atCheckouts()],
      ['Glue Stick', '40 G', 1.12, 30, 53, 30, 30, atCheckouts()],
      ['Scissors', '21 CM', 3.97, 12, 9, 0, 12, atCheckouts()],
    ],
  ],
]
