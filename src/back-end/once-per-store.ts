import { appCache } from '@/core/app-cache'
import { user, type UserDetails } from '@/core/user'

/**
 * What a store says once for all: the first answer is kept until the associate works in another store. An empty list is
 * asked for again.
 */
export async function oncePerStore<T>(
  key: string,
  { site, country }: UserDetails,
  ask: () => Promise<T>,
): Promise<T> {
  const known = appCache().get<T>(key)
  if (known) return known
  const answer = await ask()
  // Somebody may be signed in at another store by now.
  const now = user.getUser()
  const isEmpty = Array.isArray(answer) && !answer.length
  if (!isEmpty && now.site === site && now.country === country) appCache().add(key, answer)
  return answer
}
