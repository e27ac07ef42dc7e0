/*
 * Feeds a page with the code-push packages and with flags for updating and loading. Without the
 * native plugin nothing is fetched and the lists stay empty.
 */
import { ref } from 'vue'
import { native } from '@/plugins/native'
import type { Screen } from '../core/screens/screen'
import { text } from '../core/text'
import { codePushService, type PackageStatus } from '../services/codePush.service'
import { $oruLoading } from '../services/custom-loading.service'

const nothing: PackageStatus = { appList: [], updateList: [] }

export function AboutController(screen: Screen) {
  screen.header(() => ({ title: text('aboutTxt') }))

  const plugin = native()?.codePush
  const packages = ref(nothing)
  const isUpdating = ref(codePushService.isUpdateInProgress())
  const isLoading = ref(false)
  let newest = 0

  if (plugin) {
    // While an update is applied the old list stays; its end triggers a fresh fetch.
    screen.on('CODE_PUSH_STATUS_UPDATE', (applying) => {
      isUpdating.value = applying
      if (!applying) void refresh()
    })
    if (!isUpdating.value) void refresh()
  }

  async function refresh() {
    // Numbers this fetch, so that a slower, older answer can be told from the newest.
    const mine = ++newest
    packages.value = nothing
    isLoading.value = true
    $oruLoading.show()
    const found = await codePushService.getPackageStatus()
    // An outdated fetch leaves the overlay up, because the newer one still waits and will hide it.
    if (mine !== newest) return
    packages.value = found
    isLoading.value = false
    $oruLoading.hide()
  }

  return { packages, isUpdating, isLoading, restart: plugin && (() => plugin.restartApplication()) }
}
