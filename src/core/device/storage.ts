import { attempt } from './attempt'

/** What the web view keeps when the app closes. Some web views have no storage, or refuse it, or it is full. */
export const storage = {
  get: (key: string) => attempt(`read ${key}`, () => window.localStorage.getItem(key)),
  set: (key: string, value: string) =>
    void attempt(`keep ${key}`, () => window.localStorage.setItem(key, value)),

  /** Removes keys that the host container has stored for the time in which the app is open. */
  removeFromHost(...keys: string[]) {
    for (const kind of ['sessionStorage', 'localStorage'] as const)
      attempt(`empty the ${kind}`, () => keys.forEach((key) => window[kind].removeItem(key)))
  },
}
