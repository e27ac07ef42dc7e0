import { wasCancelled } from '@/back-end/service-error'
import { beforeAnotherTry } from '@/core/requests-under-way'

const MOST = 5

/**
 * Runs `act` for each task, at most five at a time. A task that was cancelled along with another request runs again.
 */
export function fiveAtOnce<T>(act: (task: T) => Promise<unknown>, mayStart = () => true) {
  const waiting: T[] = []
  let underWay = 0

  function goOn() {
    while (waiting.length && underWay < MOST && mayStart()) void run(waiting.shift()!)
  }

  async function run(task: T) {
    underWay++
    try {
      await act(task)
    } catch (failure) {
      if (wasCancelled(failure)) {
        waiting.unshift(task)
        await beforeAnotherTry()
      }
    }
    underWay--
    goOn()
  }

  return {
    goOn,
    add(tasks: readonly T[]) {
      waiting.push(...tasks)
      goOn()
    },
  }
}
