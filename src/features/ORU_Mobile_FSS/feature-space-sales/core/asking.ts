import { loggedTogether } from '@/kit/ask-back-end'

/** Runs an operation and notes its service in the usage log. The features' log entries have no version. */
export const asking = (serviceName: string, told: object = {}) =>
  loggedTogether('Features', { version: undefined, ...told, serviceName })
