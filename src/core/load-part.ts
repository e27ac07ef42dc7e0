import { broadcast } from './events'

/** Loads a part of the app when it is needed. If that fails, the shell finds out whether a restart helps. */
export async function loadPart<T>(load: () => Promise<T>): Promise<T> {
  try {
    return await load()
  } catch (error) {
    broadcast('partNotLoaded')
    throw error
  }
}
