/** Runs `act` for one tap or scan at a time. Until it has settled, further ones only run `whenBusy`. */
export function oneAtATime<About extends unknown[]>(
  act: (...about: About) => Promise<unknown>,
  whenBusy?: () => unknown,
) {
  let isUnderWay = false
  return async (...about: About): Promise<void> => {
    if (isUnderWay) return void whenBusy?.()
    isUnderWay = true
    try {
      await act(...about)
    } finally {
      isUnderWay = false
    }
  }
}
