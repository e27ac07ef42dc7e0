/*
 * Brings the app up in a fixed order: global names and listeners first, then the texts, the
 * landing page and the mounted layout, and the back keys last. The texts are requested on import,
 * and `run` only waits for them. The start-up listens before the landing page opens, so that a
 * change of associate during the opening is not missed. If the page can't be opened, the layout is
 * mounted nevertheless, because the message needs a visible app.
 */
import { createApp } from 'vue'
import '@/back-end/held-audits'
import { appScope } from '@/core/app-scope'
import { hardwareKey } from '@/core/device/hardware-key'
import { chooseScanner } from '@/core/device/kv-barcode-scanner'
import { onDeviceReady } from '@/core/device/native'
import { defineKeyboard } from '@/core/device/soft-keyboard'
import { languageOfDevice } from '@/core/device/web-view'
import { on } from '@/core/events'
import { watchAddress, readAddress } from '@/core/screens/address'
import { screens } from '@/core/screens/screens'
import { settings } from '@/core/settings'
import { useLanguage } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { offerUpdates } from './app-update'
import { publishPageWide } from './page-wide'
import './landing-page/landing-page.states'
import { startUp } from './landing-page/start-up'
import { sideMenu } from './layout/layout.controller'
import Layout from './layout/layout.vue'
import { LangSettings } from '@/core/formats/markets'
import { $oruLoading } from '@/core/overlays/loading'
import { SideNavigation } from '@/shared/side-navigation'

/**
 * The texts load while the page waits for the signal to start. If they can't be loaded, the app starts in English.
 */
const texts = useLanguage(firstLanguage()).catch((error) =>
  console.error('the texts of the device’s language could not be loaded', error),
)

/** Starts the app. */
export async function run() {
  defineKeyboard()
  // Any other tag gives undefined, which is neither of the two.
  appScope.isBYOD = ({ MC40: false, BYOD: true } as Record<string, boolean>)[settings.deviceTag]
  publishPageWide()
  startUp.listen()
  SideNavigation.start()
  offerUpdates()
  onDeviceReady(() => void chooseScanner())
  $oruLoading.showOverlay()
  await texts
  // The landing page opens before the app is mounted, so that the page is drawn only once.
  const isOpen = await screens.go('landingPage')
  createApp(Layout).mount('#app')
  document.querySelectorAll('.uncloak').forEach((element) => element.remove())
  watchBackKeys()
  if (isOpen) return
  $oruLoading.hide()
  $kvBasicPopup.show({ msg: 'the landing page could not be opened' })
}

function watchBackKeys() {
  on('backKeyPressed', () => {
    // With the menu open, the first press only closes it, and the next one reaches the screen.
    if (sideMenu.isOpen) sideMenu.isOpen = false
    else screens.pressBack()
  })
  const platformBack = () => hardwareKey.keyPressed('back')
  document.addEventListener('backbutton', platformBack)
  watchAddress(platformBack, (address) => {
    const place = readAddress(address)
    // An address that names no place is ignored.
    if (place) void screens.go(place.state, place.params)
  })
}

function firstLanguage() {
  const device = languageOfDevice()
  // The exact language wins over its base. If the list has "es" but not "es-MX", a device with
  // "es-MX" gets "es", and one without either match gets "en".
  const known = LangSettings.all.find((language) => language === device)
  return known ?? LangSettings.all.find((language) => language === device.split('-')[0]) ?? 'en'
}
