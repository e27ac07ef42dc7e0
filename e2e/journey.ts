import { test as base, expect, type Locator, type Page } from '@playwright/test'
import { preview } from 'vite'
import { watchAccessibility } from './accessibility'
import type { PlaceName } from '../src/core/screens/place'
import type { Store } from '../simulator/store'

export { expect } from '@playwright/test'

interface SeenRequest {
  operation: string
  method: string
  url: string
  headers: Record<string, string>
  body: string
  dropped?: boolean
  answer?: { status: number; body: string }
}

interface Fault {
  operation: string
  status?: number
  body?: unknown
  delay?: number
  drop?: boolean
  times?: number
}

/** Controls the simulated store of a journey. */
export class Simulator {
  constructor(private readonly address: string) {}

  /** Changes the store, its configuration or the signed-in user. The given fields replace the present ones. */
  store = (record: object) => this.ask('PUT', 'store', record)
  /** Reads the present state of the store. */
  state = async () => (await (await this.ask('GET', 'store')).json()) as Store
  spoil = (fault: Fault) => this.ask('POST', 'faults', fault)
  reset = () => this.ask('POST', 'reset')
  forget = () => this.ask('DELETE', 'requests')

  async requests(operation?: string): Promise<SeenRequest[]> {
    const seen = (await (await this.ask('GET', 'requests')).json()) as SeenRequest[]
    return operation ? seen.filter((request) => request.operation === operation) : seen
  }

  private async ask(method: string, what: string, record?: object) {
    const reply = await fetch(`${this.address}simulator/${what}`, {
      method,
      body: record && JSON.stringify(record),
    })
    if (!reply.ok) throw new Error(`${method} ${what}: ${await reply.text()}`)
    return reply
  }
}

/** A bin of the backroom: slot 1 is the bin 001/001/001, whose label reads "B001001001". */
export const bin = (slot: number, items: object[], capReasons?: number[]) => ({
  sgln: `0614141000012.900${slot}`,
  barcode: `B00100100${slot}`,
  aisle: '001',
  rack: '001',
  slot: `00${slot}`,
  type: 'Case',
  location: 'Backroom',
  capReasons,
  items,
})

interface OpenOptions {
  /** The kind of simulated device, such as "host" or "native". */
  standIn?: string
  at?: string
}

/** Operates the app as an associate does. */
export class App {
  constructor(
    readonly page: Page,
    private readonly address: string,
  ) {}

  /** Opens the app and waits for the end of its start-up. */
  async start(options: OpenOptions = {}) {
    await this.open(options)
    await this.page.waitForFunction(() => window.appCache?.().get('started') === true, null, {
      timeout: 20_000,
    })
  }

  /** Starts the app, and opens the screen on which items are scanned. */
  async startSalesFloorTool(options?: OpenOptions) {
    await this.start(options)
    await this.screen('landingPage').getByText('Sales Floor Tool').click()
    await this.screen('main-sales-floor-tool').waitFor()
  }

  async open({ standIn, at = '' }: OpenOptions = {}) {
    await this.page.goto('about:blank')
    await this.page.goto(`${this.address}${standIn ? `?stand-in=${standIn}` : ''}${at}`, {
      waitUntil: 'commit',
    })
  }

  /** Taps a field, then types. The app itself has to see to it that the new text replaces the old one. */
  async type(field: Locator, text: string) {
    await field.click()
    await this.page.keyboard.type(text)
  }

  /** Scans a barcode. Waits first until the app isn't busy, because it refuses scans until then. */
  async scan(value: string, type?: string) {
    await this.untilReady()
    await this.scanAtOnce(value, type)
  }

  scanAtOnce(value: string, type = 'LABEL-TYPE-UPCA') {
    return this.page.evaluate(([value, type]) => window.scanner!.scanReceived(value!, type!), [value, type])
  }

  /** Presses the device's back key. Waits first until the app isn't busy, because the key may not work until then. */
  async pressBack() {
    await this.untilReady()
    await this.page.evaluate(() => window.hardwareKey!.keyPressed('back'))
  }

  private untilReady() {
    return this.page.locator('.overlays > .waiting').waitFor({ state: 'hidden' })
  }

  /** Opens an entry of the side menu. */
  async choose(...names: string[]) {
    await this.page.getByRole('button', { name: /^(Menu|メニュー|菜单|Menú)$/ }).click()
    for (const name of names) await this.page.getByRole('navigation').getByText(name, { exact: true }).click()
  }

  screen(state: PlaceName) {
    return this.page.locator(`.screen[data-state="${state}"]`)
  }
}

export const test = base.extend<{ app: App; simulator: Simulator }, { address: string }>({
  address: [
    async ({}, use, { workerIndex }) => {
      const server = await preview({
        logLevel: 'error',
        build: { outDir: process.env.BUILT },
        preview: { host: '127.0.0.1', port: 5600 + workerIndex, strictPort: false, open: false },
      })
      await use(server.resolvedUrls!.local[0]!)
      await server.close()
    },
    { scope: 'worker' },
  ],
  simulator: async ({ address }, use) => {
    const simulator = new Simulator(address)
    await simulator.reset()
    await use(simulator)
  },
  // The fixture `simulator` is requested here so that the store is reset before the app starts.
  app: async ({ page, address, simulator: _ }, use) => {
    const faults = await watchAccessibility(page)
    const missingTexts = new Set<string>()
    page.on('console', (message) => {
      if (message.text().startsWith('there is no text')) missingTexts.add(message.text())
    })
    await use(new App(page, address))
    expect([...missingTexts]).toEqual([])
    expect((await faults()).join('\n'), 'what not everybody can use').toBe('')
  },
})
