import { userAgent } from '@/core/device/web-view'
import { settings } from '@/core/settings'
import { user, type UserDetails } from '@/core/user'
import { fiveDigits, isInternalNetwork } from '../transport/addresses'
import { limited } from '../transport/call'
import { sendHttp } from '../transport/http'

/** A call as the usage log records it. */
interface ServiceCallRecord {
  name: string
  time_called: string
  time_responded: string
  /** In seconds, like every duration in this file. */
  total_time: number
  successful: boolean
}

/** A call as section work's events report it. */
interface ServiceStatusRecord {
  name: string
  success: boolean
  statusCode: number | undefined
  statusDesc: string | undefined
  serviceTimeTaken: number
}

interface LogFields {
  appSection?: string
  version?: string
  [field: string]: unknown
}

export type Operation<Options, Result> = (options: Options) => Promise<Result>

const QUIET_MS = 2000

export const LoggingServices = {
  StartSession: () => new LoggingSession(),

  /**
   * Reports an action of a screen to the usage log, once the session's calls have settled. Callers don't wait for it.
   */
  LogEvent(fields: LogFields, session?: LoggingSession, associate = user.getUser()): void {
    if (session) void logWhenFinished(fields, session, associate)
    else LoggingServices.callLogService(usageRecord(fields, associate))
  },

  /** Posts a record as it is. If the request fails, the record is lost. */
  callLogService(record: object): void {
    const { url, token } = settings.logCollector
    const headers = { Authorization: `Splunk ${token}` }
    limited(url, (handle) =>
      sendHttp({ method: 'POST', url, headers, data: { event: record } }, handle),
    ).catch(() => {})
  },
}

/** Runs the calls of one action of a screen, and keeps their names, times and outcomes. */
export class LoggingSession {
  readonly session_start = performance.now()
  session_end?: number
  private readonly outstanding = new Set<object>()
  private readonly calls: ServiceCallRecord[] = []
  private readonly statuses: ServiceStatusRecord[] = []
  private timer?: ReturnType<typeof setTimeout>
  private finish!: () => void
  private readonly whenFinished = new Promise<void>((resolve) => (this.finish = resolve))

  async callService<Options, Result>(
    operation: Operation<Options, Result>,
    options: Options,
  ): Promise<Result> {
    const settled = this.start(operation.name)
    try {
      const result = await operation(options)
      settled(true, 200, 'Success')
      return result
    } catch (failure) {
      const { errorCode, errorDesc } = (failure ?? {}) as { errorCode?: string | number; errorDesc?: string }
      const code = parseInt(String(errorCode), 10)
      settled(false, Number.isNaN(code) ? undefined : code, errorDesc)
      throw failure
    }
  }

  /** Resolves 2 s after the last call has settled. */
  finished = () => this.whenFinished

  records = () => this.calls

  /** No screen calls this method. */
  recordArray = () => this.statuses

  private start(name: string) {
    const token = {}
    this.outstanding.add(token)
    const start = performance.now()
    const time_called = new Date().toISOString()
    return (successful: boolean, statusCode?: number, statusDesc?: string) => {
      const total_time = (performance.now() - start) / 1000
      this.calls.push({ name, time_called, time_responded: new Date().toISOString(), total_time, successful })
      this.statuses.push({ name, success: successful, statusCode, statusDesc, serviceTimeTaken: total_time })
      this.outstanding.delete(token)
      clearTimeout(this.timer)
      this.timer = setTimeout(() => this.outstanding.size || this.finish(), QUIET_MS)
    }
  }
}

async function logWhenFinished(fields: LogFields, session: LoggingSession, associate: UserDetails) {
  await session.finished()
  session.session_end = performance.now()
  const total_time_taken = (session.session_end - session.session_start - QUIET_MS) / 1000
  await new Promise((resolve) => setTimeout(resolve))
  LoggingServices.callLogService(
    usageRecord({ ...fields, services: session.records(), total_time_taken }, associate),
  )
}

/** The caller's fields replace those of the same name. The version falls back to "TEST". */
function usageRecord(fields: LogFields, { userid, site, country, siteType }: UserDetails) {
  const { version } = fields
  const record: LogFields = {
    timestamp: new Date().toISOString(),
    userid,
    site: fiveDigits(String(Number(site) || 0)),
    country,
    site_type: siteType.toLowerCase() === 'store' ? 'KORVO' : 'CLUB',
    app_name: 'ORU',
    version: undefined,
    page: window.location.hash,
    device_type: deviceType(),
    environment: settings.environment,
  }
  return { ...record, ...fields, version: !version || version === '#VERSION#' ? 'TEST' : version }
}

/** The user agent of a store device names its system and model: (Linux; Android 4.4.4; MC40N0 Build/KPV21). */
function deviceType() {
  if (!isInternalNetwork()) return { os: 'N/A', hardware: { category: 'BYOD', build: '' } }
  const [, os, hardware = 'UnknownXX'] = (/\(([^)]*)\)/.exec(userAgent())?.[1] ?? '')
    .split(';')
    .map((piece) => piece.trim())
  const [name] = hardware.split(' ')
  return { os, hardware: { category: name.slice(0, -2), build: name.slice(-2) } }
}
