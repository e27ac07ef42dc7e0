/*
 * Plays the work on one section from the modular check over top stock and outs to its closing,
 * against a simulated back end. `startSection`, `startTopStock` and `startOuts` build on one
 * another and each leave the app one step further. The tests then scan, tap and step back, and
 * judge by the text on the screen, the requests that `backEnd` received and the state of its
 * store. Replies are held back or spoilt to show what happens on refusals, lost answers, restarts
 * and a change of user or store. What must outlive a restart is looked up in local storage.
 */
import dayjs from 'dayjs'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { bus } from '@/core/bus'
import { scanner } from '@/core/device/scanner'
import { fromDevice } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { hardwareKey } from '@/core/device/hardware-key'
import { broadcast } from '@/core/events'
import { openDialogs } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import '@/features/ORU_Sales_Floor_Tool/sales-floor-tool/sales-floor-tool.states'
import type { EditInventoryController } from '@/features/ORU_Sales_Floor_Tool/sales-floor-tool/edit-inventory.controller'
import {
  answer,
  backEnd,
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
import { readEvent } from '../../../../simulator/back-end/event-stream'
import type { Item } from '../../../../simulator/store/item'
import type { SectionWorkOutsNotScannedController } from './section-work-outs-not-scanned.controller'

beforeEach(async () => {
  await enterStore()
  for (const bin of backEnd.store.bins) bin.capReasons = []
})

/** Scans a section's label in the list of departments, which opens the modular check. */
async function startSection(label = '40001') {
  await open('sectionWorkDepts')
  broadcast('scanned', label)
  await reads('Check Modular Integrity')
}

/**
 * Waits for the button as it reads while no top stock is known for the section. A test that comes
 * back to a section with remembered items can't use this, because the button then reads ALL
 * TOPSTOCK SCANNED; see `beginAgain`.
 */
async function startTopStock(label?: string) {
  await startSection(label)
  await tap('DONE')
  await reads('TOPSTOCK HAS NO ITEMS')
}

/**
 * Declares the top stock empty, so nothing is assigned to the section on the way. It ends on the
 * text for a section without outs, so tests that expect earlier outs to reappear take these steps
 * themselves.
 */
async function startOuts(label?: string) {
  await startTopStock(label)
  await tap('TOPSTOCK HAS NO ITEMS')
  await reads('NO OUTS TO SCAN')
}

/**
 * Sets a printer beforehand. Without one, the first scanned out leads to the request to link a
 * printer instead of being recorded.
 */
const link = () => $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })

/**
 * Takes the first item whose description begins with the name. A name that fits no item gives
 * undefined despite the `!`, and the test fails where it first uses the item.
 */
const itemCalled = (name: string) =>
  backEnd.store.items.find(({ description }) => description.startsWith(name))!

/** Scans an item and waits for the back end's reply. */
async function scan(item: Item, barcode = item.upc) {
  // This waits for what was asked earlier: the scan goes out once no `.waiting` element is left.
  // Nothing here awaits the outcome of the scan itself, so callers follow with `reads`, `opened`
  // or `vi.waitFor`.
  await vi.waitFor(() => expect(document.querySelector('.waiting')).toBeNull())
  broadcast('scanned', barcode)
}

/**
 * Looks at the first entry of each event request only, and keeps those with the given action, in
 * the order they were sent.
 */
const eventsOf = (action: string) =>
  backEnd
    .sent('kv.oru.sectionwork.data')
    .map((request) => readEvent(request).event.data[0])
    .filter(({ actionPerformed }) => actionPerformed.action === action)

/**
 * A well-formed answer that says no. It tells the app that nothing was recorded, unlike a lost
 * reply, after which the outcome is unknown.
 */
const refusal = (code: number) =>
  soapReply({ createItemNOSRecordResponse: { error: { success: 'false', code, description: '' } } })

/**
 * Reads the latest report. It throws if none was sent yet, so a test first waits for the closing
 * or for the request.
 */
const reported = () => JSON.parse(backEnd.sent('sectionwork').at(-1)!.body).SectionWorkAudit

