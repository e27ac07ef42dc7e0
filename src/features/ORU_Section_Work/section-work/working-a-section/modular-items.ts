import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { formatModularNbrFromObj } from '@/core/formats/helpers'
import { user } from '@/core/user'
import { logEvent } from './events'
import type { SectionWorkSection } from './section'

/**
 * The items that stand in the section's modulars. Fails when a plan can't be had: that one alone is asked for again, the
 * others only once.
 */
export async function itemsOf(section: SectionWorkSection): Promise<ProductInLocation[]> {
  const plans = (section.plans ??= {})
  const planIds = new Set(section.modulars.flatMap(({ modlrPlanID = [] }) => modlrPlanID))
  const isComplete = [...planIds].every((planId) => planId in plans)
  const asked = [...planIds].map((planId) => (plans[planId] ??= ask(section, planId)))
  if (!isComplete) logEvent('LOG_GET_PRODUCTS_IN_LOCATION', 'SYSTEM')
  return (await Promise.all(asked)).flat().filter(standsIn(section))
}

/** Where an item stands in them, as far as that was found out: "0012-0003-0007" */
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

/** A plan is for more than one section. */
function standsIn({ modulars }: SectionWorkSection) {
  const isAmong = (number: string, own: 'modlrDeptNbr' | 'modlrCatgNbr' | 'modlrSecNbr') =>
    modulars.some((modular) => Number(modular[own]) === Number(number))
  return ({ department, category, section }: ProductInLocation) =>
    isAmong(department, 'modlrDeptNbr') &&
    isAmong(category, 'modlrCatgNbr') &&
    isAmong(section, 'modlrSecNbr')
}
