/*
 * Holds scenarios in which the price of the oats falls from 10 to 5 while a markdown or waste form
 * is open. `form` builds the shared store, opening steps and colleague for one scanner screen, and
 * each scenario adds its own choice, send and follow-up. The requests that the back end received
 * then show which price was used.
 */
import { appCache } from '@/core/app-cache'
import type { PlaceName } from '@/core/screens/place'
import { answer, backEnd, choose, open, opened, reads, tap } from '../test-kit'
import { enter, OATS, oats, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

/** The original prices that were sent, and the new prices of markdowns. */
const sent = (operation: string) => () =>
  backEnd.sent(operation).map(({ body }) => {
    // Yields one pair per request. An expected `[[5, 3.5]]` therefore also proves that no request
    // with the old price of 10 went out before the notice.
    const { originalPrice, sellPrice } = JSON.parse(body)
    return [originalPrice, sellPrice]
  })

const form = (scanner: PlaceName, priceOverride = 'No') =>
  ({
    store: { site: '5722', country: 'UK', items: [{ upc: OATS, retail: 10, markdown: { priceOverride } }] },
    async prepare() {
      // The printer's address is put into the cache before the screen opens, so the screen finds
      // it there from its start.
      appCache().add('veskPrinterMacAddress', '00-A0-F8-C1-D2-E3')
      await open(scanner)
      await scan(OATS)
    },
    colleague: () => void (oats().retail = 5),
    // The store's computer may also have lowered it.
    reads: /This has changed meanwhile ?Rolled Oats Wholegrain: £ 5.00/,
  }) satisfies Partial<Colleagues>

const markdown = form('vesk-item-scanner')
const override = form('vesk-item-scanner', 'Yes')
const waste = form('vesk-waste-entry-scan')

export default [
  {
    ...markdown,
    job: 'Markdown: the price has been lowered, Print Label',
    async prepare() {
      // This `prepare` replaces the one that was spread in above, so the shared steps have to be
      // called by name.
      await markdown.prepare()
      await choose('Dented')
    },
    send: () => tap('Print Label'),
    async goOn() {
      await answer('OK')
      await tap('Print Label')
      await opened('vesk-item-scanner')
    },
    has: sent('orchestration'),
    is: [[5, 3.5]],
  },
  {
    ...override,
    job: 'Markdown: the price has been lowered after the new one was calculated',
    async prepare() {
      await override.prepare()
      await choose('Dented')
      await tap('Get Price')
      await opened('vesk-get-price')
    },
    send: () => tap('Print Label'),
    async goOn() {
      await answer('OK')
      await opened('vesk-single-markdown')
      // The price calculated from 10 is void by now. The form shows 5.00, and a new one has to be
      // fetched before the label can be printed.
      await reads('£ 5.00')
      await tap('Get Price')
      await opened('vesk-get-price')
      await tap('Print Label')
      await opened('vesk-item-scanner')
    },
    has: sent('orchestration'),
    is: [[5, 3.5]],
  },
  {
    ...waste,
    job: 'Waste: the price has been lowered, Create Entry',
    async prepare() {
      await waste.prepare()
      await choose('Damaged')
      await enter('3')
    },
    send: () => tap('Create Entry'),
    async goOn() {
      await answer('OK')
      await tap('Create Entry')
      await opened('vesk-waste-entry-scan')
    },
    has: sent('wasteEntry'),
    is: [[5, 0]],
  },
] satisfies Colleagues[]
