export const inGroups = <T>(all: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(all.length / size) }, (_, group) =>
    all.slice(group * size, (group + 1) * size),
  )

/**
 * The catalog takes at most 200 UPCs in a request. They are sent in groups of 100, and the last two groups together.
 */
export function catalogBatches<T>(all: readonly T[]): T[][] {
  const groups = inGroups(all, 100)
  return groups.length > 1 ? [...groups.slice(0, -2), groups.slice(-2).flat()] : groups
}
