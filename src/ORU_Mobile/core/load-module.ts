const loaded = new Map<string, Promise<unknown>>()

/** Loads something once. A failure is forgotten, so that the next try really tries. */
export async function loadOnce(key: string, load: () => Promise<unknown>): Promise<void> {
  const loading = loaded.get(key) ?? load()
  loaded.set(key, loading)
  try {
    await loading
  } catch (error) {
    loaded.delete(key)
    throw error
  }
}
