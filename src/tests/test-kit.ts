import { createApp, h, nextTick, reactive, type App, type Component } from 'vue'
import { afterEach, expect, vi } from 'vitest'
import { appCache, forgetStore, fromDevice } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import type { SsoUser } from '@/core/device/kv-sso'
import { layers, waits } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import Overlays from '@/core/overlays/overlays.vue'
import { toasts } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import { findState, routerHelper } from '@/core/screens/router-helper'
import type { Params, StateDefinition, Vm } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { useLanguage } from '@/core/text'
import { user } from '@/core/user'
import { sideMenu } from '@/shell/layout/layout.controller'
import Layout from '@/shell/layout/layout.vue'
import { simulatedBackEnd } from '../../simulator/in-process'

/**
 * Helpers for unit tests of screens. A test enters a store, opens a screen, and acts through its view model or on
 * the page, as an associate does:
 *
 *   await enterStore({ features: ['@UA-COUNT-AT-ITEMLEVEL'] })
 *   const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: '07013010515' })
 *   void screens.back()
 *   expect(await answer('Yes')).toBe('Unsaved Changes')
 *   expect(backEnd.sent('workCountException')).toHaveLength(1)
 *
 * A journey tests a whole job in a real browser. The many cases of that job are quicker to test here.
 */

type Controller = (...args: any[]) => any

interface StoreChanges {
  division?: string
  country?: string
  features?: string[]
  [more: string]: unknown
}

let app: App | undefined

// The simulated page has no layout, so nothing lies anywhere.
document.elementsFromPoint ??= () => []

afterEach(async () => {
  // Leaving the screens makes them release what they hold, such as a bin. That has to reach the store of this test.
  if (findState('landingPage')) await screens.go('landingPage', {}, { unasked: true, reload: true })
  await nextTick()
  // Ends all requests that are still under way. The next associate would otherwise sign in during the next test.
  $oruLoading.abandon()
  while (user.isLeaving()) await new Promise((resolve) => setTimeout(resolve))
  app?.unmount()
  app = undefined
})

/** The simulated store of the last `enterStore`. */
export let backEnd: ReturnType<typeof simulatedBackEnd>

/**
 * Enters a new simulated store with these changes. Its associate is signed in, no screen is open, and there are no
 * messages.
 */
export async function enterStore(changes: StoreChanges = {}) {
  backEnd = simulatedBackEnd(changes)
  forgetStore()
  fromDevice.clear()
  localStorage.clear()
  appCache().add('AppConfig', {
    features: backEnd.store.features.map((configName) => ({ configName, configValue: 'true' })),
    appFeatureConfig: { configuration: backEnd.store.featureTexts },
  })
  appScope.isBYOD = changes.device === 'personal'
  appScope.isKorvoOrTallis = changes.division === '18' ? 'Tallis' : 'Korvo'
  appScope.international = !!changes.country
  const { country, site, userid } = Object.assign(user.getUser(), backEnd.user)
  appCache().remove('printerSettings', [country, site, userid])
  await useLanguage('en')
  if (!findState('landingPage')) addScreen('landingPage', { home: true })
  forgetWhatWasSaid()
  Object.assign(sideMenu, { isOpen: false, menus: [] })
  await screens.go('landingPage', {}, { unasked: true, reload: true })
  mount(Layout)
}

/**
 * Signs in the next associate while an operation of the former one is under way. `begin` starts that operation.
 * Without `begin`, the change of associate itself has to start it. Fails if any request is sent in the name of the
 * next associate.
 */
export async function handOverDuring(
  operation: string,
  begin?: () => unknown,
  next: SsoUser = { userId: 'nextOne' },
) {
  const sent = () => backEnd.requests.filter(({ url }) => url.endsWith(operation)).length
  const before = sent()
  const isSent = () => vi.waitFor(() => expect(sent()).toBe(before + 1))
  const reply = backEnd.hold(operation)
  void begin?.()
  if (begin) await isSent()
  const coming = user.updateUser(next)
  await isSent()
  // Gives everything else time to finish.
  for (let turn = 0; turn < 9; turn++) await new Promise((resolve) => setTimeout(resolve))
  expect(user.isLeaving()).toBe(true)
  reply()
  await coming
  expect(user.getUser().userid).toBe(next.userId)
  expect(JSON.stringify(backEnd.requests)).not.toContain(next.userId)
}

/** Opens a screen as a tap does, and returns its view model. */
export async function open<C extends Controller>(state: PlaceName, params: Params = {}): Promise<Vm<C>> {
  await $stateLoader.go(state, params)
  return front<C>(state)
}