describe('top stock', () => {
  test('replaces what was there before, and is not carried over to another section', async () => {
    const [oats] = backEnd.store.items
    // Gives the section top stock from earlier, marked by relationship type 7. The save has to
    // remove the oats before the rice takes their place.
    oats!.salesFloor.push({ zone: 'A', aisle: '92', section: '1', relationshipType: '7' })
    await startTopStock()
    const rice = itemCalled('Basmati')
    await scan(rice)
    await vi.waitFor(() => expect(told()).toBe('Item scanned'))
    await scan(rice)
    // Holding the assignment freezes the app between the removal of the old top stock and the
    // saving of the new. At this point the section has neither, which is why no Cancel may be
    // offered.
    const goOn = backEnd.hold('ALAssignUPCToSection')
    await tap('ALL TOPSTOCK SCANNED')
    await vi.waitFor(() => expect(backEnd.sent('ALAssignUPCToSection')).toHaveLength(1))
    expect(document.querySelector('.waiting')!.textContent).not.toContain('Cancel')
    goOn()
    await reads('Step 4 of 4')
    const [removal] = backEnd.sent('ALRemoveAllUPCsFromSection')
    expect(removal!.body).toMatch(/1234567890<.*>7</)
    // The rice was scanned twice, but its number occurs once in the request.
    expect(backEnd.sent('ALAssignUPCToSection')[0]!.body.match(/7092010515/g)).toHaveLength(1)

    await screens.go('landingPage')
    // Counts the lookups so far, so that the second section can be shown to make exactly one more.
    // The single assignment further down is still that of the first section.
    const looks = backEnd.sent('ALGetSectionToUPCAssignment').length
    await startOuts('40002')
    expect(backEnd.sent('ALAssignUPCToSection')).toHaveLength(1)
    // There was none before, so there is nothing to replace.
    expect(backEnd.sent('ALGetSectionToUPCAssignment')).toHaveLength(looks + 1)
  })

  test('is stocked first if the scan beeps, and items that don’t fit go back', async () => {
    await startTopStock()
    const [oats] = backEnd.store.items
    await scan(oats!)
    await vi.waitFor(() => expect(told()).toBe('Put this item on the cart'))
    await tap('ALL TOPSTOCK SCANNED')
    await reads('Stock the Shelf With Items On the Cart')
    // While there are items on the cart, the old top stock stays untouched. It is replaced only
    // after the associate has said what did not fit.
    expect(backEnd.sent('ALRemoveAllUPCsFromSection')).toEqual([])
    await scan(oats!)
    await opened('item-lookup')
    expect(document.querySelector('header [aria-label=Search]')).toBeNull()
    await screens.back()
    await tap('NOT ALL FIT')
    await reads('Scan Items that Did Not Fit')
    await scan(oats!)
    await opened('edit-inventory', { upc: oats!.upc })
    await screens.back()
    await tap('DONE')
    await reads('Return Overstock')
    // The oats are saved on DONE, when the list of items that did not fit is complete, and before
    // the overstock is put back.
    expect(backEnd.sent('ALAssignUPCToSection')[0]!.body).toContain('>1234567890<')
    await tap('Back')
    await reads('Scan Items that Did Not Fit')
    await tap('Back')
    await reads('ALL TOPSTOCK SCANNED')
  })

  test('can be saved again after a refusal, or skipped', async () => {
    await startTopStock()
    await scan(itemCalled('Basmati'))
    await vi.waitFor(() => expect(told()).toBe('Item scanned'))
    const expectTries = (count: number) =>
      vi.waitFor(() => expect(backEnd.sent('ALAssignUPCToSection')).toHaveLength(count))
    // Three refusals are used up one by one: the first tap fails and its dialog is dismissed with
    // the back key, the second tap fails, and so does Try Again. Continue then goes on without
    // saving. The tap after stepping back is the fourth request and the first to succeed.
    for (const _ of ['first', 'second', 'third']) backEnd.spoilNext({ status: 500 }, 'ALAssignUPCToSection')
    await tap('ALL TOPSTOCK SCANNED')
    await reads('The top stock of this section was not saved')
    hardwareKey.keyPressed('back')
    await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull())
    expect(screens.front?.state).toBe('sectionWorkTopStock')
    await tap('ALL TOPSTOCK SCANNED')
    await answer('Try Again')
    await expectTries(3)
    await answer('Continue')
    await reads('Step 4 of 4')
    await tap('Back')
    await tap('ALL TOPSTOCK SCANNED')
    await reads('Step 4 of 4')
    await expectTries(4)
  })

  test('is saved by the next attempt if it was removed, but the new one got no answer', async () => {
    await startTopStock()
    const rice = itemCalled('Basmati')
    await scan(rice)
    await vi.waitFor(() => expect(told()).toBe('Item scanned'))
    // Status 0 stands for a reply that never came. The old top stock is already removed by then,
    // so the app must offer to repeat the assignment, which is harmless to do twice.
    backEnd.spoilNext({ status: 0 }, 'ALAssignUPCToSection')
    await tap('ALL TOPSTOCK SCANNED')
    await reads('A92-1: this may have been recorded. It does no harm to do it again.')
    await answer('Try Again')
    await reads('Step 4 of 4')
    expect(rice.salesFloor).toContainEqual(expect.objectContaining({ section: '1', relationshipType: '7' }))
  })

  test('is saved even if one of the labels belongs to no item', async () => {
    await startTopStock()
    const [oats] = backEnd.store.items
    await scan(oats!)
    await tap('ALL TOPSTOCK SCANNED')
    await tap('NOT ALL FIT')
    await reads('Scan Items that Did Not Fit')
    // The first of the three is the label of a section. Every scan opens the inventory screen,
    // whatever the label is, so all three are on the list when DONE looks them up.
    for (const label of ['40001', 'B001', itemCalled('Basmati').upc]) {
      broadcast('scanned', label)
      await opened('edit-inventory')
      await screens.back()
      await reads('Scan Items that Did Not Fit')
    }
    await tap('DONE')
    await reads('Return Overstock')
    // The unknown label is reported, yet it doesn't stop the rice from being saved along with the
    // rest.
    expect(told()).toBe('Item not found: 40001')
    expect(itemCalled('Basmati').salesFloor).toContainEqual(
      expect.objectContaining({ aisle: '92', section: '1', relationshipType: '7' }),
    )
    await tap('DONE')
    await reads('Step 4 of 4')
  })

  /** What the store has as top stock of the first section. */
  const above = () =>
    backEnd.store.items
      .filter(({ salesFloor }) =>
        salesFloor.some((at) => at.aisle === '92' && at.section === '1' && at.relationshipType === '7'),
      )
      .map(({ description }) => description)

  async function scanAbove(name: string) {
    await scan(itemCalled(name))
    await vi.waitFor(() => expect(told()).toBe('Item scanned'))
  }

  /** Scans the oats, which beep, and finds that they don't fit on the shelf. */
  async function returnOats(label?: string) {
    const [oats] = backEnd.store.items
    await scan(oats!)
    await vi.waitFor(() => expect(told()).toBe('Put this item on the cart'))
    await tap('ALL TOPSTOCK SCANNED')
    await tap('NOT ALL FIT')
    await reads('Scan Items that Did Not Fit')
    // Without a label, undefined is passed on, and the default of `scan` applies: the item's UPC.
    // Some cases pass the case label instead.
    await scan(oats!, label)
    await opened('edit-inventory')
    await screens.back()
    await reads('Scan Items that Did Not Fit')
  }

  async function stepBack(text: string) {
    await tap('Back')
    await reads(text)
  }

  /** Leaves for a customer’s question, and begins the same section again. */
  async function beginAgain() {
    await screens.go('landingPage')
    await startSection()
    // Stops here without waiting for a text, since the next button depends on what the app
    // remembers of the first start.
    await tap('DONE')
  }

  // Each row gives a path through the top stock and the descriptions that must stand above the
  // section at its end. `above` filters the store's items, so the expected names follow the order
  // of the store and not that of the scans: the oats come before the rice even where the rice was
  // scanned first.
  test.each<[job: string, steps: () => Promise<unknown>, is: string[]]>([
    [
      'after a customer’s question, the section is begun again',
      async () => {
        for (const name of ['Basmati', 'Spaghetti']) await scanAbove(name)
        await tap('ALL TOPSTOCK SCANNED')
        await reads('Step 4 of 4')
        // The spaghetti are taken off in Aisle Location.
        itemCalled('Spaghetti').salesFloor = []
        // Nothing is scanned after the second start. The rice stays, and the spaghetti must not
        // come back from what the app remembers, because the store no longer has them there.
        await beginAgain()
        await tap('ALL TOPSTOCK SCANNED')
      },
      ['Basmati Rice'],
    ],
    [
      'after a customer’s question during stocking, the section is begun again',
      async () => {
        await scanAbove('Basmati')
        await returnOats()
        // The associate leaves before anything was saved. Both the rice and the oats that did not
        // fit have to be remembered, as neither is scanned again before DONE.
        await beginAgain()
        await tap('ALL TOPSTOCK SCANNED')
        await tap('NOT ALL FIT')
        await tap('DONE')
        await reads('Return Overstock')
        await tap('DONE')
      },
      ['Rolled Oats Wholegrain', 'Basmati Rice'],
    ],
    [
      'after a customer’s question, a section whose top stock was all needed on the shelf is begun again',
      async () => {
        await scan(backEnd.store.items[0]!)
        await tap('ALL TOPSTOCK SCANNED')
        await tap('ALL STOCKED')
        await reads('Step 4 of 4')
        await beginAgain()
        // The button reads as for an empty section: items that all went onto the shelf are not
        // offered as top stock again.
        await tap('TOPSTOCK HAS NO ITEMS')
      },
      [],
    ],
    [
      'the associate steps back to the modular, and goes on',
      async () => {
        await scanAbove('Basmati')
        await tap('ALL TOPSTOCK SCANNED')
        await reads('Step 4 of 4')
        await stepBack('ALL TOPSTOCK SCANNED')
        await stepBack('Check Modular Integrity')
        await tap('DONE')
        await tap('ALL TOPSTOCK SCANNED')
      },
      ['Basmati Rice'],
    ],
    [
      'items that didn’t fit on the shelf fit after all',
      async () => {
        await returnOats()
        // The oats were noted as not fitting, but DONE was not tapped, so nothing is saved yet.
        // ALL STOCKED then overrules the note, and the section ends up empty.
        await stepBack('ALL TOPSTOCK SCANNED')
        await tap('ALL TOPSTOCK SCANNED')
        await tap('ALL STOCKED')
      },
      [],
    ],
    [
      'after a customer’s question during stocking, items that didn’t fit on the shelf fit after all',
      async () => {
        await returnOats()
        await beginAgain()
        await tap('ALL TOPSTOCK SCANNED')
        await tap('ALL STOCKED')
      },
      [],
    ],
    [
      'items that didn’t fit were put back, and another one is found later',
      async () => {
        await returnOats()
        // Here the oats are saved as overstock before the associate steps back. ALL STOCKED at the
        // end therefore doesn't take them away, unlike in the cases where they were merely noted.
        await tap('DONE')
        await reads('Return Overstock')
        await tap('DONE')
        await reads('Step 4 of 4')
        await stepBack('Return Overstock')
        await stepBack('Scan Items that Did Not Fit')
        await stepBack('ALL TOPSTOCK SCANNED')
        await scanAbove('Basmati')
        await tap('ALL TOPSTOCK SCANNED')
        await tap('ALL STOCKED')
      },
      ['Rolled Oats Wholegrain', 'Basmati Rice'],
    ],
    [
      'two items are taken off in Aisle Location, but one of them is found later',
      async () => {
        for (const name of ['Basmati', 'Spaghetti']) await scanAbove(name)
        await tap('ALL TOPSTOCK SCANNED')
        await reads('Step 4 of 4')
        await stepBack('ALL TOPSTOCK SCANNED')
        // Both are gone from the store after they were saved. Scanning the rice again restores the
        // rice alone; the earlier scan of the spaghetti no longer counts.
        for (const name of ['Basmati', 'Spaghetti']) itemCalled(name).salesFloor = []
        await scanAbove('Basmati')
        await tap('ALL TOPSTOCK SCANNED')
      },
      ['Basmati Rice'],
    ],
    [
      'an item that stood there is needed on the shelf later, and its case is scanned',
      async () => {
        for (const name of ['Basmati', 'Spaghetti']) await scanAbove(name)
        await tap('ALL TOPSTOCK SCANNED')
        await reads('Step 4 of 4')
        await stepBack('ALL TOPSTOCK SCANNED')
        const rice = itemCalled('Basmati')
        // An open pick makes the rice beep this time. It was saved under its UPC and is now
        // scanned by its case, and the app has to see that both are the same item, or the rice
        // would stay above the section.
        rice.pendingPickQty = 8
        await scan(rice, rice.caseUpc)
        await vi.waitFor(() => expect(told()).toBe('Put this item on the cart'))
        await tap('ALL TOPSTOCK SCANNED')
        await tap('ALL STOCKED')
      },
      ['Spaghetti'],
    ],
    [
      'an item that didn’t fit is scanned by its case, and the associate steps back and goes on',
      async () => {
        // The case label has to lead to the same item on both passes through DONE, so that the
        // oats stand there once and not twice.
        await returnOats(backEnd.store.items[0]!.caseUpc)
        await tap('DONE')
        await reads('Return Overstock')
        await stepBack('Scan Items that Did Not Fit')
        await tap('DONE')
        await reads('Return Overstock')
        await tap('DONE')
      },
      ['Rolled Oats Wholegrain'],
    ],
  ])('is in the store what stands there: %s', async (_, steps, is) => {
    await startTopStock()
    await steps()
    await reads('Step 4 of 4')
    // Compared before the closing, because the top stock must be right as soon as the last step is
    // reached.
    expect(above()).toEqual(is)
    await tap('NO OUTS TO SCAN')
    await vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(1))
    // Whichever way led here, the report that is sent must not contain the section's `progress`.
    expect(reported()).not.toHaveProperty('progress')
  })

  test.each([
    ['isRecalled', 'Item on Recall', 'C'],
    ['isNonSellable', 'Item is non Sellable', 'C'],
  ] as const)('is taken away if it may not be sold: %s', async (flag, title, taskType) => {
    const rice = itemCalled('Basmati')
    rice[flag] = true
    await startTopStock()
    await scan(rice)
    // `answer` gives back the title of the dialog it closes, which tells the two reasons apart.
    expect(await answer('RESUME')).toBe(title)
    await tap('ALL TOPSTOCK SCANNED')
    await tap('NO OUTS TO SCAN')
    await vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(1))
    // The item shows up among the outs although no out was scanned: taking it away is a task of
    // its own, with type C.
    expect(reported()).toMatchObject({
      noTopStock: 0,
      OutDetails: [{ itemNumber: Number(rice.itemNbr), taskType }],
    })
  })
})

