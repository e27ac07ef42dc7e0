import { storage } from './device/storage'

/** The in-memory map through which screens and features hand data to each other. */
const entries = new Map<string, unknown>()

/** Entries that stay when another associate or store comes, because they belong to the device or to the running app. */
const survivesTheStore = new Set([
  'parentAppData',
  'started',
  'activeSideMenu',
  'appSwapIntoItemLookup',
  // These entries also name the associate that they belong to, so nobody else gets them.
  'printerSettings',
])

const PREFIX = 'ORU_Mobile.'

const accessor = {
  add(key: string, value: unknown, args?: unknown) {
    entries.set(storedKey(key, args), value)
  },
  get<T = unknown>(key: string, args?: unknown): T | undefined {
    return entries.get(storedKey(key, args)) as T | undefined
  },
  has(key: string, args?: unknown) {
    return entries.get(storedKey(key, args)) !== undefined
  },
  remove(key: string, args?: unknown) {
    entries.delete(storedKey(key, args))
  },
  /** Forgets the shelf places of an item, which the last task has stored for printing. */
  clearCache() {
    entries.delete('modular')
  },
  localStorage: () => ofDevice,
}

export const appCache = () => accessor

/** The entries of `keptOnDevice` that were used since the app has started. */
export const fromDevice = new Map<string, object>()

/**
 * An entry that survives the next associate, and a restart of the app. Its key must name the store that it belongs to.
 * `keep` must be called after each change of it.
 */
export function keptOnDevice<T extends object>(key: string, empty: T) {
  const entry = (fromDevice.get(key) as T | undefined) ?? ofDevice.getStorage<T>(key) ?? empty
  fromDevice.set(key, entry)
  return { entry, keep: () => ofDevice.setStorage(key, JSON.stringify(entry)) }
}

/** Forgets an associate's work at a store, so that the next associate sees nothing of it. */
export function forgetStore() {
  for (const key of [...entries.keys()]) if (!survivesTheStore.has(key.split('/')[0]!)) entries.delete(key)
}

function storedKey(key: string, args: unknown) {
  if (!args) return key
  return `${key}/${Array.isArray(args) ? args.join('/') : String(args)}`
}

const ofDevice = {
  setStorage(key: unknown, value: unknown) {
    storage.set(PREFIX + String(key), String(value))
  },
  getStorage<T = unknown>(key: unknown): T | null | undefined {
    try {
      return JSON.parse(storage.get(PREFIX + String(key)) ?? 'null')
    } catch {
      return undefined
    }
  },
}
