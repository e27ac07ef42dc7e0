import { isHalyard } from '@/core/device/host-container'
import { user, type UserDetails } from '@/core/user'
import { AuthenticationServices } from './operations/authentication'

const asking = new WeakMap<UserDetails, Promise<void>>()

/** Inside the host container, the back end gives the associate a token for their password. */
export function authenticate(associate: UserDetails): Promise<void> {
  async function ask() {
    const reply = await AuthenticationServices.Authenticate({ user: { ...associate, token: '' } })
    const { userAuthResponse } = reply.data ?? reply
    associate.token = userAuthResponse?.responseMessage?.Token ?? ''
  }
  // Several requests may be refused at the same time.
  const answer = asking.get(associate) ?? ask().finally(() => asking.delete(associate))
  asking.set(associate, answer)
  return answer
}

/** Looks for a new token after this one was refused. Tells whether the associate has one. */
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