describe('outs', () => {
  test('are recorded once, after a printer is linked, and reported when the section is closed', async () => {
    await startOuts()
    const [oats] = backEnd.store.items
    // This shelf label stands for item number 123456, as the report below shows. No printer is
    // linked yet, so the scan is put on hold.
    broadcast('scanned', '40000123456')
    await reads('Scan a printer to link it')
    // A shelf label is no printer, so the search for one goes on.
    scanner.scanReceived('40509200226', 'LABEL-TYPE-CODE128')
    // Nothing may be recorded while a printer is being looked for. The out that was scanned is
    // taken up again once the right label has been read.
    expect(backEnd.sent('createItemNOSRecord')).toEqual([])
    expect($printerSetup.getCurrentSettings().printer).toBe('')
    scanner.scanReceived('00A0F8123456', 'LABEL-TYPE-CODE128')
    await reads('Picks were created for this item to do later')
    // The same item again, this time by its UPC. It closes the explanation but is neither recorded
    // nor counted a second time.
    await scan(oats!)
    await vi.waitFor(() => expect(textInSight()).not.toContain('Picks were created'))
    expect(backEnd.sent('createItemNOSRecord')).toHaveLength(1)
    await reads(/1\s*Items Scanned/)

    await tap('FINALIZE THIS SECTION')
    await opened('sectionWorkDepts')
    await reads('Finalized Section Successfully')
    // The pattern of the end date allows no offset and no fraction of a second. The location is
    // the backroom bin with its parts padded to three digits.
    expect(reported()).toMatchObject({
      auditStatus: 'F',
      auditEndDate: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d$/),
      aisleLocName: 'A92-1',
      details: [],
      OutDetails: [
        {
          itemNumber: 123456,
          taskType: 'BR',
          taskLocation: '001/001/001',
          binnedQty: 4,
          productPosition: '0092-0001-0001',
        },
      ],
    })
  })

  // A row without a task type is an out that nobody has to work on: it is recorded once like the
  // others, but gets no label and is left out of the report.
  test.each([
    [{ backroomQty: 0, isOnFeature: true }, 'Likely On Feature', 'F'],
    [{ backroomQty: 0, arrivalDate: '2020-01-01' }, 'Recently Delivered', 'RD'],
    [{ backroomQty: 0, supplyOut: { reason: 'LTO' } }, 'Supply Out', undefined],
  ])('come with an explanation: %o', async (changes, title, taskType) => {
    const [oats] = backEnd.store.items
    // Changes the item before the section is opened, so the explanation rests on what the back end
    // answers to the scan.
    Object.assign(oats!, changes)
    link()
    await startOuts()
    await scan(oats!)
    await reads(title)
    expect(backEnd.sent('printLabel')).toHaveLength(taskType ? 1 : 0)
    // The shelf label belongs to the same item, so it is no second out.
    broadcast('scanned', '40000123456')
    await tap('FINALIZE THIS SECTION')
    await vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(1))
    expect(reported().OutDetails.map((out: { taskType: string }) => out.taskType)).toEqual(
      taskType ? [taskType] : [],
    )
    expect(backEnd.sent('createItemNOSRecord')).toHaveLength(1)
  })

  // The same item is scanned twice, and the last number says how many requests that makes. After a
  // refusal the second scan is sent as well, making 2. After an answer without content the out
  // counts as recorded, so it stays at 1.
  test.each([
    [refusal(404), /0\s*Item not found/, 2],
    [refusal(500), 'An error occurred while looking up the item', 2],
    // The store has recorded it, but doesn't say what it found.
    [{ body: '<Envelope><Body><createItemNOSRecordResponse/></Body></Envelope>' }, /1\s*Items Scanned/, 1],
  ])('are sent again only after a refusal: %o', async (reply, message, sent) => {
    link()
    await startOuts()
    backEnd.spoilNext(reply, 'createItemNOSRecord')
    await scan(backEnd.store.items[0]!)
    await reads(message)
    await scan(backEnd.store.items[0]!)
    await reads(/1\s*Items Scanned/)
    expect(backEnd.sent('createItemNOSRecord')).toHaveLength(sent)
  })

  test('without an answer are not recorded again before the associate is asked', async () => {
    link()
    await startOuts()
    // The request goes out, but its answer is lost. Sending it again unasked could record the out
    // twice, so the second scan leads to a question first.
    backEnd.spoilNext('unheard', 'createItemNOSRecord')
    await scan(backEnd.store.items[0]!)
    await reads('this may have been recorded')
    await scan(backEnd.store.items[0]!)
    await answer('It is recorded')
    await reads(/1\s*Items Scanned/)
    // The associate's answer settles it: the out is counted without another request.
    expect(backEnd.sent('createItemNOSRecord')).toHaveLength(1)
  })

  test.each([
    [
      'for forgotten top stock',
      async () => {
        await tap('Back')
        await tap('TOPSTOCK HAS NO ITEMS')
      },
    ],
    [
      'from the outs that nobody scanned',
      async () => {
        await tap('FINALIZE THIS SECTION')
        await reads('Outs Not Scanned')
        await tap('Back')
      },
    ],
  ])('still count after a step back %s, and are not recorded again', async (_, stepBack) => {
    // Moves the olive oil, which is out of stock, into the first section. Without it, nothing
    // would be left unscanned, and the tap on FINALIZE would close the section instead of showing
    // the list.
    itemCalled('Olive Oil').salesFloor[0]!.section = '1'
    link()
    await startOuts()
    await scan(backEnd.store.items[0]!)
    await reads('Picks were created')
    await stepBack()
    // Both the count and the button have to reflect the earlier out before the item is scanned
    // again.
    await reads(/1\s*Items Scanned.*FINALIZE/)
    await scan(backEnd.store.items[0]!)
    await tap('FINALIZE THIS SECTION')
    await reads('Outs Not Scanned')
    // One request for two scans of the oats, with a step back between them.
    expect(backEnd.sent('createItemNOSRecord')).toHaveLength(1)
  })

  test('count once, whichever label of the item is scanned', async () => {
    link()
    await startOuts()
    const [oats] = backEnd.store.items
    oats!.caseUpc = '10012345678'
    await scan(oats!)
    await reads('Picks were created')
    broadcast('scanned', oats!.caseUpc)
    // The case label is sent to the back end as well, which makes two requests, but the answer
    // names an item that is already counted. The number of outs stays at 1.
    await vi.waitFor(() => expect(backEnd.sent('createItemNOSRecord')).toHaveLength(2))
    await reads(/1\s*Items Scanned/)
  })

  test('are reported, but not explained, after the associate has left the screen', async () => {
    link()
    await startOuts()
    // Holds the reply so that the associate can step back while it is still on its way.
    const goOn = backEnd.hold('createItemNOSRecord')
    await scan(backEnd.store.items[0]!)
    await vi.waitFor(() => expect(backEnd.sent('createItemNOSRecord')).toHaveLength(1))
    screens.pressBack()
    await reads('Step 3 of 4')
    goOn()
    // The event shows that the late reply was dealt with. Only then does it mean something that no
    // explanation has appeared on the screen that the associate is now on.
    await vi.waitFor(() => expect(eventsOf('ITEM_OUT_BACKROOM')).toHaveLength(1))
    expect(textInSight()).not.toContain('Picks were created')
    await tap('TOPSTOCK HAS NO ITEMS')
    await tap('FINALIZE THIS SECTION')
    await opened('sectionWorkDepts')
    expect(reported().OutDetails).toMatchObject([{ taskType: 'BR' }])
  })

  test('with many places name the first two', async () => {
    const [oats] = backEnd.store.items
    oats!.backroomQty = 0
    // Three more places make four with A92-1. Two are named, and the remaining two are summed up
    // as "2 more".
    for (const section of ['2', '3', '4']) oats!.salesFloor.push({ zone: 'A', aisle: '12', section })
    link()
    await startOuts()
    await scan(oats!)
    await reads('A92-1, A12-2, and 2 more')
  })
})

