/** While a press or a scan is being dealt with, another one does nothing but `whenBusy`. */
export function oneAtATime<About extends unknown[]>(
  act: (...about: About) => Promise<unknown>,
  whenBusy?: () => unknown,
) {
  let isUnderWay = false
  return async (...about: About) => {
    if (isUnderWay) return void whenBusy?.()
    isUnderWay = true
    await act(...about).finally(() => (isUnderWay = false))
  }
}
