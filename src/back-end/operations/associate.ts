/*
 * Builds the requests about the associate at work: feedback, clock-in status and a market store
 * lookup. The object also spreads `AuthenticationServices`, so its callers can reach
 * `Authenticate` here too. The operations take site and user from `user` and leave sending and
 * reply handling to `callRest` or `BaseService`.
 */
import { padLeft } from '@/core/formats/helpers'
import { settings } from '@/core/settings'
import { callRest, url, type WrapperOptions } from '../operation'
import { AuthenticationServices } from './authentication'
import { BaseService } from './base'

interface Feedback {
  subject: string
  message: string
  liked: boolean
}

export const AssociateServicesPublic = {
  ...AuthenticationServices,

  SendFeedback({ user, data }: WrapperOptions & { data: Feedback }) {
    return callRest({
      user,
      changes: true,
      dpdomain: 'Mobility',
      method: 'POST',
      urlSuffix: url`/stores/api/feedbacks/v1/entry/${user.country}/${user.site}`,
      data: {
        productId: settings.feedbackProductId,
        userId: user.userid,
        subject: data.subject,
        body: data.message,
        like: data.liked,
      },
    })
  },

  /** The reply is a short web page. Its body is 1 if the associate is clocked in. */
  CheckClockinStatus({ user }: WrapperOptions) {
    // The status address wants `s` and five digits, so site 1234 becomes `s01234`.
    const store = `s${padLeft(user.site, 5, '0')}`
    return BaseService.callAPICService<string>({
      user,
      application: 'Wennic',
      responseType: 'any',
      method: 'GET',
      servicePath: url`/status/${store}?SearchString=${user.userid.toUpperCase()}&Action=1&SearchType=U&ForwardUrl=NONE&DebugLevel=0`,
    })
  },

  /** No screen calls this operation. */
  IsKorvoOrTallis({ user }: WrapperOptions) {
    // A site with an entry in `marketStores` is looked up under that entry. A site without one
    // falls back to its own number.
    const store = settings.testStores.marketStores[user.site] ?? user.site
    return callRest({
      user,
      reads: true,
      dpdomain: 'Wages',
      method: 'GET',
      urlSuffix: url`/marketOrchestration/api/marketStores/v1/${user.country}/${store}/`,
    })
  },
}
