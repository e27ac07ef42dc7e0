import { newAssortment, newDepartments } from './store/assortment.ts'
import { newChain, newPacks } from './store/chain.ts'
import { openCounts } from './store/counts.ts'
import { newHostAnswers, newSuppliers, type HostAnswer, type Supplier } from './store/head-office.ts'
import { newInventory, type Inventory } from './store/inventory.ts'
import { newItem, withCheckDigit, type Item } from './store/item.ts'
import { newLabelFormats, type LabelFormat } from './store/label-formats.ts'
import {
  newModulars,
  newUnconfirmedCategories,
  type Modular,
  type UnconfirmedCategory,
} from './store/modulars.ts'
import {
  newAisles,
  newBins,
  newPallets,
  newPalletsToCount,
  newPalletsToPick,
  newSections,
  newZones,
  storeLocation,
  type Aisle,
  type Bin,
  type Pallet,
  type Section,
  type Zone,
} from './store/places.ts'
import { newPendingPriceChanges, type PendingPriceChange } from './store/price-changes.ts'
import { Refusal } from './types.ts'

/**
 * The simulated store. The operations read and write it as plain data, so that a count, a pick or a print shows in
 * the next reply. Data that only one feature needs is declared in that feature's file.
 */
export interface Store extends SharedRecords {
  /** Names of the flags that the store's configuration switches on. */
  features: string[]
}

interface SharedRecords {
  site: string
  country: string
  /** "1" is a Korvo store, "18" a Tallis club. */
  division: string
  /** The store language code, such as "101" for English. */
  language: string
  /** A personal device reaches the store's server only for operations that the gateway doesn't offer. */
  device: 'store' | 'personal'
  /** The texts in the store's configuration, such as the categories whose items need an expiration date. */
  featureTexts: { configName: string; configValueText: string }[]
  /** 1 is clocked in, 2 is not clocked in, 9 is unknown. */
  clockStatus: number
  /** The annual inventories. `status` is "INITIAL", "INPROGRESS" or "COMPLETED". */
  audits: { id: string; status: string }[]
  /** The location numbers of the bins that were counted ahead of the annual inventory. */
  precounts: string[]
  /** The bins that associates are counting now. */
  binAudits: { sgln: string; userId: string; auditStartTime: string; mode?: string }[]
  /** The pallets that associates are counting now. */
  palletAudits: { pallet: string; userId: string; auditStartTime: string }[]
  inventory: Inventory
  user: User
  /** The associates of this store, who can sign in. */
  associates: User[]

  /** The global location number of the store. */
  gln: string
  departments: { number: string; description: string }[]
  items: Item[]
  /** The head office's replies for items that are not on file. */
  headOffice: HostAnswer[]
  suppliers: Supplier[]
  bins: Bin[]
  pallets: Pallet[]
  zones: Zone[]
  aisles: Aisle[]
  sections: Section[]
  modulars: Modular[]
  unconfirmedModulars: UnconfirmedCategory[]
  /** The numbers of the items reported missing on their shelves. They stay until their section is closed. */
  outs: string[]
  labelFormats: LabelFormat[]
  /** The price changes that wait for an associate. */
  pendingPriceChanges: PendingPriceChange[]
}

/** An associate who can sign in. Their store and country are those of the simulated store. */
interface User {
  userid: string
  firstName: string
  lastName: string
  /** "store", "club" or "HOMEOFFICE". */
  domain: string
  password: string
  token: string
  deviceId: string
  /** The associate's rights to change places in a club. */
  roles: string[]
}

/** What a feature's file may export for the store: the flags that switch the feature on, and its records. */
interface FeatureFile {
  flags?: string[]
  records?: (store: Store) => Partial<Store>
}

const featureFiles = Object.values(import.meta.glob<FeatureFile>('./features/**/*.ts', { eager: true }))

export function newStore(): Store {
  const flags = [...sharedFlags, ...featureFiles.flatMap(({ flags = [] }) => flags)]
  const features = flags.flatMap((name) =>
    FOR_ALL_DEVICES.includes(name) ? [name] : [name, name.replace('@UA-', '@UA-BYOD-')],
  )
  const store = { ...newSharedRecords(), features } as Store
  for (const { records } of featureFiles) Object.assign(store, records?.(store))
  return store
}

/** Personal devices have names of their own for all other flags. */
const FOR_ALL_DEVICES = [
  '@UA-CLOUD-PILOT',
  '@UA-CLR-TOOL',
  '@UA-FENSEL-DESC',
  '@UA-INV-AUD-MGR',
  '@UA-STORE-PRICE-CHG',
  '@UA-VIS-MER',
]

const sharedFlags = ['@UA-CLOUD-EVENTS', '@UA-PRAVON-API']

