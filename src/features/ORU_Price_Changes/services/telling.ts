import type { WrapperOptions } from '@/back-end/operation'
import type { Operation } from '@/back-end/operations/logging'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'

export const tell = (key: TextKey, duration = 4000) => $kvToastr.success(text(key), duration)
export const tellFailure = (key: TextKey, duration = 4000) => $kvToastr.error(text(key), duration)
/** There is nothing to do, which is no failure. */
export const tellNone = (key: TextKey) => $kvToastr.info(text(key), 4000)

/** As `logged`, by the names under which the usage log knows price changes, and with the fields that it is told. */
export const toldOfPrices = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  options: Omit<Options, 'user'>,
  fields: object = {},
): Promise<Result> =>
  loggedTogether(PRICE_CHANGES, {
    application_name: 'PRICE_CHANGES',
    serviceName: operation.name,
    ...fields,
  })(operation, options)

export const PRICE_CHANGES = 'Price Changes'
