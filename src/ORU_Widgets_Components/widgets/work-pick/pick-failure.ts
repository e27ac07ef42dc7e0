import { text } from '@/ORU_Mobile/core/text'
import { wasUnanswered } from '@/ORU_SOAPClient/service-error'
import { $kvBasicPopup } from '../../components/basic-popup/kv-basic-popup'

/** Whoever tries again after a lost answer might pick twice. */
export const tellNotPicked = (failure: unknown) =>
  $kvBasicPopup.show({
    msg: text('errPickFail') + (wasUnanswered(failure) ? text('pickMayBeMade') : ''),
  })
