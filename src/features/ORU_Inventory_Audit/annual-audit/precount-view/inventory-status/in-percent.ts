/** Turns a percentage of the service into the values of a ring. */
export const inPercent = (done?: number) => ({
  done,
  total: 100,
  figure: done === undefined ? undefined : `${done}%`,
})
