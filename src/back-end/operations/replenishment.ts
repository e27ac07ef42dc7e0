import { hasFeature } from '@/core/app-config'
import { locale } from '@/core/formats/number-formats'
import { settings } from '@/core/settings'
import { readOrderPlan, type ReplenishmentDetails, type ReplenishmentOut } from '../adapters/order-plan'
import { callRest, url, type WrapperOptions } from '../operation'
import type { ServiceError } from '../service-error'

interface ItemOptions extends WrapperOptions {
  itemNbr: string
  /** 1 for stores, 18 for clubs. */
  division: number
}

/** Operations of the replenishment services, which know how an item gets into the store. */
export const replenishmentOperations = {
  /** The item's current and planned orders for this number of days. */
  async GetReplenishmentDetails({
    user,
    itemNbr,
    division,
    days,
  }: ItemOptions & { days: number }): Promise<ReplenishmentDetails> {
    if (!hasFeature('@UA-PRAVON-API'))
      throw { errorCode: 404, errorDesc: 'Store does not call Pravon Service' } satisfies ServiceError
    const { country, site } = user
    const urlSuffix = url`/v1/api/orderplan?applicationId=${settings.orderPlanApplicationId}&country=${country}&division=${division}&location=${site}&item=${itemNbr}&horizon=${days}&languageCode=${locale()}`
    return callRest({
      user,
      dpdomain: 'Pravon',
      method: 'GET',
      urlSuffix,
      gateway: urlSuffix,
      application: 'Pravon',
      reads: true,
      adapter: readOrderPlan,
    })
  },

  /** The reason why the item can't be supplied. */
  GetReplenishmentOutDetails({ user, itemNbr, division }: ItemOptions): Promise<ReplenishmentOut> {
    return callRest({
      user,
      dpdomain: 'Ostrel',
      method: 'GET',
      urlSuffix: url`/storeapi/itemexceptions/${user.country}/${division}/${user.site}/${itemNbr}?languageCode=${locale()}`,
      reads: true,
    })
  },
}