/** The view model of the screen in front. */
export function front<C extends Controller>(state: PlaceName): Vm<C> {
  expect(screens.front?.state).toBe(state)
  return [...screens.alive].find(screens.isFront)!.screens.at(-1)!.vm as Vm<C>
}

/** Waits until this screen is in front, with these parameters. */
export const opened = (state: PlaceName, params: Params = {}) =>
  vi.waitFor(() => expect(screens.front).toEqual({ state, params: expect.objectContaining(params) }))

/** Waits for a dialog, taps one of its buttons, and returns the dialog's title. */
export async function answer(button: string) {
  const dialog = await vi.waitFor(
    () => [...document.querySelectorAll('.dialog')].pop() ?? expect.fail('no dialog'),
  )
  const title = dialog.querySelector('h2')?.textContent
  await tap(button, dialog)
  return title
}

/** Taps a visible button with this text or label, or an action of a row. Waits until it is enabled. */
export async function tap(name: string | RegExp, within: Element = document.body) {
  const isMeant = (found: string) => (typeof name === 'string' ? found === name : name.test(found))
  const button = await vi.waitFor(() => {
    const enabled = [...within.querySelectorAll<HTMLButtonElement>('button:enabled')]
    const buttons = enabled.filter((one) => isInSight(one.closest('.swipe-row') ?? one))
    const names = buttons.map((one) => one.getAttribute('aria-label') ?? one.textContent!.trim())
    return buttons[names.findIndex(isMeant)] ?? expect.fail(`no ${name} among ${names.join(', ')}`)
  })
  if (!isInSight(button)) button.closest('.swipe-row')!.querySelector<HTMLElement>('.handle')!.click()
  button.click()
  await nextTick()
}

/** Taps a visible checkbox or radio button with this label. Waits until it appears. */
export async function choose(name: string) {
  const choice = await vi.waitFor(() => {
    const choices = [...document.querySelectorAll<HTMLInputElement>('[type=radio], [type=checkbox]')]
    return (
      choices.filter(isInSight).find(({ labels }) => labels![0]!.textContent!.includes(name)) ??
      expect.fail(`no ${name} to choose`)
    )
  })
  choice.click()
  await nextTick()
}

/** The text that the associate can see: the screen in front, and dialogs and messages over it. */
export const textInSight = () =>
  [...document.querySelectorAll('.screen, .overlays')]
    .filter(isInSight)
    .map(({ textContent }) => textContent!.replace(/\s+/g, ' '))
    .join(' ')

/** The texts of all elements that match a selector. */
export const texts = (selector: string) =>
  [...document.querySelectorAll(selector)].map((found) => found.textContent!.trim())

/** Waits until this text is visible. */
export const reads = (text: string | RegExp) => vi.waitFor(() => expect(textInSight()).toMatch(text))

const isInSight = (element: Element) => !element.closest('[style*="display: none"]')

/** The newest message at the bottom of the screen. */
export const told = () => toasts.at(-1)?.message

/** Shows a component alone on the page. Changing the returned props updates it. */
export async function show(component: Component, given: Record<string, any> = {}) {
  await useLanguage('en')
  forgetWhatWasSaid()
  const props = reactive(given)
  mount(() => [h(component, props), h(Overlays)])
  await nextTick()
  return props
}

/** Taps a field, then types key by key. Nothing is selected or emptied for the app, which has to see to that. */
export async function type(field: HTMLInputElement, typed: string) {
  tapField(field)
  for (const key of typed) {
    field.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
    await edit(field, key)
  }
}

/** Taps a field as a finger does: the browser gives it the focus, and places the caret at the end. */
function tapField(field: HTMLInputElement) {
  field.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
  field.focus()
  field.setSelectionRange(field.value.length, field.value.length)
  field.click()
}

/** Replaces a part of the field's text, with the same events as in a browser. */
export async function edit(
  field: HTMLInputElement,
  text: string,
  start = field.selectionStart!,
  end = field.selectionEnd!,
) {
  field.dispatchEvent(new Event('beforeinput', { bubbles: true }))
  field.setRangeText(text, start, end, 'end')
  field.dispatchEvent(new Event('input', { bubbles: true }))
  await nextTick()
}

/** Adds an empty screen, for tests that need any screen to be in front. */
export const addScreen = (state: PlaceName, config: Partial<StateDefinition['config']> = {}) =>
  routerHelper.configureStates([
    { state, config: { url: `/${state}`, page: () => null, controller: () => {}, ...config } },
  ])

function forgetWhatWasSaid() {
  for (const layer of [...layers, ...waits]) layer.close()
  toasts.length = 0
}

function mount(root: Component) {
  app?.unmount()
  document.body.innerHTML = '<div id="app"></div>'
  app = createApp(root)
  app.mount(document.body.firstElementChild!)
}
