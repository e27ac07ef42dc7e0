import type { WrapperOptions } from '../operation'
import { callRestService } from '../transport/rest-call'

interface TokenReply {
  userAuthResponse?: { responseMessage?: { Token?: string } }
}

export const AuthenticationServices = {
  /**
   * Gets a token for the associate's password. Calls `callRestService` without `renewToken`, because a new token
   * doesn't help against a refused password.
   */
  Authenticate: ({ user }: WrapperOptions) =>
    callRestService<TokenReply & { data?: TokenReply }>({
      user,
      dpdomain: 'MES',
      method: 'GET',
      urlSuffix: '/AuthenticateUser',
    }),
}
