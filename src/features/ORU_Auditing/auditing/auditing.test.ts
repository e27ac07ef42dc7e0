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
} from '@/test-kit'
import type { AuditingMainController } from './auditing-main.controller'

const OATS = '01234567890'
const NOODLES = '07092010378'
const NO_MATCH =
  '<Envelope><Body><getBinListResponse><error><code>500</code><success>false</success></error></getBinListResponse></Body></Envelope>'
const DEPARTMENTS = 'sales-floor-tool.activities-dept-list'
const bodies = (operation: string) => backEnd.sent(operation).map(({ body }) => body)

describe('the way to a bin', () => {
  async function type(typed: string) {
    await tap('Search')
    const bar = $kvSearchBar.getSearchBarInfo().searchBar!
    bar.change(typed)
    bar.submit()
    await nextTick()
  }

  test('leads through a department; a scan of the label opens it', async () => {
    await enterStore()
    await open('auditingDepts')
    await reads(/All Departments\s*5 1 Dairy\s*1/)
    await tap('92 Dry Goods1')
    await opened('auditingBins', { deptNbr: '92' })
    await reads('001/001/003')
    expect(bodies('getDeptBinAuditSummary')).toEqual([
      expect.stringMatching(/allDepts>false<.*<deptList><deptNbr>92<\/deptNbr><\/deptList><\/ns:deptList>/),
    ])
    await tap('001/001/003Case - Backroom')
    expect(told()).toBe('Please scan bin label to CAP')
    broadcast('scanned', '012345678905')
    expect(told()).toBe(' is not a valid bin.')
    broadcast('scanned', 'B009009009')
    await vi.waitFor(() => expect(backEnd.sent('getBinList')).toHaveLength(1))
    await type('9/9/9')
    await vi.waitFor(() => expect(told()).toBe('9/9/9  is not a valid bin.'))
    backEnd.spoilNext({ body: NO_MATCH }, 'getBinList')
    await type('8/8/8')
    await vi.waitFor(() => expect(told()).toBe('8/8/8  is not a valid bin.'))
    broadcast('scanned', 'B001001003')
    await opened('auditingMain', { sgln: backEnd.store.bins[2]!.sgln })
  })

  test('follows the departments that were chosen elsewhere, and ends where none waits', async () => {
    await enterStore()
    $kvFilter.setSelection(['92'])
    await open('auditingDepts')
    await reads(/Dept 92.*Filtered Departments\s*1/)
    backEnd.store.bins.forEach((bin) => (bin.capReasons = []))
    await tap('Filtered Departments1')
    await vi.waitFor(() => expect(backEnd.sent('getDeptBinAuditSummary')).toHaveLength(1))
    await opened('auditingDepts')
    await reads(/Filtered Departments\s*0/)
  })

  test.each([
    ['abroad', { country: 'MX' }],
    ['in a club', { division: '18' }],
  ])('leads through a list where the bin is typed; %s a tap opens it', async (_, store) => {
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

describe('an audit', () => {
  let vm: ReturnType<typeof front<typeof AuditingMainController>>

  async function start() {
    await open('auditingDepts')
    const { sgln } = backEnd.store.bins[2]!
    takeInHand({ bin: '001/001/003', sgln })
    vm = await open<typeof AuditingMainController>('auditingMain', { sgln })
    await vi.waitFor(() => expect(vm.audit.isOpen || vm.audit.hasFailed).toBe(true))
  }

  beforeEach(() => enterStore())

  async function list(...upcs: string[]) {
    for (const upc of upcs) {
      const former = vm.itemList[0]
      broadcast('scanned', upc)
      await vi.waitFor(() => expect(vm.itemList[0]).not.toBe(former))
    }
  }

  const listed = () => vm.itemList.map(({ item }) => [item.description, item.displayQuantity])
  const held = () => backEnd.store.bins[2]!.items.map(({ upc, quantity }) => [upc, quantity])

  test('records what was counted, and nothing else is in the bin then', async () => {
    await start()
    expect(bodies('beginAudit')).toEqual([expect.not.stringContaining('mode')])
    await list(OATS, NOODLES, NOODLES)
    expect(listed()).toEqual([
      ['Mac & Cheese', 48],
      ['Rolled Oats Wholegrain', '12'],
    ])
    const [field] = document.querySelectorAll<HTMLInputElement>('.item-list input, .swipe-row input')
    await edit(field!, '12.5', 0, 2)
    // No part of a piece is counted, and nothing is counted on from it.
    broadcast('scanned', NOODLES)
    await vi.waitFor(() => expect(told()).toBe('Invalid Quantity: 12.5'))
    toasts.length = 0
    await tap('Finalize')
    expect([told(), field!.value]).toEqual(['Invalid Quantity: 12.5', '12.5'])
    await edit(field!, '12', 0, 4)
    await tap('Finalize')
    expect(await answer('Yes')).toBe('Finalize')
    await opened('auditingDepts')
    expect(held()).toEqual([
      [NOODLES, 12],
      [OATS, 12],
    ])
  })

  test('that another associate is at is refused in the back end’s words', async () => {
    const { sgln } = backEnd.store.bins[2]!
    backEnd.store.binAudits.push({ sgln, userId: 'b0other', auditStartTime: '1' })
    await start()
    await reads('The audit is in progress by b0other')
    await answer('OK')
    await opened('auditingDepts')
  })

  test('that was given up before it began takes no items, and begins when the associate wants it', async () => {
    backEnd.spoilNext('silence', 'beginAudit')
    const started = start()
    await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await started
    broadcast('scanned', OATS)
    expect(backEnd.sent('getItemInformationForBin')).toEqual([])
    expect(document.querySelector('[role=alert]')).toBeNull()
    expect(textInSight()).not.toMatch(/error/i)
    await tap('Try Again')
    await vi.waitFor(() => expect(vm.audit.isOpen).toBe(true))
    await list(OATS)
  })

  test('is never left unasked with items, until they are recorded or given up', async () => {
    await start()
    await list(OATS)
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
    expect(listed()).toEqual([['Rolled Oats Wholegrain', '5']])

    await list(OATS)
    void $stateLoader.go(DEPARTMENTS, {}, { startsTask: true })
    expect(await answer('Yes')).toBe('Bin')
    await opened(DEPARTMENTS)
    expect(held()).toEqual([[OATS, 17]])
    await screens.back()
    await opened('auditingDepts')
  })

  test('that the back end does not give up holds nobody who is done with it', async () => {
    await start()
    await list(OATS)
    backEnd.spoilNext({ status: 500 }, 'cancelAudit')
    await tap('Cancel')
    expect(await answer('Yes')).toBe('Cancel')
    await reads('An error occurred while canceling the audit')
    await answer('OK')
    await opened('auditingDepts')
    // Others can count the bin all the same.
    await vi.waitFor(() => expect(backEnd.store.binAudits).toEqual([]))
    expect(backEnd.sent('finalizeAudit')).toEqual([])
  })

  test('that somebody else has taken over is not lost unasked either', async () => {
    await start()
    await list(OATS)
    Object.assign(backEnd.store.binAudits[0]!, { userId: 'b0other', auditStartTime: '1' })
    for (const whyNot of ['An error occurred while adding the item', 'The audit is in progress by b0other']) {
      await tap('Finalize')
      await answer('Yes')
      await reads(whyNot)
      await answer('OK')
    }
    void screens.back()
    expect(await answer('No')).toBe('Bin')
    await opened('auditingDepts')
    expect(backEnd.store.binAudits).toHaveLength(1)
  })

  test('takes no scans while it is recorded', async () => {
    await start()
    await list(OATS)
    backEnd.spoilNext('silence', 'finalizeAudit')
    await tap('Finalize')
    await answer('Yes')
    await vi.waitFor(() => expect(backEnd.sent('finalizeAudit')).toHaveLength(1))
    scanner.scanReceived(`${NOODLES}9`, 'LABEL-TYPE-UPCA')
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch('001/001/003: this may have been recorded'))
    expect(backEnd.sent('getItemInformationForBin')).toHaveLength(1)
    expect(listed()).toHaveLength(1)
  })

  describe('that was recorded without an answer', () => {
    const finalize = async () => {
      await tap('Finalize')
      await answer('Yes')
    }

    beforeEach(async () => {
      await start()
      await list(OATS)
      backEnd.spoilNext('unanswered', 'finalizeAudit')
      await finalize()
      await vi.waitFor(() => expect(backEnd.sent('finalizeAudit')).toHaveLength(1))
      cancelPendingServiceCalls(true)
      await vi.waitFor(() => expect(told()).toMatch('may have been recorded'))
    })

    test('is begun anew, so that a corrected count still counts', async () => {
      vm.itemList[0]!.item.displayQuantity = '11'
      await finalize()
      await opened('auditingDepts')
      expect(held()).toEqual([[OATS, 11]])
    })

    test('stands when the associate cancels, and the bin is free', async () => {
      await tap('Cancel')
      await answer('Yes')
      await opened('auditingDepts')
      expect([held(), backEnd.store.binAudits]).toEqual([[[OATS, 12]], []])
    })
  })

  test('of nothing empties the bin only if that is meant', async () => {
    await start()
    await tap('Finalize')
    expect(await answer('CANCEL')).toBe('Dump Bin')
    expect(backEnd.sent('finalizeAudit')).toEqual([])
    await tap('Finalize')
    await answer('DUMP')
    await opened('auditingDepts')
    expect(held()).toEqual([])
  })

  test.each(['silence', 'unanswered'] as const)(
    'that was given up while it began is given back (%s)',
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

  test('in a club offers no move, which is for whole pallets', async () => {
    await enterStore({ division: '18' })
    await start()
    await list(OATS)
    expect(vm.itemList[0]!.inAnotherBinInd).toBe('true')
    vm.actions(vm.itemList[0]!)[0]!.onTap()
    await reads('Remove')
    expect(textInSight()).not.toContain('Move Item')
  })

  test('takes no label of a bin for an item', async () => {
    await start()
    broadcast('scanned', 'B001001001')
    await vi.waitFor(() => expect(told()).toBe('Please scan or enter a valid UPC'))
    expect(backEnd.sent('getItemInformationForBin')).toEqual([])
  })

  test('an item is picked from what was counted, and stays with what is left', async () => {
    await start()
    await list(NOODLES, OATS)
    const pick = async (quantity: string) => {
      vm.actions(vm.itemList.find(({ item }) => item.upc === Number(NOODLES))!)[2]!.onTap()
      const field = await vi.waitFor(
        () => document.querySelector<HTMLInputElement>('.dialog input') ?? expect.fail('no popup'),
      )
      await edit(field, quantity, 0, field.value.length)
      await answer('Pick')
    }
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
    backEnd.spoilNext('silence', 'workUserPick')
    await pick('18')
    await vi.waitFor(() => expect(backEnd.sent('workUserPick')).toHaveLength(3))
    cancelPendingServiceCalls(true)
    // Nobody knows what is left, so it is to be counted anew.
    await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull())
    expect([told(), listed()[0]]).toEqual([
      expect.stringMatching('18 Mac & Cheese out of 001/001/003: this may have been recorded'),
      ['Mac & Cheese', undefined],
    ])
    await tap('Finalize')
    await reads('Please enter a quantity greater than zero')
  })

  test('that is left without items is given up, also when it begins only then', async () => {
    const held = () => backEnd.store.binAudits
    await start()
    expect(held()).toHaveLength(1)
    await screens.back()
    await vi.waitFor(() => expect(held()).toEqual([]))

    let begin = () => {}
    backEnd.spoilNext(new Promise<void>((resolve) => (begin = resolve)), 'beginAudit')
    void start()
    await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(2))
    await screens.back()
    const givenUp = backEnd.sent('cancelAudit').length
    begin()
    await vi.waitFor(() => expect(backEnd.sent('cancelAudit')).toHaveLength(givenUp + 1))
    expect(held()).toEqual([])
  })

  test('is given up before the next associate comes in, also when it begins only then', async () => {
    await start()
    await list(OATS)
    await handOverDuring('cancelAudit')
    expect(backEnd.store.binAudits).toEqual([])

    await enterStore()
    await handOverDuring('beginAudit', () => void start())
    expect([backEnd.sent('cancelAudit').length, backEnd.store.binAudits]).toEqual([1, []])
  })

  test('that is on its way then is recorded, and not given up', async () => {
    await start()
    await list(OATS)
    await handOverDuring('finalizeAudit', async () => {
      await tap('Finalize')
      await answer('Yes')
    })
    expect([held(), backEnd.sent('cancelAudit')]).toEqual([[[OATS, 12]], []])
  })

  test('an item is taken off, or moved from this bin to another one where it lies, too', async () => {
    backEnd.store.bins[2]!.items = [{ upc: OATS, quantity: 24, pickQuantity: 0 }]
    await start()
    await list(OATS, NOODLES)
    const more = async (button: string) => {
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
    expect(listed()).toEqual([])
    expect(held()).toEqual([])
    expect(bodies('binItem')).toEqual([expect.stringContaining('<ns:binningQty>12<')])
    expect(backEnd.sent('beginAudit')).toHaveLength(1)
  })
})
