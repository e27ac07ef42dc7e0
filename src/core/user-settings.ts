const flags = new Map<string, unknown>()

/** What screens remember until the app is closed, such as that their instructions were shown. */
export const $userSettings = {
  get: (name: string) => flags.get(name),
  set<T>(name: string, value: T): T {
    flags.set(name, value)
    return value
  },
  /** No screen uses it. */
  has: (name: string) => flags.has(name),
}
