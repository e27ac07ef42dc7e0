import { appCache } from '../core/app-cache'
import { appConfig, hasFlag } from '../landing-page/app-config'

/** Notes which categories of a club's pallet items need an expiration date. */
export function getMandatoryExpirationItems() {
  if (appCache().has('expiryMap')) return
  const configured = hasFlag('@UA-MANDATORY-EXP') ? (appConfig()?.appFeatureConfig.configuration ?? []) : []
  const categories = configured.flatMap(({ configValueText }) => configValueText.trim().split(','))
  appCache().add(
    'expiryMap',
    Object.fromEntries(categories.filter(Boolean).map((category) => [category, true])),
  )
}
