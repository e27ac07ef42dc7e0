/*
 * Asks for the state of the app's packages and offers a restart, both only where the native plugin
 * exists.
 */
import { ref } from 'vue'
import { attempt } from '@/core/device/attempt'
import { codePush } from '@/core/device/native'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { restartApp } from '../app-update'
import { codePushService } from '../landing-page/code-push'

export function AboutController(screen: Screen) {
  screen.header(() => ({ title: text('aboutTxt') }))

  const plugin = codePush()
  const packages = useAnswer(screen, { ask: codePushService.getPackageStatus })
  const isUpdating = ref(codePushService.isUpdateInProgress())

  if (plugin) {
    screen.on('CODE_PUSH_STATUS_UPDATE', (applying) => {
      isUpdating.value = applying
      if (!applying) void packages.ask()
    })
    // During an update the question waits: the event that reports its end, with `applying` false,
    // asks then.
    if (!isUpdating.value) void packages.ask()
  }

  return {
    packages,
    isUpdating,
    restart:
      plugin && (() => restartApp(() => attempt('restart the app', () => plugin.restartApplication()))),
  }
}
