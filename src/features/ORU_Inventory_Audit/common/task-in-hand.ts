import { reactive } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { countTask, type CountTaskLocation } from './count-task'
import { leaveWithout } from './refuse'

/** The task that the associate has chosen. Without one, an error shows and the screen closes. */
export function taskInHand(screen: Screen): CountTaskLocation {
  const task = countTask.get()
  if (!task) screen.onEntered(leaveWithout(screen, 'errCurrentLocation'))
  return task ?? reactive({ fixtureType: '', taskType: '' })
}
