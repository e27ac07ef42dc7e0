import { appCache } from '@/core/app-cache'
import { configuredValues, hasFlag } from '@/core/app-config'

/** Stores the categories of a club's pallet items that need an expiration date. */
export function getMandatoryExpirationItems() {
  if (appCache().has('expiryMap')) return
  const categories = hasFlag('@UA-MANDATORY-EXP') ? configuredValues() : []
  appCache().add('expiryMap', Object.fromEntries(categories.map((category) => [category.trim(), true])))
}

/** Whether the items of this category need an expiration date. */
export const needsExpiryDate = (category: number) =>
  !!appCache().get<Record<string, true>>('expiryMap')?.[category]
