import { isHalyard } from '@/core/device/host-container'
import { user, type UserDetails } from '@/core/user'
import { AuthenticationServices } from './operations/authentication'

const asking = new WeakMap<UserDetails, Promise<void>>()

/** Gets a token for the associate's password. Only used inside the host container. */
export function authenticate(associate: UserDetails): Promise<void> {
  async function ask() {
    const reply = await AuthenticationServices.Authenticate({ user: { ...associate, token: '' } })
    const { userAuthResponse } = reply.data ?? reply
    associate.token = userAuthResponse?.responseMessage?.Token ?? ''
  }
  // Several requests may be refused at the same time. They share one request for a new token.
  const answer = asking.get(associate) ?? ask().finally(() => asking.delete(associate))
  asking.set(associate, answer)
  return answer
}

/** Gets a new token after the back end refused `refused`. Resolves to true if the associate has a new one. */
export async function renewToken(associate: UserDetails, refused: string): Promise<boolean> {
  const isNew = () => !!associate.token && associate.token !== refused
  if (isNew() || !user.isSignedIn(associate.userid)) return isNew()
  try {
    await (isHalyard() ? authenticate(associate) : user.askDevice())
  } catch (failure) {
    console.error('there is no new token', failure)
  }
  return isNew()
}
