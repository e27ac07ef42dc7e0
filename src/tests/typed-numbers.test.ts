/*
 * Types weights and prices in each market, on a device that uses the other decimal sign, and reads
 * from the requests which number was sent. An entry of forms tells how to reach a form, which
 * button sends it and where the number stands in the request. The tests type into that form, tap
 * the button and compare the field, the message and the number received.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'
import { LangSettings } from '@/core/formats/markets'
import { highestPrice } from '@/core/formats/number-formats'
import type { PlaceName } from '@/core/screens/place'
import { backEnd, choose, enterStore, open, opened, tap, told, type } from './test-kit'
import { linkPrinter, OATS, scan } from './test-steps'

/** Each market, with a device that writes numbers in another way than the associates there. */
const markets = Object.entries(LangSettings.country).map(([country, { defLang }]) => {
  // One half is written as 0,5 or 0.5, which shows the decimal sign of the market. The device gets
  // the opposite: en-US writes a point, fr-CA a comma.
  const writesComma = (0.5).toLocaleString(`${defLang.split('-')[0]}-${country}`).includes(',')
  return { country, device: writesComma ? 'en-US' : 'fr-CA' }
})

/** Opens a form for a number. */
const forms: Record<string, { begin: () => Promise<unknown>; place: PlaceName; act: string; sent: RegExp }> =
  {
    weight: {
      async begin() {
        await open('vesk-waste-entry-scan')
        await scan(OATS)
        await choose('Damaged')
      },
      place: 'vesk-waste-item-entry',
      act: 'Create Entry',
      sent: /"itemQty":([\d.]+)/,
    },
    price: {
      async begin() {
        linkPrinter()
        await open('price-changes-store-initiated-landing', { upc: OATS })
        await tap('To Put on Clearance')
      },
      place: 'price-changes-store-initiated-creation',
      act: 'Create Price Change',
      sent: /newSellPrice>([\d.]+)/,
    },
  }

/**
 * Requests that don't match add nothing to the list, so it holds just the numbers that were sent,
 * in order.
 */
const received = (sent: RegExp) => backEnd.requests.flatMap(({ body }) => sent.exec(body)?.[1] ?? [])

async function enter(typed: string) {
  const field = await vi.waitFor(
    () => document.querySelector<HTMLInputElement>('.screen:last-of-type .quantity input') ?? expect.fail(),
  )
  await type(field, typed)
  return field
}

afterEach(() => vi.restoreAllMocks())

describe.each(markets)('in $country, on a device in $device', ({ country, device }) => {
  // Kept before a test replaces the method, because the replacement calls it and would otherwise
  // call itself without end.
  const { toLocaleString } = Number.prototype

  const enterMarket = (wasPrice: number) =>
    enterStore({
      country,
      items: [{ upc: OATS, retail: wasPrice, wasPrice, markdown: { variableWeight: true } }],
      pendingPriceChanges: [],
    })

  test.each(Object.keys(forms))('a %s is sent as typed, or refused', async (name) => {
    vi.spyOn(Number.prototype, 'toLocaleString').mockImplementation(function (this: number, ...how) {
      // Only calls that name no locale get the device's one, as in a real browser. A locale that
      // the app passes stays in force.
      return toLocaleString.call(this, how[0] ?? device, how[1])
    })
    const { begin, place, act, sent } = forms[name]!
    for (const typed of ['12,35', '12.35']) {
      await enterMarket(100)
      await begin()
      await opened(place)
      // 1.500 may mean one and a half or fifteen hundred, so it is refused rather than guessed.
      // The field shows commas as points, and the message repeats what the field shows.
      for (const [unclear, shown] of [
        ['1.500', '1.500'],
        ['1,500', '1.500'],
        ['1.250,5', '1.250.5'],
        ['1,250.5', '1.250.5'],
        ['1234567890', '1234567890'],
      ] as const) {
        const field = await enter(unclear)
        await tap(act)
        expect([field.value, told()]).toEqual([shown, expect.stringContaining(`: ${shown}`)])
      }
      await enter(typed)
      await tap(act)
      // The store is new in each round, so a single 12.35 also proves that none of the five
      // refused entries was sent.
      await expect.poll(() => received(sent)).toEqual(['12.35'])
    }
  })

  test('a price may have as many digits as prices have there', async () => {
    await enterMarket(highestPrice())
    const { begin, place, act, sent } = forms.price!
    await begin()
    await opened(place)
    // The limit depends on the market that was just entered. Above a million the test types eight
    // digits, otherwise five, and 24999 has to arrive as 24999.00.
    const long = highestPrice() > 1_000_000 ? '12499900' : '24999'
    await enter(long)
    await tap(act)
    await expect.poll(() => received(sent)).toEqual([`${long}.00`])
  })
})
