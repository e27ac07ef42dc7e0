/*
 * Checks what the printing operations send, by running them against a simulated back end and
 * reading the bodies of the recorded requests. The first group runs once as a store device and
 * once as a personal one, and expects the same results from both. The second group follows an
 * inventory label through the two stock rules that choose its template before the print request
 * goes out. The label formats and the app scope outlive a test, so they are reset before each test
 * of the first group.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { forgetStore } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { $kvServiceManager } from '@/core/requests-under-way'
import { user as signedIn } from '@/core/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import { AisleLocationServicesPublic } from './aisle-location'
import { PrinterServicesPublic } from './printer'

const printer = '00A0F8123456'

// Label formats are kept for each store, so without forgetStore a test could get the formats of an
// earlier one. The first test switches to Tallis, hence the reset to Korvo.
beforeEach(() => {
  forgetStore()
  appScope.isKorvoOrTallis = 'Korvo'
})

describe.each(['store', 'personal'])('on a %s device', (device) => {
  beforeEach(() => {
    appScope.isBYOD = device === 'personal'
  })

  test('label formats are requested once in a store, but for each item in a club', async () => {
    const { user, store, requests } = simulatedBackEnd({ device })
    signedIn.updateUser({ userId: user.userid, siteId: user.site, countryCode: user.country })
    store.labelFormats = [{ code: 'N', description: 'SHELF', printer: '1' }]
    const formats = () => PrinterServicesPublic.GetLabelFormats({ user, itemNbr: '123456' })
    expect(await formats()).toEqual([{ code: 'N', description: 'SHELF' }])
    const asked = requests.length
    expect(requests.at(-1)!.body).not.toContain('itemNbr')
    await formats()
    // Outside Tallis the formats go through oncePerStore, so the second call adds no request.
    expect(requests).toHaveLength(asked)

    // Tallis skips oncePerStore and asks again, this time with the item number. The reply is split
    // into portable and laser labels, and the CASE entry with printer 2 lands in neither list.
    appScope.isKorvoOrTallis = 'Tallis'
    store.labelFormats.push({ code: 'A', description: 'SIGN', printer: '3' })
    store.labelFormats.push({ code: 'w', description: 'CASE', printer: '2' })
    expect(await formats()).toEqual({
      portable: [{ code: 'N', description: 'SHELF' }],
      laser: [{ code: 'A', description: 'SIGN' }],
    })
    expect(requests.at(-1)!.body).toContain('123456')
  })

  // Each row gives the item's fields, the texts that the body must contain and those it must not.
  // A UPC is sent as gtin only if there is no item number, and a place with two of its three
  // fields is left out entirely.
  test.each([
    ['an item', { itemNbr: '123456', upc: '1' }, ['123456', 'SHELF'], ['gtin', 'Modular', 'TemplateSwitch']],
    ['an item known by its UPC', { upc: '01234567890' }, ['gtin'], ['number']],
    [
      'a place on the shelf',
      { itemNbr: '123456', ModularCategory: '0092', modularSection: '0001', modularPosition: '0003' },
      ['0092', '0001', '0003'],
      [],
    ],
    ['half a place', { itemNbr: '123456', ModularCategory: '0092', modularSection: '0001' }, [], ['Modular']],
    ['a supplier’s item', { itemNbr: '123456', shouldPrintQRB: true }, ['QRB'], []],
  ])('the label of %s', async (_, item, sent, unsent) => {
    const { user, requests } = simulatedBackEnd({ device })
    // The description is not INVENTORY, so no rule is asked and TemplateSwitch stays out unless
    // shouldPrintQRB sets it.
    const label = { code: '1', description: 'SHELF', printer, labelQty: 2 }
    await PrinterServicesPublic.printShelfLabel({ user, ...label, ...item })
    const { body } = requests.at(-1)!
    for (const text of [...sent, printer]) expect(body).toContain(text)
    for (const text of unsent) expect(body).not.toContain(text)
  })

  test('a label is printed by its code, if the store offers that label', async () => {
    const { user, store, requests } = simulatedBackEnd({ device })
    store.labelFormats = [{ code: '9', description: 'INVENTORY', printer: '1' }]
    // Stock in inWhseQty makes the supplier rule answer true, which gives the template QRB
    // expected below.
    Object.assign(store.items[0]!, { inWhseQty: 1 })
    const { itemNbr, upc } = store.items[0]!
    const print = (labelType: string) =>
      PrinterServicesPublic.PrintLabel({ user, itemNbr, upc, labelType, printer })
    await print('9')
    // The store offers only code 9, so PrintLabel throws before it prints. That is why a single
    // print request is expected.
    await expect(print('N')).rejects.toThrow('"N"')
    // The pattern ignores case because PrintLabel uses a path with a capital P, while the gateway
    // path starts with a small one.
    const printed = requests.filter(({ url }) => /\/printLabel$/i.test(url)).map(({ body }) => body)
    expect(printed).toEqual([expect.stringMatching(/INVENTORY.*QRB.*amount\W+1\W/)])
  })

  test('bins, pallets and places have labels of their own', async () => {
    const { user, store } = simulatedBackEnd({ device, country: 'UK' })
    const { PrintBinLabel } = PrinterServicesPublic
    const { ALPrintPalletLabels, ALPrintLabelsForLocation } = AisleLocationServicesPublic
    const print = { user, MACAddress: printer, labelQty: 1 }
    const { sgln, zone, aisle, section } = store.sections[0]!
    await PrintBinLabel({ user, SGLN: store.bins[0]!.sgln, printer })
    await ALPrintPalletLabels({ ...print, palletID: store.pallets[0]!.id })
    await ALPrintLabelsForLocation({ ...print, sgln })
    await ALPrintLabelsForLocation({ ...print, zone, aisle, section })
    // An item's UPC in place of the printer's MAC address must make the print fail with the
    // server's own message.
    const onAnItem = ALPrintLabelsForLocation({ ...print, sgln, MACAddress: store.items[0]!.upc })
    await expect(onAnItem).rejects.toMatchObject({ errorDesc: 'Printer not attached/Invalid MacId.' })
  })

  test('signs and weighed packages go through the store’s server', async () => {
    const { user, requests } = simulatedBackEnd({ device, division: '18' })
    const sign = { itemNbr: '123456', itemDesc: 'Oats', itemUPC: '1', signType: { code: 'A', desc: '7x11' } }
    const items = [
      { ...sign, qty: 2 },
      { ...sign, qty: 100 },
    ]
    await PrinterServicesPublic.PrintLabelTallis({ user, items, printerMac: '0' })
    // Both signs travel in one request, each with its own quantity, followed by the printer "0".
    expect(requests.at(-1)!.body).toMatch(/7x11.*amount>2<.*amount>100<.*Printer><ns:id>0</)
    await PrinterServicesPublic.PrintVmlItem({
      user,
      itemNumber: '123456',
      upc: '?',
      priceChangeId: '?',
      priceChangeQuantity: 2.45,
      printerMacAdress: printer,
    })
    expect(requests.at(-1)!.body).toContain('>2.45<')
  })
})

describe('the template of an inventory label', () => {
  // Both stock quantities start at zero, so an item without changes matches neither rule and gets
  // R.
  const inventoryLabel = (changes: object = {}) => {
    appScope.isBYOD = false
    const { user, store, requests, spoilNext } = simulatedBackEnd()
    Object.assign(store.items[0]!, { inWhseQty: 0, backroomQty: 0, ...changes })
    const label = { code: '9', description: 'INVENTORY', printer, labelQty: 1 }
    const print = () =>
      PrinterServicesPublic.printShelfLabel({ user, itemNbr: store.items[0]!.itemNbr, ...label })
    return { requests, spoilNext, print }
  }

  // The number counts all requests of one print. A supplier's item needs one rule and the print,
  // which makes 2; otherwise both rules are asked first, which makes 3.
  test.each([
    ['QRB', { inWhseQty: 1 }, 2],
    ['SM', { backroomQty: 1 }, 3],
    ['R', {}, 3],
  ])('%s for an item with %j', async (template, item, calls) => {
    const { requests, print } = inventoryLabel(item)
    await print()
    expect(requests).toHaveLength(calls)
    expect(requests.at(-1)!.body).toContain(`TemplateSwitch>${template}<`)
  })

  test('the label gets a default template if the rules don’t answer, but a cancelled request ends the print', async () => {
    const { requests, spoilNext, print } = inventoryLabel({ backroomQty: 1 })
    // One failure for each rule. With backroomQty 1 the second rule would have led to SM, so R
    // shows that the default was used.
    spoilNext({ status: 500 })
    spoilNext({ status: 500 })
    await print()
    expect(requests.at(-1)!.body).toContain('TemplateSwitch>R<')

    requests.length = 0
    spoilNext('silence')
    // The expectation is attached before the cancellation, so the rejection already has a handler
    // when it comes. Awaiting print() here would block, as its request gets no answer.
    const cancelled = expect(print()).rejects.toMatchObject({ aborted: true })
    $kvServiceManager.cancelAllRequests()
    await cancelled
    // Only the supplier rule was requested: failIfCancelled rethrows, so neither the second rule
    // nor the print follows.
    expect(requests).toHaveLength(1)
  })
})