/** Closes the app while it waits for a reply, and opens it again. */
async function restart() {
  // Gives up the pending request and the dialogs, then leaves without the usual question, and only
  // at the end empties `fromDevice`. Local storage is not touched here, so whatever the app has to
  // pick up afterwards must have been stored there before.
  $oruLoading.abandon()
  openDialogs().forEach((dialog) => dialog.close())
  await screens.go('landingPage', {}, { unasked: true })
  fromDevice.clear()
}

/** What the device keeps for this store: reports to send, and changes whose outcome is unknown. */
const kept = (what: string) =>
  JSON.parse(localStorage.getItem(`ORU_Mobile.${what}/${backEnd.user.country}/${backEnd.user.site}`) ?? '[]')

test('the report of a closed section is sent until it has arrived', async () => {
  await startOuts()
  // The closing succeeds, but its report is refused, as is the summary that is asked for
  // afterwards. The associate still sees the section as finished.
  backEnd.spoilNext({ status: 500 }, 'sectionwork')
  backEnd.spoilNext({ status: 500 }, 'getSectionAuditSummary')
  await tap('NO OUTS TO SCAN')
  await opened('sectionWorkDepts')
  await reads('Finalized Section Successfully')
  // The outcome of a refused report is known, so it must not be among the changes in doubt. It
  // waits to be sent again instead.
  await vi.waitFor(() => expect(kept('changesInDoubt/sectionReports')).toEqual([]))
  await restart()
  await open('sectionWorkDepts')
  await vi.waitFor(() => expect(kept('sectionAudits')).toEqual([]))
  expect(reported().aisleLocName).toBe('A92-1')
  await open('main-sales-floor-tool')
  await open('sectionWorkDepts')
  await reads('Dry Goods')
  // The section is closed once and its report sent twice, refused at first and accepted after the
  // restart. Opening the list yet another time adds no third.
  expect([backEnd.sent('finalizeSectionAudit').length, backEnd.sent('sectionwork').length]).toEqual([1, 2])
})

