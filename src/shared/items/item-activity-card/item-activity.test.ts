/*
 * Checks how a history with two deliveries and no sales becomes the card's kinds, and how the age
 * of the latest delivery is computed, against a fixed clock.
 */
import { expect, test, vi } from 'vitest'
import type { PIHistory } from '@/back-end/adapters/item-history'
import { appScope } from '@/core/app-scope'
import { activityOf, hoursSinceDelivery } from './item-activity'

const received = (eventTime: string) => ({
  state: { eventTime },
  lastOnHandAdjustmentQuantity: { amount: '12' },
})

test('the latest event of each kind is drawn, in the store’s own time', () => {
  vi.useFakeTimers({ now: new Date(2027, 0, 4, 15, 0) })
  const history: PIHistory = {
    lastReceivingUnit: [received('2027-01-04T09:30:00.000Z'), received('2027-01-02T08:00:00.000')],
    noSaleDataSinceXDays: ['30'],
  }
  // From 09:30 to 15:00 is 5.5 hours. The Z does not shift the time, and the older delivery is
  // ignored.
  expect(hoursSinceDelivery(history)).toBe(5.5)
  expect(hoursSinceDelivery({})).toBeUndefined()

  appScope.isKorvoOrTallis = 'Korvo'
  const kinds = activityOf(history)
  expect(kinds).toHaveLength(7)
  const delivery = kinds.find(({ legend }) => legend === 'delivery')!
  expect(delivery.latest).toMatchObject({ date: '2027-01-04', time: '09:30:00', qty: 12 })
  expect(delivery.entries[0]!.time).toBe('Jan 4, 2027 9:30:00 AM')
  // Without a list of sales the entries are empty, but the searched days are still given.
  expect(kinds.find(({ legend }) => legend === 'sale')).toMatchObject({ days: '30', entries: [] })

  appScope.isKorvoOrTallis = 'Tallis'
  // The shelf availability scans drop out here, which leaves 6 of the 7 kinds.
  expect(activityOf(history)).toHaveLength(6)
  vi.useRealTimers()
})
