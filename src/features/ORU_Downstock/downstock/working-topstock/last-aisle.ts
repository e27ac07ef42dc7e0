import { appCache } from '@/core/app-cache'
import type { DownstockAisle } from '../../services/adapters/downstock-adapter.service'

const KEY = 'dsActiveAisleName'

export const rememberAisle = (name: string) => appCache().add(KEY, name)

/** Sorts the aisles: first the one worked last, then those with the most work. */
export function inOrderOfWork(aisles: readonly DownstockAisle[]): DownstockAisle[] {
  const last = appCache().get<string>(KEY)
  return [...aisles].sort(
    (one, other) =>
      Number(other.aisleName === last) - Number(one.aisleName === last) ||
      other.outsAndLowsAisleTotal - one.outsAndLowsAisleTotal ||
      byName(one.aisleName, other.aisleName),
  )
}

/** Sorts by zone, capitals first, and then by number: A9, A10, B1, a1. */
function byName(one: string, other: string) {
  const [zone, otherZone] = [one, other].map((name) => name.replace(/[^a-z]/gi, ''))
  if (zone !== otherZone) return zone! > otherZone! ? 1 : -1
  return numberIn(one) - numberIn(other)
}

const numberIn = (name: string) => Number(name.replace(/\D/g, ''))