// Some tests fake the date. Restoring it here keeps a test that fails halfway from passing its
// clock on to the next one.
afterEach(() => void vi.useRealTimers())

test('an out that a colleague has reported before midnight is not reported again after it', async () => {
  // Fakes the date alone: the timers behind `vi.waitFor` and the app's own waiting have to keep
  // running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-31T23:50') })
  link()
  await startOuts()
  const [oats] = backEnd.store.items
  await scan(oats!)
  await reads('Picks were created')
  backEnd.store.sectionAudits = []
  // The colleague's get is dated on the last day of January. The section is closed eleven minutes
  // after the scan, when day and month have changed, so a search under the new date alone would
  // miss it.
  backEnd.store.gets = [
    { auditId: 1, department: '92', itemNbr: oats!.itemNbr, taskType: 'BR', day: '01/31/2027' },
  ]
  vi.setSystemTime(new Date('2027-02-01T00:01'))
  await tap('FINALIZE THIS SECTION')
  await reads('Finalized Section Successfully')
  await vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(1))
  // The report is sent, but the out isn't added to it as a second get.
  expect(backEnd.store.gets).toHaveLength(1)
})

describe('the app restarts while it waits for an answer', () => {
  /** Closes a section that has one out, and restarts the app before the reply arrives. */
  async function close(
    unanswered: string,
    how: 'unanswered' | 'silence' = 'unanswered',
    listed = (): typeof backEnd.store.gets => [],
    isListLost = false,
  ) {
    // Sets the gets that are on the list before the section is begun. `unanswered` names the
    // request whose reply is lost; with 'silence' the request itself doesn't reach the store, and
    // `isListLost` spoils today's list of gets as well.
    backEnd.store.gets = listed()
    link()
    await startOuts()
    await scan(backEnd.store.items[0]!)
    await reads('Picks were created')
    backEnd.spoilNext(how, unanswered)
    const list = `huntDepartments?auditDate=${dayjs().format('MM/DD/YYYY')}`
    if (isListLost) backEnd.spoilNext({ status: 0 }, list)
    await tap('FINALIZE THIS SECTION')
    // The restart has to wait until the request is out. Earlier, there would be no change in
    // doubt, and the test would show nothing.
    await vi.waitFor(() => expect(backEnd.sent(unanswered)).toHaveLength(1))
    await restart()
  }
  // The out must have arrived exactly once: the department shows 1, the closing and the report
  // were sent once each, and the store has one get. It is checked repeatedly, as the app catches
  // up in the background.
  const expectOneReport = () =>
    vi.waitFor(() => {
      expect(textInSight()).toMatch(/Dry Goods\s*\d+\s*1/)
      expect(['finalizeSectionAudit', 'sectionwork'].map((name) => backEnd.sent(name).length)).toEqual([1, 1])
      expect(backEnd.store.gets).toHaveLength(1)
    })

  // If the reply to the closing is lost, the report has not been sent and must follow after the
  // restart. If the reply to the report is lost, the store already has it, and it must not follow.
  // Either way one request of each kind is sent.
  test.each(['finalizeSectionAudit', 'sectionwork'])('%s', async (operation) => {
    await close(operation)
    await open('sectionWorkDepts')
    await expectOneReport()
    await vi.waitFor(() => expect(kept('sectionAudits')).toEqual([]))
  })

  test('a report that has arrived is not sent again, even days later', async () => {
    await close('sectionwork')
    // Moves the clock 50 hours ahead, so the get is no longer on the list of the current day. The
    // app still has to find out that its report arrived.
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 50 * 60 * 60 * 1000 })
    await open('sectionWorkDepts')
    await vi.waitFor(() => expect(kept('sectionAudits')).toEqual([]))
    expect([backEnd.sent('sectionwork').length, backEnd.store.gets.length]).toEqual([1, 1])
  })

  // Gets that a colleague has caused for the same item are no proof that the own report arrived.
  // The lists name what was missed after the own closing and before it; the last row also loses
  // the list against which the app could compare.
  test.each([
    ['the same item and another one', ['Rolled Oats', 'Basmati'], []],
    ['the same item only, before', [], ['Rolled Oats']],
    ['the same item only, before, and the list of gets was lost', [], ['Rolled Oats'], true],
  ])('a report that never arrived is sent again, though a colleague missed %s', async (...row) => {
    const [, later, before, isListLost] = row
    const missed = (names: string[], auditId: number) =>
      names.map((name) => ({ auditId, department: '92', itemNbr: itemCalled(name).itemNbr, taskType: 'BR' }))
    // The earlier gets belong to audit 1 and are there before the closing. The later ones are
    // pushed as audit 2, after the app has restarted.
    await close('sectionwork', 'silence', () => missed(before, 1), isListLost)
    backEnd.store.gets.push(...missed(later, 2))
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
    await open('sectionWorkDepts')
    // The own get comes on top of the colleague's: 2 + 0 + 1 = 3 in the first row, 0 + 1 + 1 = 2
    // in the others.
    await vi.waitFor(() => expect(backEnd.store.gets).toHaveLength(later.length + before.length + 1))
  })

  test('two screens check at once whether the section is closed', async () => {
    await close('finalizeSectionAudit')
    // Keeps the check of the first screen waiting, while the second screen makes its own and sends
    // the report.
    const goOn = backEnd.hold('getSectionAuditDetails')
    await open('sectionWorkDepts')
    await reads('Dry Goods')
    await open('sectionWorkCatg', { deptNbrs: '92' })
    await vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(1))
    await screens.back()
    await expectOneReport()
    const counted = () => backEnd.requests.filter(({ url }) => url.includes('/huntDepartments')).length
    const before = counted()
    goOn()
    // More requests for the departments show that the first screen has gone on after its late
    // reply. Only after that does the second look prove that it sent no report of its own.
    await vi.waitFor(() => expect(counted()).toBeGreaterThan(before))
    await expectOneReport()
  })

  test('another store takes over the device, and the report still goes to the section’s own store', async () => {
    await close('finalizeSectionAudit')
    const next = { userId: 'next', siteId: 77 }
    // The device changes hands while the app is still finding out whether the section was closed.
    // The report that follows must carry the site where the work was done.
    await handOverDuring('getSectionAuditDetails', () => open('sectionWorkDepts'), next)
    expect(backEnd.sent('sectionwork').map(({ url }) => url)).toEqual([
      expect.stringContaining(`/${backEnd.user.site}/`),
    ])
  })

  test('the associate starts the section again before the app knows that it is closed', async () => {
    await close('finalizeSectionAudit')
    const goOn = backEnd.hold('getSectionAuditDetails')
    await open('sectionWorkDepts')
    broadcast('scanned', '40001')
    // The list checks the section, and so does its new start. Both requests have to be out before
    // the first is answered.
    await vi.waitFor(() => expect(backEnd.sent('getSectionAuditDetails').length).toBeGreaterThan(1))
    goOn()
    await reads('A92-1: FINALIZE THIS SECTION: this was recorded.')
    await reads('Check Modular Integrity')
    await tap('DONE')
    await tap('TOPSTOCK HAS NO ITEMS')
    // The section was closed after all, so the second start begins without the earlier out. The
    // store keeps the single get from the first closing.
    await tap('NO OUTS TO SCAN')
    await opened('sectionWorkDepts')
    await vi.waitFor(() => expect(kept('sectionAudits')).toEqual([]))
    expect(backEnd.store.gets).toHaveLength(1)
  })

  test('the associate starts the section again, and it stays unknown whether it is closed', async () => {
    await close('finalizeSectionAudit')
    // Both checks fail, the one for the list and the one for the new start, so the app can't know
    // the outcome and has to ask.
    for (const _ of ['for the list', 'for the section'])
      backEnd.spoilNext({ status: 500 }, 'getSectionAuditDetails')
    await open('sectionWorkDepts')
    broadcast('scanned', '40001')
    expect(await answer('Record it again')).toBe('A92-1: FINALIZE THIS SECTION')
    await reads('Check Modular Integrity')
    await tap('DONE')
    await tap('TOPSTOCK HAS NO ITEMS')
    // Unlike after a confirmed closing, the out is still counted here, and it goes into the
    // repeated closing. The store nevertheless ends up with one get.
    await reads(/1\s*Items Scanned/)
    await tap('FINALIZE THIS SECTION')
    await opened('sectionWorkDepts')
    await vi.waitFor(() => expect(kept('sectionAudits')).toEqual([]))
    expect(backEnd.store.gets).toHaveLength(1)
  })
})

