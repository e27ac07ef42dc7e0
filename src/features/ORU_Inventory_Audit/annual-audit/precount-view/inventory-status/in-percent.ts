/** How much is done, as the service tells it, for a ring. */
export const inPercent = (done?: number) => ({
  done,
  total: 100,
  figure: done === undefined ? undefined : `${done}%`,
})
