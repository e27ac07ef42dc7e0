import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { openScannedItems } from '../core/find-item'
import { putOnFeature } from '../core/put-on-feature'
import { FSSBaseWebservice } from '../services/FSSBaseWebservice'

/**
 * Lists the tasks for features. It authorizes the associate ahead, so that the tasks open faster, and goes on with the
 * confirmations that the app's end has interrupted.
 */
export function FSSHomeController(screen: Screen) {
  const authorization = useAnswer(screen, {
    ask: () =>
      $oruLoading.during(FSSBaseWebservice.authenticate({ user: user.getUser() }), { holdsScans: false }),
    whenFailed: inPopup('errAuthorization'),
    isQuiet: true,
  })

  screen.header(() => ({
    title: text('fssTitle'),
    back: screens.behind?.state === 'main-sales-floor-tool',
  }))
  openScannedItems(screen)
  void authorization.ask()
  void putOnFeature()

  return { tasks }
}

const tasks = [
  { name: 'viewFeatureDetails', icon: 'auditing', state: 'fss-feature-details-scan' },
  { name: 'featureConfirmation', icon: 'check', state: 'fss-feature-confirmation' },
  { name: 'viewReadyToSet', icon: 'clock', state: 'fss-readytoset' },
  { name: 'viewAllFeatures', icon: 'list', state: 'fss-viewallfeatures' },
] as const
