import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { formatModularNbrFromObj } from '@/core/formats/helpers'
import { user } from '@/core/user'
import { logEvent } from './events'
import type { SectionWorkSection } from './section'

/**
 * The items of the section's modulars. If a plan can't be loaded, the promise is rejected. The next call loads only
 * the missing plan again.
 */
export async function itemsOf(section: SectionWorkSection): Promise<ProductInLocation[]> {
  const plans = (section.plans ??= {})
  const planIds = new Set(section.modulars.flatMap(({ modlrPlanID = [] }) => modlrPlanID))
  const isComplete = [...planIds].every((planId) => planId in plans)
  const asked = [...planIds].map((planId) => (plans[planId] ??= ask(section, planId)))
  if (!isComplete) logEvent('LOG_GET_PRODUCTS_IN_LOCATION', 'SYSTEM')
  return (await Promise.all(asked)).flat().filter(standsIn(section))
}

/**
 * The item's position in the modulars, such as "0012-0003-0007". Only plans that were already requested are searched.
 */
export async function positionIn(section: SectionWorkSection, itemNbr: string): Promise<string> {
  const plans = await Promise.allSettled(Object.values(section.plans ?? {}))
  const items = plans.flatMap((plan) => (plan.status === 'fulfilled' ? plan.value : []))
  const found = items.filter(standsIn(section)).find(({ item }) => Number(item) === Number(itemNbr))
  if (!found) return ''
  const { category: catgId, section: sectionId, location: sequenceNbr } = found
  return formatModularNbrFromObj({ catgId, sectionId, sequenceNbr })
}

async function ask(section: SectionWorkSection, planId: string) {
  try {
    const { GetProductsInLocation } = ItemLookupServicesPublic
    return await GetProductsInLocation({ user: user.getUser(), planId, forApp: true })
  } catch (failure) {
    delete section.plans![planId]
    throw failure
  }
}

/** A plan covers several sections, so the items of the others are left out. */
function standsIn({ modulars }: SectionWorkSection) {
  const isAmong = (number: string, own: 'modlrDeptNbr' | 'modlrCatgNbr' | 'modlrSecNbr') =>
    modulars.some((modular) => Number(modular[own]) === Number(number))
  return ({ department, category, section }: ProductInLocation) =>
    isAmong(department, 'modlrDeptNbr') &&
    isAmong(category, 'modlrCatgNbr') &&
    isAmong(section, 'modlrSecNbr')
}
