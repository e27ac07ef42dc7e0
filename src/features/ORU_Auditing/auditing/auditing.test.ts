/*
 * Runs the auditing screens against a simulated back end, from finding a bin to recording or
 * giving up its count. Tests act through taps, scans and dialog answers, then compare what the
 * screen shows with the requests sent and with the simulated store's data. The second group shares
 * `start`, which opens an audit of the third bin, and `list`, which scans items into it. Many
 * tests spoil or hold back a reply to show what is left of the count and the audit afterwards.
 */
import { nextTick } from 'vue'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { takeInHand } from '@/shared/bins/bin-selection'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { soapReply } from '../../../../simulator/back-end/soap'
import type { AuditingMainController } from './auditing-main.controller'

const OATS = '01234567890'
const NOODLES = '07092010378'
/**
 * The error is in the body of the reply; the first test expects it to be told like a bin that
 * doesn't exist.
 */
const NO_MATCH =
  '<Envelope><Body><getBinListResponse><error><code>500</code><success>false</success></error></getBinListResponse></Body></Envelope>'
const DEPARTMENTS = 'sales-floor-tool.activities-dept-list'
const bodies = (operation: string) => backEnd.sent(operation).map(({ body }) => body)

describe('finding a bin to audit', () => {
  // Submits the text through the search bar's own functions, then gives Vue a turn to react.
  async function type(typed: string) {
    await tap('Search')
    const bar = $kvSearchBar.getSearchBarInfo().searchBar!
    bar.change(typed)
    bar.submit()
    await nextTick()
  }

  test('choosing a department lists its bins, and scanning a bin label opens the bin', async () => {
    await enterStore()
    await open('auditingDepts')
    await reads(/All Departments\s*5 1 Dairy\s*1/)
    await tap('92 Dry Goods1')
    await opened('auditingBins', { deptNbr: '92' })
    await reads('001/001/003')
    // The tapped department must arrive as a list of one with `allDepts` false.
    expect(bodies('getDeptBinAuditSummary')).toEqual([
      expect.stringMatching(/allDepts>false<.*<deptList><deptNbr>92<\/deptNbr><\/deptList><\/ns:deptList>/),
    ])
    // In the default store a tap on a bin only asks for its label to be scanned; the test with
    // other stores below shows where a tap is enough.
    await tap('001/001/003Case - Backroom')
    expect(told()).toBe('Please scan bin label to CAP')
    broadcast('scanned', '012345678905')
    expect(told()).toBe(' is not a valid bin.')
    broadcast('scanned', 'B009009009')
    // The UPC was refused at once, whereas a well-formed bin label is looked up in the back end
    // first.
    await vi.waitFor(() => expect(backEnd.sent('getBinList')).toHaveLength(1))
    await type('9/9/9')
    // The two blanks come from the controller, which adds one after the typed number, and from the
    // message, which begins with one.
    await vi.waitFor(() => expect(told()).toBe('9/9/9  is not a valid bin.'))
    backEnd.spoilNext({ body: NO_MATCH }, 'getBinList')
    await type('8/8/8')
    await vi.waitFor(() => expect(told()).toBe('8/8/8  is not a valid bin.'))
    broadcast('scanned', 'B001001003')
    await opened('auditingMain', { sgln: backEnd.store.bins[2]!.sgln })
  })

  test('the list follows the department filter, and an empty list of bins leads back', async () => {
    await enterStore()
    $kvFilter.setSelection(['92'])
    await open('auditingDepts')
    await reads(/Dept 92.*Filtered Departments\s*1/)
    // Without reasons for an audit the bins drop out of the summary, so the bin list comes back
    // empty and its controller goes back.
    backEnd.store.bins.forEach((bin) => (bin.capReasons = []))
    await tap('Filtered Departments1')
    await vi.waitFor(() => expect(backEnd.sent('getDeptBinAuditSummary')).toHaveLength(1))
    await opened('auditingDepts')
    // The count has fallen from 1 to 0, so the departments were asked for again and not shown from
    // a former visit.
    await reads(/Filtered Departments\s*0/)
  })

  // '1/1' is only part of a bin number, so it leads to a choice of bins instead of straight to
  // one.
  test.each([
    ['abroad', { country: 'MX' }],
    ['in a club', { division: '18' }],
  ])('a typed bin number leads to a list; %s a tap opens the bin', async (_, store) => {
    await enterStore(store)
    await open('auditingDepts')
    await type('1/1')
    await opened('binListSearch')
    await tap(/^001\/001\/002/)
    await opened('auditingMain', { sgln: backEnd.store.bins[1]!.sgln })
    await tap('More')
    await tap('Print Bin Label')
    await opened('printer-setup', { labelContext: 'bin' })
  })
})

