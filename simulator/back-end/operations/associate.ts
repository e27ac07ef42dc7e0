/*
 * Checks feedback entries without storing them, and answers two lookups with the clock status and
 * the division that the store holds.
 */
import { Refusal } from '../../types.ts'
import { gatewayOperation, restOperation } from '../operation.ts'
import { settings } from '../settings.ts'

export const operations = [
  restOperation({
    domain: 'Mobility',
    method: 'POST',
    path: '/stores/api/feedbacks/v1/entry/:country/:site',
    headers: { 'KVT-SVC-ServiceName': 'feedback.crud' },
    answer({ productId, userId, subject, body, like }) {
      if (productId !== settings.feedbackProductId) throw new Refusal('There is no such product')
      // The type of like is tested, not its truth, because false is a valid value. An empty body
      // passes as well, since it is still a string.
      if (!userId || !subject || typeof body !== 'string' || typeof like !== 'boolean')
        throw new Refusal('A feedback has userId, subject, body and like')
      return 'SUCCESS'
    },
  }),

  gatewayOperation({
    application: 'Wennic',
    method: 'GET',
    path: '/status/:store',
    answer({ SearchString, SearchType }, { clockStatus }) {
      // Refuses any small letter, but lets digits and other characters through. An absent
      // SearchString is refused too.
      if (SearchType !== 'U' || !/^[^a-z]+$/.test(SearchString ?? ''))
        throw new Refusal(`"${SearchString}" is no user id in capitals`)
      return `<HTML><BODY>${clockStatus}</BODY></HTML>`
    },
  }),

  restOperation({
    domain: 'Wages',
    method: 'GET',
    path: '/marketOrchestration/api/marketStores/v1/:country/:store/',
    answer: ({ country, store }, { division }) => ({ country, store, division }),
  }),
]
