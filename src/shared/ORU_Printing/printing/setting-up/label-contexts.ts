import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { text, type TextKey } from '@/core/text'
import { leftFor } from '@/shared/left-for'
import type { LabelledItem } from '../printing-labels/labels'
import { printItem } from '../printing-labels/print-item'
import { printItemLabel } from '../printing-labels/print-item-label'
import { BIN_LABEL, printAL, printALSection, printBin, printPallet } from '../printing-labels/print-places'
import type { PrinterSettings } from '../printing-labels/printer-settings'
import type { LabelContext } from './show-setup'

/** What the associate has chosen in the printer setup. */
interface Choice {
  /** The number of the item, bin or pallet on the label. */
  id: string
  label: LabelFormatEntry
  /** The places on the shelf. Each gets a label. */
  places: readonly string[]
  itemInfo?: LabelledItem
}

interface ContextRules {
  /** The only label types on offer. Without this, the store is asked for its types. */
  labels?: () => LabelFormatEntry[]
  /** The kind of work that keeps the chosen type for its next labels. */
  work?: keyof PrinterSettings['labels']
  /** Prints the label and resolves when that has ended. Without this, the screen before uses the choice. */
  print?: (choice: Choice) => Promise<unknown>
  /** The screen before prints the label at once, so the button says "Print". */
  isPrintedNext?: boolean
  note?: (choice: Choice) => void
}

const only = (code: string, key: TextKey) => () => [{ code, description: text(key) }]
const inCapitals = (code: string, key: TextKey) => () => [{ code, description: text(key).toUpperCase() }]
const outOfStock = () => [
  { code: '!', description: 'PRODUCEOOS' },
  { code: 'P', description: 'OUT OF STOCK' },
]

const print = ({ id, ...print }: Choice) => printItem(id, print)

/** Section work prints its out-of-stock labels itself, and reads the type here. */
const noteOutOfStock = ({ label }: Choice) => leftFor.outLabels.leave(label)

/** The rules for each kind of label. */
export const labelContexts: Record<LabelContext, ContextRules> = {
  setup: { work: 'items' },
  item: { work: 'items', print },
  backroomToolItem: { work: 'items', print },
  freshTruckItem: { work: 'freshTruck', print },
  inventory: { labels: inCapitals('9', 'inventoryTitle') },
  supplierInventory: {
    labels: inCapitals('9', 'inventoryTitle'),
    print: ({ id, label }) => printItemLabel(id, label, { shouldPrintQRB: true }),
  },
  pallet: { labels: only('p', 'palletLabel'), print: ({ id }) => printPallet(id) },
  al: { labels: only('al', 'binLabel'), print: ({ id }) => printAL(id, 1) },
  section: { labels: only('al', 'alLabel'), print: () => printALSection() },
  bin: { labels: inCapitals(BIN_LABEL, 'binText'), print: ({ id }) => printBin(id) },
  oosFinalize: { labels: outOfStock, note: noteOutOfStock },
  oosOutsNotScanned: { labels: outOfStock, note: noteOutOfStock, isPrintedNext: true },
}
