import { callStore, input, type WrapperOptions } from '../operation'

interface ExceptionsOptions extends WrapperOptions {
  itemNbr: string
  /** For all that is sold beside the item: in its division, department or category. */
  divisionExceptions: boolean
  departmentExceptions: boolean
  categoryExceptions: boolean
  /** Only for what is on feature. */
  featureOnlyExceptions: boolean
  /** Which work the back end is to find, such as "pick". */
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
      changes: 'oruExceptionsOnDemandResponse',
    })
  },
}