test('an unplanned section is not taken for closed just because it is on no list', async () => {
  // Without planned audits the section is on no list from the beginning. Its absence says nothing
  // about the closing, so after the lost reply the app must leave the question open and let the
  // associate repeat it.
  backEnd.store.sectionAudits = []
  await startOuts()
  backEnd.spoilNext({ status: 504 }, 'finalizeSectionAudit')
  await tap('NO OUTS TO SCAN')
  await reads('A92-1: this may have been recorded. It does no harm to do it again.')
  await tap('NO OUTS TO SCAN')
  await opened('sectionWorkDepts')
  expect(backEnd.sent('finalizeSectionAudit')).toHaveLength(2)
})

test('the associate can’t leave while a section is being closed, and can cancel only before that', async () => {
  await startOuts()
  // Two holds split the closing into its stages: first the search for outs that were not scanned,
  // which changes nothing, then the closing itself.
  const goOnFirst = backEnd.hold('getOutsNotScannedInLocation')
  const goOn = backEnd.hold('finalizeSectionAudit')
  await tap('NO OUTS TO SCAN')
  // The app checks at the same time what colleagues have done.
  await vi.waitFor(() => expect(backEnd.sent('getSectionAuditDetails')).toHaveLength(1))
  expect(hardwareKey.isTaken()).toBe(true)
  goOnFirst()
  await vi.waitFor(() => expect(backEnd.sent('finalizeSectionAudit')).toHaveLength(1))
  // Once the closing has been sent it can't be taken back, so the waiting screen no longer offers
  // to cancel. The back key is blocked in both stages.
  expect(document.querySelector('.waiting')!.textContent).not.toContain('Cancel')
  expect(hardwareKey.isTaken()).toBe(true)
  goOn()
  await opened('sectionWorkDepts')
  expect(backEnd.sent('sectionwork')).toHaveLength(1)
})

test.each(['getOutsNotScannedInLocation', 'finalizeSectionAudit'])(
  'a section is closed before another store takes over the device, and its report goes to its own store: %s',
  async (operation) => {
    await startOuts()
    // Noted before the handover, since the report has to bear the user and site of the person who
    // did the work and not those of the next one.
    const { userid, site } = backEnd.user
    // The report is still unanswered when the device is handed over, so it can't have been
    // finished beforehand.
    const goOn = backEnd.hold('sectionwork')
    const next = { userId: 'next', siteId: 77 }
    await handOverDuring(operation, () => tap('NO OUTS TO SCAN'), next)
    goOn()
    expect(backEnd.sent('sectionwork')).toHaveLength(1)
    const { url, headers } = backEnd.sent('sectionwork')[0]!
    expect(url).toContain(`/${site}/`)
    expect(headers['kvt-svc-userid']).toBe(userid)
  },
)

test.each(['mlopez7', 'next'])(
  'an associate who starts an unplanned section again sees its earlier outs, and they are reported: %s',
  async (userId) => {
    backEnd.store.sectionAudits = []
    link()
    await startOuts()
    await scan(backEnd.store.items[0]!)
    await reads('Picks were created')
    // In the second case another associate takes over. The outs belong to the section and not to
    // the person, so they have to reappear in both.
    await user.updateUser({ userId, domain: backEnd.user.domain })
    await screens.go('landingPage', {}, { unasked: true })
    await startTopStock()
    await tap('TOPSTOCK HAS NO ITEMS')
    await reads(/1\s*Items Scanned/)
    // The shelf label belongs to the same item, so it is no second out.
    broadcast('scanned', '40000123456')
    await tap('FINALIZE THIS SECTION')
    await opened('sectionWorkDepts')
    expect(reported().OutDetails).toMatchObject([{ taskType: 'BR' }])
    expect(backEnd.sent('createItemNOSRecord')).toHaveLength(1)
  },
)

