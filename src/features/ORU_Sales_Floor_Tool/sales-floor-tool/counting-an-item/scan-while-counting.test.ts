/*
 * Checks that no scan is lost while the store is slow, fails or has news from a colleague. Before
 * each test, four tissues are counted but not sent, so that scanning napkins submits them. The
 * tests hold or spoil replies to scan at awkward moments, and then compare the quantity on the
 * screen with the one pending in the store.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { hardwareKey } from '@/core/device/hardware-key'
import { scanner } from '@/core/device/scanner'
import { user } from '@/core/user'
import { answer, backEnd, enterStore, front, open, reads } from '@/tests/test-kit'
import { itemNamed } from '@/tests/test-steps'
import type { EditInventoryController } from '../edit-inventory.controller'

const tissues = '070130105159'
const napkins = '070130107890'

/**
 * Sends the labels without a pause, so later ones arrive while the first is still being handled.
 */
const scan = (...labels: string[]) =>
  labels.forEach((label) => scanner.scanReceived(label, 'LABEL-TYPE-UPCA'))

const areSent = (operation: string, times: number) =>
  vi.waitFor(() => expect(backEnd.sent(operation)).toHaveLength(times))

/**
 * Throws while no item is loaded. `vi.waitFor` in `counts` takes that as a reason to try again.
 */
const counted = () => {
  const { info, salesFloorQty } = front<typeof EditInventoryController>('edit-inventory').count!
  return [info.description, salesFloorQty]
}
const counts = (description: string, quantity: number) =>
  vi.waitFor(() => expect(counted()).toEqual([description, quantity]))

const pending = () => itemNamed('Facial Tissues').pendingSalesFloorCountQty

/** Four tissues are scanned: the first on the list, the second before the item is there. */
beforeEach(async () => {
  await enterStore({ features: ['@UA-SF-TOOL', '@UA-SF-CNT', '@UA-MULTI-SKU-COUNTS'] })
  await open('multi-sku-counts', { dept: '13' })
  await reads('Facial Tissues')
  const arrive = backEnd.hold('GetProductOffering')
  scan(tissues)
  await areSent('GetProductOffering', 1)
  scan(tissues)
  arrive()
  await counts('Facial Tissues', 2)
  scan(tissues, tissues)
  await counts('Facial Tissues', 4)
  // Forgets the requests of the preparation, so the tests count only their own.
  backEnd.requests.length = 0
})

test('the next item takes two answers, and each of its scans counts', async () => {
  let arrive = backEnd.hold('GetProductOffering', 2)
  scan(napkins)
  // The next item is looked up while the former one is read again.
  await areSent('GetProductOffering', 2)
  scan(napkins)
  arrive()
  // Must be held before the submission goes out, so that the third scan falls into it.
  arrive = backEnd.hold('workCountException')
  await areSent('workCountException', 1)
  scan(napkins)
  arrive()
  await counts('Napkins White', 3)
  scan(napkins)
  // Checked without waiting: nothing is being looked up or submitted now, so the fourth scan
  // counts at once.
  expect([counted(), pending()]).toEqual([['Napkins White', 4], 4])
  // One request read the tissues again, the other looked up the napkins. That second reply also
  // opens the napkins, without a third request.
  expect(backEnd.sent('GetProductOffering')).toHaveLength(2)

  // The bins of the napkins may have been found after their scans. Nobody is asked what these meant.
  scan(tissues)
  await vi.waitFor(() => expect(counted()[0]).toBe('Facial Tissues'))
  expect(itemNamed('Napkins White').pendingSalesFloorCountQty).toBe(4)
})

test('neither the back key nor the next associate ends the count that the next scan submits', async () => {
  const arrive = backEnd.hold('GetProductOffering', 2)
  scan(napkins)
  await areSent('GetProductOffering', 2)
  hardwareKey.keyPressed('back')
  // Starts while the replies are held and is awaited only after their release. The submission must
  // still go out in the first associate's name.
  const coming = user.updateUser({ userId: 'nextOne' })
  arrive()
  await coming
  expect([pending(), JSON.stringify(backEnd.requests)]).toEqual([4, expect.not.stringContaining('nextOne')])
})

test.each([
  ['Yes', 4],
  ['No', 7],
])(
  'a colleague has counted the former item, too: %s, and no scan of the next one is lost',
  async (button, is) => {
    // Reading the tissues again finds 7, which this associate doesn't know of, so they must
    // decide. "Yes" replaces it with their 4, "No" leaves the 7.
    itemNamed('Facial Tissues').pendingSalesFloorCountQty = 7
    scan(napkins, napkins)
    await reads(/Facial Tissues: 4\s*Pending Sales Floor Count: 7/)
    expect(await answer(button)).toBe('A colleague has worked here, too')
    await counts('Napkins White', 2)
    expect(pending()).toBe(is)
  },
)

test.each(['workCountException', 'GetProductOffering'])(
  'without an answer to %s, another try counts all scans of the next item',
  async (operation) => {
    backEnd.spoilNext({ status: 0 }, operation)
    scan(napkins, napkins)
    await reads('Not Counted')
    expect(counted()).toEqual(['Facial Tissues', 4])
    // Changed between the two tries, so the second one must read the store again and ask before it
    // replaces the 7.
    itemNamed('Facial Tissues').pendingSalesFloorCountQty = 7
    await answer('Try Again')
    await reads('Pending Sales Floor Count: 7')
    await answer('Yes')
    await counts('Napkins White', 2)
    expect(pending()).toBe(4)
  },
)
