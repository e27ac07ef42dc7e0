import { appCache } from '@/ORU_Mobile/core/app-cache'
import type { UserDetails } from '@/ORU_Widgets_Components/components/user/user'

/** What a store says once for all: the first answer is kept until the associate works in another store. */
export async function oncePerStore<T>(key: string, user: UserDetails, ask: () => Promise<T>): Promise<T> {
  const known = appCache().get<T>(key)
  if (known) return known
  const { site, country } = user
  const answer = await ask()
  // The associate may work in another store by now.
  if (user.site === site && user.country === country) appCache().add(key, answer)
  return answer
}
