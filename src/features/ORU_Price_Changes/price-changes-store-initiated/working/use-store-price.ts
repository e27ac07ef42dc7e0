import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { currency } from '@/core/formats/number-formats'
import { quantityOf } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { isStillTrue } from '@/kit/still-true'
import { readShownItem, type PricedItem } from '../../services/adapters/priced-item'
import {
  endNoLabel,
  isLabelKnown,
} from '../../services/business-services/price-changes-label.business-service'
import {
  nameOf,
  PriceChangesStoreInitiatedBusinessService,
  type StoreKind,
} from '../../services/business-services/price-changes-store-initiated.business-service'
import { printerGate } from '../../services/printer-gate'
import { PriceChangesStoreInitiatedWebService } from '../../services/web-services/price-changes-store-initiated.web-service'
import { useStorePriceFlow } from './store-price-flow'

interface Options {
  upc: string
  kind: StoreKind
  leave: () => void
  whenNotCreated: TextKey
  whenLoaded?: (subject: Subject) => void
}

/** Another value that the associate's decision depends on, besides the price. */
interface Terms<T> {
  shown: T
  read: (item: PricedItem) => Promise<T>
  /** Shows the new value, and returns it as a text. */
  take: (now: T) => string
}

export type Subject = Awaited<ReturnType<typeof find>>

/** What the screens have in common on which a store sets a price itself. */
export function useStorePrice(screen: Screen, { upc, kind, whenLoaded, ...flowOptions }: Options) {
  const retailGroupDescription = nameOf(kind)
  endNoLabel(retailGroupDescription)
  /** A price change continues after the screen has closed, so it needs its own copy. */
  let found: Subject
  const subject = useAnswer(screen, {
    ask: () => find(upc, kind),
    whenAnswered(answer) {
      found = answer
      whenLoaded?.(answer)
    },
    whyFailed: 'failedToLoadItemInfo',
    waitsFor: () => text('loadingItemInformation'),
  })
  const flow = useStorePriceFlow(screen, { kind, item: () => found.item, ...flowOptions })
  const hasPrinter = printerGate({
    isOpen: () => isLabelKnown(retailGroupDescription),
    retailGroupDescription,
    whenClosed: 'printerMustBeLinkedToWorkStorePriceChanges',
  })

  screen.onEntered(() => {
    if (flow.resume() || !hasPrinter()) return
    if (!subject.answer) void subject.ask()
  })

  /**
   * Called before a price is replaced or confirmed. Resolves to false if customers no longer pay the price on the
   * screen.
   */
  function isStillPaid<T>(terms?: Terms<T>): Promise<boolean> {
    const { item } = subject.answer!
    const shown = { price: quantityOf(item.retail), more: terms?.shown }
    const show = (price?: number) =>
      (subject.answer = { ...subject.answer!, item: { ...item, retail: price?.toFixed(2) } })
    return isStillTrue({
      shown,
      async read() {
        const [offering, more] = await Promise.all([findOffering(upc), terms?.read(item)])
        const price = quantityOf(offering.price?.amount.value)
        // It is only loaded again after a change by this screen, so a new price is no news from a colleague.
        if (subject.hasFailed) {
          shown.price = price
          show(price)
        }
        return { price, more }
      },
      whenNew({ price, more }) {
        show(price)
        const news = terms && more !== undefined && terms.take(more)
        return [`${item.description}: ${currency(price)}`, news].filter(Boolean).join('\n')
      },
      title: 'changedMeanwhile',
      whenFailed: 'failedToLoadItemInfo',
    })
  }

  /** If it is unknown whether a price has changed, reloads the price that customers pay. */
  async function followed(change: Promise<boolean | undefined>) {
    if ((await change) === undefined && screen.inFront) await subject.ask()
  }

  return {
    subject,
    flow,
    isStillPaid,
    followed,
    /** Without the item and its price limits, nothing can be changed, so this loads them again. */
    known(): Subject | undefined {
      if (!subject.answer) void subject.ask()
      return subject.answer
    },
    printerAction: {
      label: text('printerSetupText'),
      icon: 'print',
      onTap: () => void $stateLoader.go('price-changes-printer-setup', { retailGroupDescription }),
    },
  }
}

const findOffering = (upc: string) =>
  ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc })

async function find(upc: string, { priceChangeType }: StoreKind) {
  const { getSIPCPriceThreshold } = PriceChangesStoreInitiatedWebService
  const [offering, limits] = await Promise.all([
    findOffering(upc),
    getSIPCPriceThreshold({ user: user.getUser(), upc, itemNumber: '?', priceChangeType }),
  ])
  return {
    item: readShownItem(offering),
    limits,
    showsMarkdowns: PriceChangesStoreInitiatedBusinessService.getShowMarkdownCard(offering),
  }
}
