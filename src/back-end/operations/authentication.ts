import type { WrapperOptions } from '../operation'
import { callRestService } from '../transport/rest-call'

interface TokenReply {
  userAuthResponse?: { responseMessage?: { Token?: string } }
}

export const AuthenticationServices = {
  /** Asks for a token by the associate's password. A refused password is no refused token, so it is sent once. */
  Authenticate: ({ user }: WrapperOptions) =>
    callRestService<TokenReply & { data?: TokenReply }>({
      user,
      dpdomain: 'MES',
      method: 'GET',
      urlSuffix: '/AuthenticateUser',
    }),
}
