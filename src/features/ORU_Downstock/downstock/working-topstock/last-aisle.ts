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

/** Sorts A9 before A10. */
const byName = (one: string, other: string) => one.localeCompare(other, undefined, { numeric: true })
