import { loggedTogether } from '@/kit/ask-back-end'

/** Runs an operation, and tells the usage log which service was asked. Features tell it no version. */
export const asking = (serviceName: string, told: object = {}) =>
  loggedTogether('Features', { version: undefined, ...told, serviceName })
