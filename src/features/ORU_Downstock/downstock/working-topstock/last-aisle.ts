import { appCache } from '@/core/app-cache'
import type { DownstockAisle } from '../../services/adapters/downstock-adapter.service'

const KEY = 'dsActiveAisleName'

export const rememberAisle = (name: string) => appCache().add(KEY, name)

/** The aisle that was worked last comes first, then those with the most to do. */
export function inOrderOfWork(aisles: readonly DownstockAisle[]): DownstockAisle[] {
  const last = appCache().get<string>(KEY)
  return [...aisles].sort(
    (one, other) =>
      Number(other.aisleName === last) - Number(one.aisleName === last) ||
      other.outsAndLowsAisleTotal - one.outsAndLowsAisleTotal ||
      byName(one.aisleName, other.aisleName),
  )
}

/** A9, A10, B1. */
const byName = (one: string, other: string) => one.localeCompare(other, undefined, { numeric: true })
