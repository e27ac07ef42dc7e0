import './style/app.css'
import { run } from './run'

const TICK_MS = 500
const MOST_TICKS = 11

window.load = run

/** Looks for something every half second, eleven times. */
function poll(isThere: () => boolean, go: () => void, giveUp: () => void) {
  let ticks = 0
  const timer = window.setInterval(() => {
    ticks++
    if (!isThere() && ticks < MOST_TICKS) return
    window.clearInterval(timer)
    if (isThere()) go()
    else giveUp()
  }, TICK_MS)
}

poll(
  () => window.letsGetStarted,
  () => window.load!(),
  () => window.history.back(),
)

/** A parent app's link may come before the app has started. */
window.handleOpenURL = (url) =>
  poll(
    () => !!window.navigateToState,
    () => window.navigateToState!(url),
    () => console.log('exceeded maximum retries waiting for navigateToState function to be available'),
  )
