import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { appCache } from '@/core/app-cache'
import { text, type TextKey } from '@/core/text'
import type { LabelledItem } from '../printing-labels/labels'
import { printItem } from '../printing-labels/print-item'
import { BIN_LABEL, printAL, printALSection, printBin, printPallet } from '../printing-labels/print-places'
import type { LabelContext } from './show-setup'

/** What the associate settled on in the printer setup. */
interface Choice {
  /** The number of what is labelled. */
  id: string
  label: LabelFormatEntry
  /** On the shelf, each of which gets a label. */
  places: readonly string[]
  itemInfo?: LabelledItem
}

interface ContextRules {
  /** The only types there are. Otherwise the store is asked for its own. */
  labels?: () => LabelFormatEntry[]
  /** Of an item, whose type stays chosen for those to come: they can be labelled as they are scanned. */
  isForItems?: boolean
  /** Prints, where the screen doesn't just take the choice. Resolves once that is over. */
  print?: (choice: Choice) => Promise<unknown>
  /** The screen that takes the choice prints it at once. */
  isPrintedNext?: boolean
  note?: (choice: Choice) => void
}

const only = (code: string, key: TextKey) => () => [{ code, description: text(key) }]
const inCapitals = (code: string, key: TextKey) => () => [{ code, description: text(key).toUpperCase() }]
const outOfStock = () => [
  { code: '!', description: 'PRODUCEOOS' },
  { code: 'P', description: 'OUT OF STOCK' },
]

const ofItem: ContextRules = {
  isForItems: true,
  print: ({ id, ...print }) => printItem(id, print),
}

/** Section work prints its out-of-stock labels by itself. */
const noteOutOfStock = ({ label }: Choice) => appCache().add('labelSelected', label)

/** What each kind of label offers and does. */
export const labelContexts: Record<LabelContext, ContextRules> = {
  setup: { isForItems: true },
  item: ofItem,
  backroomToolItem: ofItem,
  inventory: { labels: inCapitals('9', 'inventoryTitle'), isForItems: true },
  supplierInventory: {
    labels: inCapitals('9', 'inventoryTitle'),
    isForItems: true,
    print: ({ id, ...print }) => printItem(id, { ...print, shouldPrintQRB: true }),
  },
  pallet: { labels: only('p', 'palletLabel'), print: ({ id }) => printPallet(id) },
  al: { labels: only('al', 'binLabel'), print: ({ id }) => printAL(id, 1) },
  section: { labels: only('al', 'alLabel'), print: () => printALSection() },
  bin: { labels: inCapitals(BIN_LABEL, 'binText'), print: ({ id }) => printBin(id) },
  oosFinalize: { labels: outOfStock, note: noteOutOfStock },
  oosOutsNotScanned: { labels: outOfStock, note: noteOutOfStock, isPrintedNext: true },
}
