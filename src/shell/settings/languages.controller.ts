import { ref } from 'vue'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import { LangSettings, type UiLanguage } from '@/core/formats/markets'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { currentLanguage, loadLanguage, text, useLanguage } from '@/core/text'
import { user } from '@/core/user'
import { menus } from '@/shared/menus'

export function LanguagesController(screen: Screen) {
  screen.header(() => ({ title: text('langSettings') }))

  const languages = LangSettings.all.map((setting) => {
    const { name, suffix } = LangSettings.language[setting]
    return { setting, description: `${name} - ${suffix}` }
  })
  const chosen = ref<UiLanguage | undefined>(
    languages.find(({ setting }) => setting === currentLanguage())?.setting,
  )

  async function save() {
    const language = chosen.value
    if (!language) return
    // Removes the error message of the last try.
    $kvToastr.remove()
    try {
      // `orCancelled` ends the wait when the associate leaves, so that the next one doesn't get this language.
      await $oruLoading.during($kvServiceManager.orCancelled(loadLanguage(language)), { canCancel: false })
    } catch (error) {
      console.error('the texts of the language could not be loaded', error)
      return $kvToastr.error(text('failedToLoadPleaseTryAgain'))
    }
    // Many screens look up their texts only once. An associate who doesn't want to leave unfinished work keeps its
    // language, too.
    if (screen.inFront && !(await leave())) return
    await useLanguage(language)
    changeUserLanguage(language)
    broadcast('refreshMenus', menus.getMenus(appScope.isKorvoOrTallis, user.getUser()))
    screens.dropKept()
  }

  return { languages, chosen, save, cancel: () => void leave() }
}

const leave = () => screens.go('landingPage')

function changeUserLanguage(language: UiLanguage) {
  const codes = Object.keys(LangSettings.languageCode).sort((one, other) => Number(one) - Number(other))
  const code = codes.find((code) => LangSettings.languageCode[code] === language)
  if (!code || code === user.getUser().language) return
  appCache().remove('relationshipTypeDatas')
  user.setUserLanguage(code, language)
}
