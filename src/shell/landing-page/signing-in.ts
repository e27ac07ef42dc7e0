import { watch } from 'vue'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { wasCancelled, wasOffline } from '@/back-end/service-error'
import { authenticate } from '@/back-end/token'
import { appCache } from '@/core/app-cache'
import { appScope, type Banner } from '@/core/app-scope'
import { isHalyard, triggerHalyard } from '@/core/device/host-container'
import { giveBack } from '@/core/hand-over'
import { $oruLoading } from '@/core/overlays/loading'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

/** The banners by division number. */
const banners: Record<string, Banner> = { 1: 'Korvo', 18: 'Tallis' }

/** Gets the associate's token and market at sign-in. */
export const signingIn = {
  /** Sets the market. Inside the host container, it also gets the associate's token. */
  async userInitialize(): Promise<void> {
    appScope.international = !['US', 'PR'].includes(user.getUser().country)
    if (!isHalyard()) return
    try {
      await authenticate(user.getUser())
    } catch (failure) {
      // Without a connection, the back end has not refused the associate. The first request that needs a token gets
      // one later.
      if (wasCancelled(failure) || wasOffline(failure)) return
      if (await isPersonalDevice()) tellAndExit('authFailure', 'authFailureMsg')
    }
  },

  /** Sets the banner from the store's configuration. No screen calls this method. */
  async isKorvoOrTallis(): Promise<void> {
    try {
      const { appVersion } = appScope
      const reply = await StoreServicesPublic.AppConfig({ user: user.getUser(), appVersion, internal: true })
      const banner = banners[reply.storeConfig.divisionNbr]
      if (!banner) return
      appScope.isKorvoOrTallis = banner
      appCache().add('isTallis', banner === 'Tallis')
    } catch (failure) {
      if (!wasCancelled(failure)) tellAndExit('configFailure', 'configFailureMsg')
      throw failure
    }
  },

  /** The number by which the backroom tool identifies the associate's market. No screen calls this method. */
  bkToolUser(): number {
    if (appScope.isKorvoOrTallis === 'Tallis') return 10
    appScope.international = user.getUser().country !== 'US'
    return appScope.international ? 1 : 7
  },

  async exitApp() {
    if (!isHalyard()) return window.alert('Exiting')
    await $oruLoading.whenChanged()
    await giveBack()
    triggerHalyard('exit')
  },
}

/** Waits for the store's configuration, which tells the kind of device. */
const isPersonalDevice = async () =>
  appScope.isBYOD ?? new Promise((resolve) => watch(() => appScope.isBYOD, resolve, { once: true }))

function tellAndExit(title: TextKey, msg: TextKey) {
  $kvBasicPopup.show({ title: text(title), msg: text(msg), onTap: signingIn.exitApp })
}