test('an out that needs no get is still counted when the section is begun again, and is not recorded twice', async () => {
  const spaghetti = itemCalled('Spaghetti')
  // With none on hand, the spaghetti are an out that leads to no get. The back end's list of gets
  // can't bring it back, so the app has to remember it.
  spaghetti.onHandQty = 0
  link()
  await startOuts('40002')
  await scan(spaghetti)
  await reads(/1\s*Items Scanned/)
  await screens.go('landingPage')
  await startTopStock('40002')
  await tap('TOPSTOCK HAS NO ITEMS')
  await reads(/1\s*Items Scanned/)
  await scan(spaghetti)
  await tap('FINALIZE THIS SECTION')
  // The olive oil was not scanned, so the list appears. It shows that the tap was accepted, with
  // the one recorded out still in place.
  await reads('Outs Not Scanned')
  expect(backEnd.sent('createItemNOSRecord')).toHaveLength(1)
})

test('the outs of a section survive a restart of the app until the section is closed', async () => {
  link()
  await startOuts()
  await scan(backEnd.store.items[0]!)
  await reads('Picks were created')
  // The first round takes up the stored out and closes the section with it. The second shows that
  // the closing has cleared it: the same section starts empty again.
  for (const [outs, button] of [
    [1, 'FINALIZE THIS SECTION'],
    [0, 'NO OUTS TO SCAN'],
  ] as const) {
    await restart()
    await startTopStock()
    await tap('TOPSTOCK HAS NO ITEMS')
    await tap(button)
    await opened('sectionWorkDepts')
    // 2 - 1 = 1 report after the first round, 2 - 0 = 2 after the second.
    await vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(2 - outs))
    expect(reported().OutDetails).toHaveLength(outs)
  }
})

test('after a section was started twice and closed, the way back doesn’t lead into its first start', async () => {
  await startOuts()
  // The second start puts the screens of the section into the history once more. After the
  // closing, the way back has to skip both sets and go straight to the tool's main screen.
  await startOuts()
  await tap('NO OUTS TO SCAN')
  await opened('sectionWorkDepts')
  screens.pressBack()
  await opened('main-sales-floor-tool')
  screens.pressBack()
  await opened('sectionWorkDepts')
  // Going back past the closed section must not close it again.
  expect(backEnd.sent('sectionwork')).toHaveLength(1)
})

test('after a detour over the list of departments, a section can still be finished', async () => {
  link()
  await startOuts()
  await scan(backEnd.store.items[0]!)
  await reads('Picks were created')
  await open('sectionWorkDepts')
  // The way back from the list leads over the main screen to the section, where the out is still
  // counted.
  screens.pressBack()
  await opened('main-sales-floor-tool')
  screens.pressBack()
  await reads(/1\s*Items Scanned/)
  await tap('FINALIZE THIS SECTION')
  await opened('sectionWorkDepts')
  expect(reported()).toMatchObject({ aisleLocName: 'A92-1', OutDetails: [{ taskType: 'BR' }] })
  // Two such events are sent, and both must name the section, even though the list of departments
  // was open in between.
  expect(eventsOf('SECTION_WORK_FINALIZED').map(({ aisleLocation }) => aisleLocation)).toEqual([
    'A92-1',
    'A92-1',
  ])
})

describe('an out with stock on hand', () => {
  /** Spaghetti stands in the second section. None of it is in the backroom. */
  async function scanSpaghetti(onHandQty: number) {
    const spaghetti = itemCalled('Spaghetti')
    spaghetti.onHandQty = onHandQty
    link()
    await startOuts('40002')
    await scan(spaghetti)
    return spaghetti
  }

  // In the second row the correction is refused, so the store keeps its 3. The label is printed in
  // both rows: the shelf is empty whether or not the quantity could be set.
  test.each([
    [undefined, 0, /Out of Stock Label Printed: \d+/],
    [{ status: 500 }, 3, 'An error occurred while making the updates'],
  ])('can be set to zero, and its label is printed: %o', async (reply, onHandQty, message) => {
    if (reply) backEnd.spoilNext(reply, 'adjustPIOnHand')
    const spaghetti = await scanSpaghetti(3)
    await reads('The item onhand is probably overstated')
    // The label waits for the associate's decision about the quantity on hand.
    expect(backEnd.sent('printLabel')).toEqual([])
    await tap('Set to Zero')
    await reads(/1\s*Items Scanned/)
    expect(spaghetti.onHandQty).toBe(onHandQty)
    await reads(message)
    expect(backEnd.sent('printLabel')).toHaveLength(1)
    expect(eventsOf('SET_TO_ZERO')[0]).toMatchObject({
      aisleLocation: 'A92-2',
      item: { oldQuantity: 3, newQuantity: 0 },
    })
  })

  test('is shown again when it is scanned after a customer’s question, until it is corrected', async () => {
    const spaghetti = await scanSpaghetti(3)
    await reads('The item onhand is probably overstated')
    await tap('Back')
    // Stepping back from the question leaves the out counted, but uncorrected.
    await reads(/1\s*Items Scanned/)
    await screens.go('landingPage')
    await startTopStock('40002')
    await tap('TOPSTOCK HAS NO ITEMS')
    await reads(/1\s*Items Scanned/)
    await scan(spaghetti)
    await reads('The item onhand is probably overstated')
    await tap('Set to Zero')
    await reads(/1\s*Items Scanned/)
    // After the correction the same scan brings up no question, and the tap on FINALIZE goes
    // through to the list with the olive oil.
    await scan(spaghetti)
    await tap('FINALIZE THIS SECTION')
    await reads('Outs Not Scanned')
    expect(spaghetti.onHandQty).toBe(0)
    // Three scans of the spaghetti, but a single record and a single label.
    for (const operation of ['createItemNOSRecord', 'printLabel'])
      expect(backEnd.sent(operation)).toHaveLength(1)
  })

  test('can be put on the get list', async () => {
    // With 90 on hand the app doesn't call the quantity overstated, as it does with 3, but offers
    // to fetch the item.
    const spaghetti = await scanSpaghetti(90)
    await reads('Outs with On Hand')
    await tap('Add to Get List')
    await reads('Item added to Get list')
    await tap('FINALIZE THIS SECTION')
    await reads('Outs Not Scanned')
    // The first tap stops at the list, because the olive oil was not scanned. The second closes
    // the section regardless.
    await tap('FINALIZE THIS SECTION')
    await vi.waitFor(() => expect(backEnd.sent('sectionwork')).toHaveLength(1))
    expect(reported().OutDetails).toMatchObject([
      { itemNumber: Number(spaghetti.itemNbr), taskType: 'O', shelfCap: 40 },
    ])
  })

  test('gets its label after the on-hand quantity was corrected, too', async () => {
    await scanSpaghetti(90)
    await tap('Fix On Hand')
    await opened('edit-inventory')
    // The associate returns without saving a change. The out is counted and its label printed all
    // the same.
    await tap('Back')
    await reads(/1\s*Items Scanned/)
    await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
  })
})

