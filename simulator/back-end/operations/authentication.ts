/*
 * Answers an authentication request with the token that the given user already has.
 */
import { restOperation } from '../operation.ts'

export const operations = [
  restOperation({
    domain: 'MES',
    method: 'GET',
    path: '/AuthenticateUser',
    answer: (_, { user }) => ({ userAuthResponse: { responseMessage: { Token: user.token } } }),
  }),
]
