/** While a press or a scan is being dealt with, another one does nothing. */
export function oneAtATime<About extends unknown[]>(act: (...about: About) => Promise<unknown>) {
  let isUnderWay = false
  return async (...about: About) => {
    if (isUnderWay) return
    isUnderWay = true
    try {
      await act(...about)
    } finally {
      isUnderWay = false
    }
  }
}
