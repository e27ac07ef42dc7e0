import { wasUnanswered } from '@/back-end/service-error'
import { text } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

/** Whoever tries again after a lost answer might pick twice. */
export const tellNotPicked = (failure: unknown) =>
  $kvBasicPopup.show({
    msg: text('errPickFail') + (wasUnanswered(failure) ? text('pickMayBeMade') : ''),
  })