test('for items that are sold in bulk, the associate chooses the label format', async () => {
  const spaghetti = itemCalled('Spaghetti')
  // A case pack of 1 makes this an item sold in bulk. The format has to be chosen before the out
  // is recorded, which is why no request has been sent when the setup opens.
  Object.assign(spaghetti, { casePackQty: 1, onHandQty: 0 })
  link()
  await startOuts('40002')
  await scan(spaghetti)
  await opened('printer-setup')
  expect(backEnd.sent('createItemNOSRecord')).toEqual([])
  const types = document.querySelector<HTMLSelectElement>('.screen select')!
  types.value = 'P'
  // Setting the value from a script fires no event, so the app would not notice the choice without
  // this.
  types.dispatchEvent(new Event('change'))
  await tap('Done')
  await reads(/1\s*Items Scanned/)
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
  expect(backEnd.sent('printLabel')[0]!.body).toContain('OUT OF STOCK')
})

describe('outs that nobody scanned', () => {
  // Leaves the second section with two outs that were not scanned, spaghetti and olive oil, and
  // tries to close it, which leads to the list of both.
  async function missTwo() {
    // The olive oil is out of stock, too.
    itemCalled('Spaghetti').onHandQty = 0
    link()
    await startOuts('40002')
    await tap('NO OUTS TO SCAN')
    await reads('These items have zero on hand')
  }
  // Counts only the cards that offer to print labels, and takes the name from the first bold text
  // of each.
  const listed = () =>
    [...document.querySelectorAll('.screen[data-state=sectionWorkOutsNotScanned] .card')]
      .filter(({ textContent }) => textContent!.includes('PRINT LABELS'))
      .map((card) => card.querySelector('b')!.textContent)

  test('leave the list when they are labelled or counted, and the last one closes the section', async () => {
    await missTwo()
    expect(listed()).toEqual(['Spaghetti', 'Olive Oil Extra Virgin'])
    await tap('PRINT LABELS')
    await opened('printer-setup')
    await tap('Print')
    await vi.waitFor(() => expect(listed()).toEqual(['Olive Oil Extra Virgin']))
    // One tap prints two labels, the shelf label first and the out-of-stock label second. The
    // tests that spoil a print rely on this order.
    expect(backEnd.sent('printLabel').map(({ body }) => body.includes('OUT OF STOCK'))).toEqual([false, true])

    await tap('EDIT ON HAND')
    await reads('Please correct by increasing on hand.')
    const screen = front<typeof EditInventoryController>('edit-inventory')
    // The locations arrive after the screen has opened, so the test waits for them before it
    // enters the quantity.
    await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
    screen.count!.salesFloorQty = 4
    await tap('Update')
    // Nobody taps FINALIZE again: correcting the last item on the list closes the section.
    await opened('sectionWorkDepts')
    expect(backEnd.sent('finalizeSectionAudit')).toHaveLength(1)
  })

  test('leave the list one by one, even if two of them share a printed number', async () => {
    // Gives both items the same prime number. An app that removed entries by that number would
    // lose both after one print.
    itemCalled('Spaghetti').primeItemNbr = itemCalled('Olive Oil').primeItemNbr
    const beep = vi.spyOn($audio, 'error')
    await missTwo()
    broadcast('scanned', itemCalled('Olive Oil').upc)
    // This list takes no scans, so a label is answered with an error sound.
    expect(beep).toHaveBeenCalled()
    const { outs, printLabels } =
      front<typeof SectionWorkOutsNotScannedController>('sectionWorkOutsNotScanned')
    // Called on the controller, because the button reads the same on both cards and the second one
    // is meant.
    printLabels(outs[1]!)
    await opened('printer-setup')
    await tap('Print')
    await vi.waitFor(() => expect(listed()).toEqual(['Spaghetti']))
  })

  test('get the label format that the associate chooses if they are sold in bulk', async () => {
    itemCalled('Spaghetti').casePackQty = 1
    await missTwo()
    await tap('PRINT LABELS')
    // For bulk items the format is asked twice, first for the shelf label and then for the
    // out-of-stock label. The second choice decides the format that is checked below.
    await opened('printer-setup', { labelContext: 'item' })
    await tap('Print')
    await opened('printer-setup', { labelContext: 'oosOutsNotScanned' })
    await tap('Print')
    await vi.waitFor(() => expect(listed()).toEqual(['Olive Oil Extra Virgin']))
    expect(backEnd.sent('printLabel')[1]!.body).toContain('PRODUCEOOS')
  })

  test.each(['by the piece', 'in bulk'])(
    'stay on the list if their shelf label fails to print: sold %s',
    async (how) => {
      if (how === 'in bulk') itemCalled('Spaghetti').casePackQty = 1
      await missTwo()
      await tap('PRINT LABELS')
      await opened('printer-setup')
      // Spoils the first print, which is the shelf label. The out-of-stock label still comes out,
      // but one of two is not enough for the item to leave the list.
      backEnd.spoilNext({ status: 500 }, 'printLabel')
      await tap('Print')
      if (how === 'in bulk') {
        await opened('printer-setup', { labelContext: 'oosOutsNotScanned' })
        await tap('Print')
      }
      await reads(/Out of Stock Label Printed: \d+ Check the Shelf Label/)
      expect(listed()).toHaveLength(2)
    },
  )

  test('stay on the list if their out-of-stock label fails to print, and the message names both labels', async () => {
    await missTwo()
    await tap('PRINT LABELS')
    await opened('printer-setup')
    // Both prints are spoilt, so the message has to mention the shelf label as well as the failed
    // out-of-stock label.
    backEnd.spoilNext({ status: 500 }, 'printLabel')
    backEnd.spoilNext({ status: 500 }, 'printLabel')
    await tap('Print')
    await reads(/Unable to get label formats for Item Number: \d+ Check the Shelf Label/)
    expect(listed()).toHaveLength(2)

    await tap('PRINT LABELS')
    await opened('printer-setup')
    // Now only the second label is to fail. Spoiling a reply beforehand would hit the shelf label,
    // which is sent first, so this waits until that one has been printed.
    bus.on('PRINT_SUCCESS', () => backEnd.spoilNext({ status: 500 }, 'printLabel'))
    await tap('Print')
    await reads(/Unable to get label formats for Item Number: \d+ The Shelf Label was printed/)
    expect(listed()).toHaveLength(2)
  })
})

test('meat has no top stock', async () => {
  // Moves the modulars of department 92 to 93 before the section is opened. After the check, DONE
  // leads directly to the outs, which are step 3 of 3 here instead of 4 of 4.
  for (const modular of backEnd.store.modulars) if (modular.department === '92') modular.department = '93'
  await startSection()
  await tap('DONE')
  await reads(/Step 3 of 3.*Scan shelf labels/)
})