describe('auditing a bin', () => {
  // Set by `start`; `list` and `listed` read it, so they work only after that.
  let vm: ReturnType<typeof front<typeof AuditingMainController>>

  // Opens the departments first, so that there is a screen to go back to. The bin must be taken in
  // hand before the counting screen opens, because its controller reads it during setup and leaves
  // if its `sgln` differs from the parameter. Waiting for `hasFailed` too lets tests with a
  // refused or cancelled start go on.
  async function start() {
    await open('auditingDepts')
    const { sgln } = backEnd.store.bins[2]!
    takeInHand({ bin: '001/001/003', sgln })
    vm = await open<typeof AuditingMainController>('auditingMain', { sgln })
    await vi.waitFor(() => expect(vm.audit.isOpen || vm.audit.hasFailed).toBe(true))
  }

  beforeEach(() => enterStore())

  // Scans one item at a time. An accepted scan puts a new object at the head of the list, even
  // when the item is already listed, so a changed first entry shows that the lookup is done.
  async function list(...upcs: string[]) {
    for (const upc of upcs) {
      const former = vm.itemList[0]
      broadcast('scanned', upc)
      await vi.waitFor(() => expect(vm.itemList[0]).not.toBe(former))
    }
  }

  // What the screen has counted; `held` below reads what the simulated store has on record for the
  // bin.
  const listed = () => vm.itemList.map(({ item }) => [item.description, item.displayQuantity])
  const held = () => backEnd.store.bins[2]!.items.map(({ upc, quantity }) => [upc, quantity])

  test('finalizing records the counted items and removes all others from the bin', async () => {
    await start()
    expect(bodies('beginAudit')).toEqual([expect.not.stringContaining('mode')])
    // One scan of the noodles counts 24, so two give 48. The oats, scanned once, keep the quantity
    // '12' as text.
    await list(OATS, NOODLES, NOODLES)
    expect(listed()).toEqual([
      ['Mac & Cheese', 48],
      ['Rolled Oats Wholegrain', '12'],
    ])
    const [field] = document.querySelectorAll<HTMLInputElement>('.item-list input, .swipe-row input')
    // Replaces characters 0 to 2, the whole '48', with '12.5'.
    await edit(field!, '12.5', 0, 2)
    // A count of 12.5 pieces is refused, and a further scan doesn't add to it.
    broadcast('scanned', NOODLES)
    await vi.waitFor(() => expect(told()).toBe('Invalid Quantity: 12.5\nPieces are whole numbers'))
    // The scan has already caused the same message, so the old one is cleared to prove that
    // "Finalize" tells it again.
    toasts.length = 0
    await tap('Finalize')
    await vi.waitFor(() =>
      expect([told(), field!.value]).toEqual(['Invalid Quantity: 12.5\nPieces are whole numbers', '12.5']),
    )
    await edit(field!, '12', 0, 4)
    await tap('Finalize')
    expect(await answer('Yes')).toBe('Finalize')
    await opened('auditingDepts')
    // The record replaces the content of the bin, so nothing but the two counted items remains.
    expect(held()).toEqual([
      [NOODLES, 12],
      [OATS, 12],
    ])
  })

  test('a bin that another associate is auditing is refused with the back end’s message', async () => {
    const { sgln } = backEnd.store.bins[2]!
    // With a colleague's audit on record, the back end refuses to begin another one for the bin.
    backEnd.store.binAudits.push({ sgln, userId: 'b0other', auditStartTime: '1' })
    await start()
    await reads('The audit is in progress by b0other')
    await answer('OK')
    await opened('auditingDepts')
  })

  test('an audit cancelled while it begins takes no scans, and "Try Again" begins it', async () => {
    backEnd.spoilNext('silence', 'beginAudit')
    const started = start()
    await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(1))
    // Ends the wait for the reply, which lets `start` finish by way of `hasFailed`.
    cancelPendingServiceCalls(true)
    await started
    broadcast('scanned', OATS)
    // `find` stops before the lookup because the audit isn't open.
    expect(backEnd.sent('getItemInformationForBin')).toEqual([])
    // Ending the wait was the associate's own choice, so it isn't presented as an error.
    expect(document.querySelector('[role=alert]')).toBeNull()
    expect(textInSight()).not.toMatch(/error/i)
    await tap('Try Again')
    await vi.waitFor(() => expect(vm.audit.isOpen).toBe(true))
    await list(OATS)
  })

  test('leaving with items listed always asks whether to record them', async () => {
    await start()
    await list(OATS)
    // A count of 0 fails `areCounted`, so answering "Yes" records nothing and the associate stays
    // on the screen.
    vm.itemList[0]!.item.displayQuantity = '0'
    void screens.back()
    expect(await answer('Yes')).toBe('Bin')
    await reads('Please enter a quantity greater than zero')
    await answer('OK')
    expect(backEnd.sent('finalizeAudit')).toEqual([])

    vm.itemList[0]!.item.displayQuantity = '5'
    backEnd.spoilNext({ status: 500 }, 'finalizeAudit')
    void screens.back()
    await answer('Yes')
    await reads('An error occurred while adding the item to the bin')
    await answer('OK')
    // The failed record has kept the list with its corrected quantity.
    expect(listed()).toEqual([['Rolled Oats Wholegrain', '5']])

    // This scan adds 12 to the 5 already counted, which makes the 17 recorded below.
    await list(OATS)
    // Starting another task is also a way of leaving, and must raise the same question.
    void $stateLoader.go(DEPARTMENTS, {}, { startsTask: true })
    expect(await answer('Yes')).toBe('Bin')
    await opened(DEPARTMENTS)
    expect(held()).toEqual([[OATS, 17]])
    // Going back skips the finished count and lands on the departments.
    await screens.back()
    await opened('auditingDepts')
  })

  test('the question on leaving warns of items that would leave the bin because they were not scanned', async () => {
    // The books hold two items and only the oats get scanned, so recording would take the noodles
    // out of the bin.
    backEnd.store.bins[2]!.items = [OATS, NOODLES].map((upc) => ({ upc, quantity: 12, pickQuantity: 0 }))
    await start()
    await list(OATS)
    void screens.back()
    await reads(
      'not been binned. Items there now, by the books: 2. What you have not scanned leaves the bin. Would you like',
    )
    // Closes the question without a choice, which keeps the associate on the screen with the list
    // intact.
    broadcast('backKeyPressedModal')
    // Now both items on the books are counted, so the warning about the rest must be gone.
    await list(NOODLES)
    void screens.back()
    await reads('not been binned. Would you like')
  })

  test('the associate can leave even if the back end fails to cancel the audit', async () => {
    await start()
    await list(OATS)
    // `giveUp` must still succeed after this failure, otherwise the associate would be caught on
    // the screen.
    backEnd.spoilNext({ status: 500 }, 'cancelAudit')
    await tap('Cancel')
    expect(await answer('Yes')).toBe('Cancel')
    await reads('An error occurred while canceling the audit')
    await answer('OK')
    await opened('auditingDepts')
    // The app cancels the audit again later, so that others can count the bin.
    await vi.waitFor(() => expect(backEnd.store.binAudits).toEqual([]))
    // Giving up must not record the count, even when the cancellation itself fails.
    expect(backEnd.sent('finalizeAudit')).toEqual([])
  })

  test('leaving asks about the listed items even if somebody else has taken the audit over', async () => {
    await start()
    await list(OATS)
    // Changes the owner of the running audit behind the app's back.
    Object.assign(backEnd.store.binAudits[0]!, { userId: 'b0other', auditStartTime: '1' })
    // The second attempt is needed to learn the reason: the first gets just the general message,
    // the next names the colleague.
    for (const whyNot of ['An error occurred while adding the item', 'The audit is in progress by b0other']) {
      await tap('Finalize')
      await answer('Yes')
      await reads(whyNot)
      await answer('OK')
    }
    void screens.back()
    expect(await answer('No')).toBe('Bin')
    await opened('auditingDepts')
    // The audit left over is the colleague's; giving up one's own count must not cancel it.
    expect(backEnd.store.binAudits).toHaveLength(1)
  })

  test('scans are ignored while the audit is being recorded', async () => {
    await start()
    await list(OATS)
    backEnd.spoilNext('silence', 'finalizeAudit')
    await tap('Finalize')
    await answer('Yes')
    await vi.waitFor(() => expect(backEnd.sent('finalizeAudit')).toHaveLength(1))
    // Listing the oats has already caused a lookup, so the number is taken here and compared after
    // the scan.
    const lookups = backEnd.sent('getItemInformationForBin').length
    scanner.scanReceived(`${NOODLES}9`, 'LABEL-TYPE-UPCA')
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch('001/001/003: this may have been recorded'))
    // The audit isn't open for scans while its record request is under way, so the scan has led to
    // no lookup.
    expect(backEnd.sent('getItemInformationForBin')).toHaveLength(lookups)
    expect(listed()).toHaveLength(1)
  })

  describe('after a record request without a reply', () => {
    const finalize = async () => {
      await tap('Finalize')
      await answer('Yes')
    }

    // Leaves the tests in this group with 12 oats recorded in the store but no reply to the app,
    // so the app can't tell whether the request worked.
    beforeEach(async () => {
      await start()
      await list(OATS)
      backEnd.spoilNext('unanswered', 'finalizeAudit')
      await finalize()
      await vi.waitFor(() => expect(backEnd.sent('finalizeAudit')).toHaveLength(1))
      cancelPendingServiceCalls(true)
      await vi.waitFor(() => expect(told()).toMatch('may have been recorded'))
    })

    test('finalizing begins a new audit, so that a corrected count is recorded', async () => {
      // The store already has 12. Seeing 11 afterwards proves that the correction was really sent
      // and not taken as already done.
      vm.itemList[0]!.item.displayQuantity = '11'
      await finalize()
      await opened('auditingDepts')
      expect(held()).toEqual([[OATS, 11]])
    })

    // A count that has been recorded isn't undone by cancelling: the 12 oats stay, while no audit
    // remains open.
    test('cancelling keeps the recorded count and frees the bin', async () => {
      await tap('Cancel')
      await reads('001/001/003: this may have been recorded. Are you sure you want to cancel?')
      await answer('Yes')
      await opened('auditingDepts')
      expect([held(), backEnd.store.binAudits]).toEqual([[[OATS, 12]], []])
    })
  })

  test('finalizing an empty list asks before it empties the bin', async () => {
    await start()
    await tap('Finalize')
    // `areCounted` lets the empty list through, and `askToDump` is the question that protects the
    // bin from being emptied by accident.
    expect(await answer('CANCEL')).toBe('Dump Bin')
    expect(backEnd.sent('finalizeAudit')).toEqual([])
    await tap('Finalize')
    await answer('DUMP')
    await opened('auditingDepts')
    expect(held()).toEqual([])
  })

  // Without a reply the app can't know whether the audit has begun, so it must send a cancellation
  // in both cases.
  test.each(['silence', 'unanswered'] as const)(
    'cancelling while the audit begins frees the bin (%s)',
    async (spoiled) => {
      backEnd.spoilNext(spoiled, 'beginAudit')
      const started = start()
      await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(1))
      cancelPendingServiceCalls(true)
      await started
      await screens.back()
      await vi.waitFor(() => expect(backEnd.sent('cancelAudit')).toHaveLength(1))
      await vi.waitFor(() => expect(backEnd.store.binAudits).toEqual([]))
    },
  )

  test('"Cancel" records no count while the app still waits to learn what the bin held', async () => {
    // `hold` keeps the reply back until the returned function is called.
    const reply = backEnd.hold('getBinList')
    await start()
    await tap('Finalize')
    await answer('DUMP')
    // The page has a "Cancel" of its own, so the search is limited to the waiting overlay.
    await tap('Cancel', document.querySelector('.waiting')!)
    reply()
    // The count stays open, so the next tap asks again.
    await tap('Finalize')
    expect(await answer('CANCEL')).toBe('Dump Bin')
    // A request that must not be sent can't be waited for, so several turns of the event loop give
    // it the chance to appear.
    for (let turn = 0; turn < 9; turn++) await new Promise((resolve) => setTimeout(resolve))
    expect(backEnd.sent('finalizeAudit')).toEqual([])
  })

  test('items in a club can’t be moved, because only whole pallets are moved there', async () => {
    await enterStore({ division: '18' })
    await start()
    await list(OATS)
    // The item does lie in another bin, so the missing "Move Item" below is due to the club and
    // not to the item.
    expect(vm.itemList[0]!.inAnotherBinInd).toBe('true')
    vm.actions(vm.itemList[0]!)[0]!.onTap()
    await reads('Remove')
    expect(textInSight()).not.toContain('Move Item')
  })

  test('a scanned bin label is not taken for an item, and reminds of items that aren’t saved yet', async () => {
    await start()
    // The list is still empty here, so the label only gets a message; with the oats listed, the
    // same label raises a dialog about the bin.
    broadcast('scanned', 'B001001001')
    await vi.waitFor(() => expect(told()).toBe('Please scan or enter a valid UPC'))
    expect(backEnd.sent('getItemInformationForBin')).toEqual([])
    await list(OATS)
    broadcast('scanned', 'B001001001')
    expect(await answer('OK')).toBe('001/001/003')
  })

  test('a pick reduces the counted quantity, and the item stays listed with the rest', async () => {
    await start()
    await list(NOODLES, OATS)
    const pick = async (quantity: string) => {
      // Items carry their UPC as a number, without the leading zero, so the constant is converted
      // before comparing. The third action is the pick.
      vm.actions(vm.itemList.find(({ item }) => item.upc === Number(NOODLES))!)[2]!.onTap()
      const field = await vi.waitFor(
        () => document.querySelector<HTMLInputElement>('.dialog input') ?? expect.fail('no popup'),
      )
      await edit(field, quantity, 0, field.value.length)
      await answer('Pick')
    }
    // The failed pick takes nothing off the count and leaves its popup open, so "Pick" can be
    // tapped again. Then 24 less 6 leaves 18.
    backEnd.spoilNext({ status: 500 }, 'workUserPick')
    await pick('6')
    await reads('An error occurred while trying to work the pick.')
    await answer('OK')
    await answer('Pick')
    await vi.waitFor(() => expect(told()).toBe('Partial pick successful'))
    expect(listed()).toEqual([
      ['Mac & Cheese', 18],
      ['Rolled Oats Wholegrain', '12'],
    ])
    // The reply need not tell how much is left.
    backEnd.spoilNext(soapReply({ done: {} }), 'workUserPick')
    // The app has to work out the rest itself: 18 less 6 is 12.
    await pick('6')
    await vi.waitFor(() => expect(listed()[0]).toEqual(['Mac & Cheese', 12]))
    backEnd.spoilNext('silence', 'workUserPick')
    await pick('12')
    // Four requests in all: the failed one, its repetition, the second pick of 6 and this pick of
    // 12.
    await vi.waitFor(() => expect(backEnd.sent('workUserPick')).toHaveLength(4))
    cancelPendingServiceCalls(true)
    // Without a reply nobody knows how much is left, so the item must be counted again.
    await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull())
    expect([told(), listed()[0]]).toEqual([
      expect.stringMatching('12 Mac & Cheese out of 001/001/003: this may have been recorded'),
      ['Mac & Cheese', undefined],
    ])
    // The undefined quantity counts as 0, so the audit can't be finalized until the item is
    // counted again.
    await tap('Finalize')
    await reads('Please enter a quantity greater than zero')
  })

  test('leaving without items cancels the audit, even if it begins only after that', async () => {
    // Hides the outer `held`: this one gives the open audits, not the content of the bin.
    const held = () => backEnd.store.binAudits
    await start()
    expect(held()).toHaveLength(1)
    await screens.back()
    await vi.waitFor(() => expect(held()).toEqual([]))

    const begin = backEnd.hold('beginAudit')
    // Not awaited, because `start` waits for the audit to open and its reply is being held back.
    void start()
    await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(2))
    await screens.back()
    // Leaving may already have sent a cancellation, so the number is taken before the reply
    // arrives; one more must follow it, since the audit exists only from then on.
    const givenUp = backEnd.sent('cancelAudit').length
    begin()
    await vi.waitFor(() => expect(backEnd.sent('cancelAudit')).toHaveLength(givenUp + 1))
    expect(held()).toEqual([])
  })

  test('handing the device over cancels the audit first, even if it is just beginning', async () => {
    await start()
    await list(OATS)
    // An audit left open would keep the next associate from counting the bin.
    await handOverDuring('cancelAudit')
    expect(backEnd.store.binAudits).toEqual([])

    await enterStore()
    await handOverDuring('beginAudit', () => void start())
    expect([backEnd.sent('cancelAudit').length, backEnd.store.binAudits]).toEqual([1, []])
  })

  // A count on its way to the back end is not cancelled: the 12 oats arrive, and no cancellation
  // is sent.
  test('handing the device over during a record request lets the request finish', async () => {
    await start()
    await list(OATS)
    await handOverDuring('finalizeAudit', async () => {
      await tap('Finalize')
      await answer('Yes')
    })
    expect([held(), backEnd.sent('cancelAudit')]).toEqual([[[OATS, 12]], []])
  })

  test('an item can be removed from the list, or moved to another bin', async () => {
    // The books say 24 while the scan counts 12, which lets the request below show that the move
    // uses the counted quantity.
    backEnd.store.bins[2]!.items = [{ upc: OATS, quantity: 24, pickQuantity: 0 }]
    await start()
    await list(OATS, NOODLES)
    const more = async (button: string) => {
      // The first entry is the item scanned last, so "Remove" takes the noodles and "Move Item"
      // then meets the oats.
      vm.actions(vm.itemList[0]!)[0]!.onTap()
      await tap(button)
    }
    await more('Remove')
    expect(listed()).toEqual([['Rolled Oats Wholegrain', '12']])
    await more('Move Item')
    await opened('moveItemBinList')
    broadcast('scanned', 'B001001001')
    await opened('auditingMain')
    await vi.waitFor(() => expect(told()).toBe('Item moved successfully'))
    // The moved item leaves the count as well, otherwise finalizing would put it back into this
    // bin.
    expect(listed()).toEqual([])
    expect(held()).toEqual([])
    expect(bodies('binItem')).toEqual([expect.stringContaining('<ns:binningQty>12<')])
    // Coming back from the choice of a bin has continued the same audit and not begun a second
    // one.
    expect(backEnd.sent('beginAudit')).toHaveLength(1)
  })
})
