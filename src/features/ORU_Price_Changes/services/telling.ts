import type { WrapperOptions } from '@/back-end/operation'
import type { Operation } from '@/back-end/operations/logging'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { loggedTogether } from '@/kit/ask-back-end'

export const tell = (key: TextKey, duration = 4000) => $kvToastr.success(text(key), duration)
export const tellFailure = (key: TextKey, duration = 4000) => $kvToastr.error(text(key), duration)
/** For a message that there is nothing to do, which is no failure. */
export const tellNone = (key: TextKey) => $kvToastr.info(text(key), 4000)

/** Like `logged`, but with the names and fields that the usage log expects for price changes. */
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
