import { callStore, input, type WrapperOptions } from '../operation'

interface ExceptionsOptions extends WrapperOptions {
  itemNbr: string
  /** This field and the next two widen the search from the item to its division, department or category. */
  divisionExceptions: boolean
  departmentExceptions: boolean
  categoryExceptions: boolean
  /** Limits the search to items on feature. */
  featureOnlyExceptions: boolean
  /** The kind of work to create, such as "pick". */
  type: string
}

export const ActivitiesServicePublic = {
  OruExceptionsOnDemand({ user, itemNbr, type, ...wanted }: ExceptionsOptions) {
    const { departmentExceptions, categoryExceptions, featureOnlyExceptions, divisionExceptions } = wanted
    return callStore({
      user,
      path: '/storemgmttools/oruExceptionsOnDemand',
      account: 'storeManagement',
      service: 'OruExceptionsOnDemand',
      action:
        '/StoreSystems/StoreServices/wsdl/OruExceptionsOnDemand/1.0/soap11/OruExceptionsOnDemand/OruExceptionsOnDemand',
      gateway: '/oruExceptionsOnDemand',
      qualified: ['Item', 'OruExceptionsOnDemandInput'],
      fields: {
        oruExceptionsOnDemandRequest: {
          input: input(user, { languageCode: user.language }),
          Item: { number: itemNbr },
          OruExceptionsOnDemandInput: {
            departmentExceptions,
            categoryExceptions,
            featureOnlyExceptions,
            divisionExceptions,
            exceptionType: type,
          },
        },
      },
      changes: true,
    })
  },
}
