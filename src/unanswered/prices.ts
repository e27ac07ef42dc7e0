/*
 * Activates one price change out of three and loses the reply; the list must then show two, and
 * the store must no longer have that change pending.
 */
import { backEnd, open, reads, tap } from '../test-kit'
import { itemNamed, scan } from '../test-steps'
import type { Unanswered } from './unanswered'

export default [
  {
    job: 'Price change: Activate',
    async send() {
      await open('price-changes-clearance-tool-activities')
      // SHELF LABEL and the printer come up twice, before the items are listed and again after
      // Activate.
      for (const then of ['3 Items', '']) {
        await reads('SHELF LABEL')
        // The choice can be a label or an element with the radio role.
        const labels = [...document.querySelectorAll<HTMLElement>('label, [role=radio]')]
        const label = labels.find(({ textContent }) => textContent!.includes('SHELF LABEL'))!
        ;(label.querySelector('input') ?? label).click()
        await scan('00A0F8123456')
        await tap('Next')
        if (!then) break
        await reads(then)
        await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
        await tap('Activate')
      }
    },
    screen: 'price-changes-clearance-tool-activities',
    operation: 'activatePriceChange',
    reads: '2 Items',
    has: () => backEnd.store.pendingPriceChanges.some(({ upc }) => upc === itemNamed('Teddy Bear').upc),
    is: false,
  },
] satisfies Unanswered[]