function newSharedRecords(): SharedRecords {
  const assortment = newAssortment()
  const items = [
    ...assortment,
    ...assortment.filter((item) => item.isInCrossReferenceChain).flatMap(newChain),
    ...newPacks(),
  ]
  const sections = newSections(items)
  const modulars = newModulars(items)
  const bins = newBins(items)
  openCounts(assortment)
  const associates = [
    associate('mlopez7', 'Maria', 'Lopez'),
    associate('tnguyen', 'Tom', 'Nguyen'),
    associate('hoffice', 'Hanna', 'Becker', 'HOMEOFFICE'),
  ]
  return {
    site: '1234',
    country: 'US',
    division: '1',
    language: '101',
    device: 'store',
    featureTexts: [],
    clockStatus: 1,
    audits: [],
    precounts: [],
    binAudits: [],
    palletAudits: [],
    inventory: newInventory(assortment, sections, bins),
    user: associates[0]!,
    associates,
    gln: storeLocation,
    departments: newDepartments(),
    items,
    headOffice: newHostAnswers(),
    suppliers: newSuppliers(),
    bins,
    pallets: [
      ...newPallets(items),
      ...newPalletsToCount(items, sections),
      ...newPalletsToPick(items, sections),
    ],
    zones: newZones(),
    aisles: newAisles(sections),
    sections,
    modulars,
    unconfirmedModulars: newUnconfirmedCategories(),
    outs: [],
    labelFormats: newLabelFormats(),
    pendingPriceChanges: newPendingPriceChanges(assortment),
  }
}

export const associate = (
  userid: string,
  firstName: string,
  lastName: string,
  domain = 'store',
  roles = ['MANAGER'],
): User => ({
  userid,
  firstName,
  lastName,
  domain,
  password: `password of ${userid}`,
  token: `token-${userid}`,
  deviceId: 'SIM-0001',
  roles,
})

/**
 * Lays a record over the store. Records are merged and lists replaced; an item changes the one with the same UPC, or
 * is added. A user of another store moves the simulation to that store. An unknown user becomes a new associate.
 */
export function layOver(store: Store, record: Record<string, unknown>) {
  const { user = {}, items = [], ...rest } = record
  const { site, country, language, ...person } = recordOf('user', user)
  const given = { ...rest, ...withoutAbsent({ site, country, language }) }
  const names = Object.keys(store)
  const unknown = Object.keys(given).find((name) => !names.includes(name))
  if (unknown) throw new Refusal(`The store has no "${unknown}", only ${names.join(', ')}`)

  const changes = fitted(store, given)
  const joining = listOf('items', items).map((item) => itemOver(store, recordOf('an item', item)))

  Object.assign(store, changes)
  signIn(store, fitted(store.user, person))
  for (const item of joining) {
    const place = store.items.findIndex((known) => Number(known.upc) === Number(item.upc))
    if (place < 0) store.items.push(item)
    else store.items[place] = item
  }
}

function signIn(store: Store, person: Partial<User>) {
  const { userid = store.user.userid } = person
  const known = [...store.associates, store.user].find((one) => one.userid === userid)
  store.user = { ...(known ?? associate(userid, '', '', store.user.domain)), ...person }
  store.associates = store.associates.map((one) => (one.userid === userid ? store.user : one))
}

/** The signed-in user, as the app reads it in a plain browser and as the stand-ins hand it over. */
export const signedInUser = ({ user, site, country, language }: Store) => ({
  ...user,
  site,
  country,
  language,
})

function itemOver(store: Store, item: Record<string, unknown>): Item {
  const upc = String(item.upc ?? '')
  if (!/^\d+$/.test(upc)) throw new Refusal('An item needs its upc, in digits')
  const known = [upc, asScanned(upc)].map((one) => findByUpc(store.items, one)).find(Boolean)
  const given = fitted(known ?? newItem({ upc }), item)
  return known ? { ...known, ...given, upc: known.upc } : newItem({ ...given, upc: asScanned(upc) })
}

const findByUpc = (items: Item[], upc: string) => items.find((item) => Number(item.upc) === Number(upc))

/** A printed UPC ends in a check digit, which a scan omits. */
const asScanned = (upc: string) =>
  upc.length === 12 && withCheckDigit(upc.slice(0, -1)) === upc ? upc.slice(0, -1) : upc

/** Converts the values to the types that the store has, so that site 1234 may be given as a number or a text. */
const fitted = (known: object, given: Record<string, unknown>) =>
  Object.fromEntries(
    Object.entries(given).map(([name, value]) => [
      name,
      fitting(name, (known as Record<string, unknown>)[name], value),
    ]),
  )

function fitting(name: string, known: unknown, value: unknown) {
  if (Array.isArray(known)) return listOf(name, value)
  if (known && typeof known === 'object') return { ...known, ...recordOf(name, value) }
  if (typeof known === 'string') return String(value)
  if (typeof known === 'boolean') return value !== 'false' && Boolean(value)
  if (typeof known === 'number' && Number.isNaN(Number(value))) throw new Refusal(`${name} must be a number`)
  return typeof known === 'number' ? Number(value) : value
}

const withoutAbsent = (record: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined))

function listOf(name: string, value: unknown): unknown[] {
  if (Array.isArray(value)) return value
  throw new Refusal(`${name} must be a list`)
}

function recordOf(name: string, value: unknown): Record<string, unknown> {
  if (value && typeof value === 'object' && !Array.isArray(value)) return value as Record<string, unknown>
  throw new Refusal(`${name} must be a record`)
}
