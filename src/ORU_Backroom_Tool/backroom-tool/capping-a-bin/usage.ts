import { appScope } from '@/ORU_Mobile/core/app-scope'
import { LoggingServices } from '@/ORU_SOAPClient/services/logging.service.public'

export const SECTION = 'Backroom Tool'

/** Tells the usage log what became of a scan. */
export const note = (fields: object) =>
  LoggingServices.LogEvent({ appSection: SECTION, version: appScope.appVersion, ...fields })
