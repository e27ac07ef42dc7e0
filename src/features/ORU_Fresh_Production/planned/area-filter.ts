import { appCache } from '@/core/app-cache'
import type { FreshProductArea } from '../services/freshProduction.records'

export type FilteredArea = Pick<FreshProductArea, 'productAreaId' | 'productAreaName' | 'visible'>

const KEY = 'freshProductionFilter'

const filters = () => appCache().get<Record<string, FilteredArea[]>>(KEY) ?? { '80': [], '98': [] }

/** The areas of a category as they were when its filter was last opened or set. */
export const filterOf = (category: string) => filters()[category] ?? []

export const setFilterOf = (category: string, areas: readonly FilteredArea[]) =>
  appCache().add(KEY, {
    ...filters(),
    [category]: areas.map(({ productAreaId, productAreaName, visible }) => ({
      productAreaId,
      productAreaName,
      visible,
    })),
  })

/** Hides the areas that the filter excludes; new areas stay visible. Returns whether the filter excludes any. */
export function applyFilter(category: string, areas: readonly FreshProductArea[]) {
  const hidden = filterOf(category).filter(({ visible }) => !visible)
  for (const area of areas)
    area.visible = !hidden.some(({ productAreaId }) => productAreaId === area.productAreaId)
  return hidden.length > 0
}
