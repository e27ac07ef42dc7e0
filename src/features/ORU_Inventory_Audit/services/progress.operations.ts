import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { known } from './adapters/audit-task'
import { only, withNumbers } from './adapters/numbers'
import { inAudit } from './audit-call'
import { list } from './audit-list'

/** The progress of the service's counts and of the store's recounts, in percent. Unknown values are missing. */
interface CompletionStatus {
  serviceStatus?: number
  recountStatus?: number
}

export interface ZoneStatus {
  zoneid: number | string
  zone: string
  tagCount: number
  tagCounted: number
  recountCompleted: number
  recountNotStarted: number
}

/** The status of a tag. Of the recount fields, the one with the value 1 tells the state of the recount. */
export interface TagStatus {
  tagid: number | string
  /** "N" until the service has counted the tag. */
  counted?: string
  /** "Y" if the tag was deleted. */
  deleted?: string
  voided?: string
  recountNotStarted?: number
  recountInProgress?: number
  recountCompleted?: number
  recountNotNeeded?: number
  recountNotGenerated?: number
}

/** A person who counts for the service, and the value of their errors. */
export interface CounterErrors {
  counterId: number | string
  /** "Y" or "N" */
  errorIndicator: string
  errorValue: number
}

interface CounterFigures {
  errorValue: number
  errorRate: number
  countedValue: number
  skusCounted: number
  tagsCounted: number
}

export interface TagErrors {
  zoneName: string
  tagId: number | string
  errorValue: number
}

type CounterOptions = WrapperOptions & { counterId: number | string }

/** The progress on inventory day, and the errors of the counting service. */
export const progressOperations = {
  GetZoneCompletionPercentage: ({ user }: WrapperOptions) =>
    callRest<CompletionStatus>({
      user,
      ...inAudit('AuditStatusServices'),
      reads: 'inventoryStatus',
      method: 'GET',
      urlSuffix: '/inventorystatus',
      adapter: only<CompletionStatus>('serviceStatus', 'recountStatus'),
    }),

  GetZoneSummary: ({ user }: WrapperOptions) =>
    list(
      user,
      'AuditStatusServices',
      '/inventorystatus/zonewisestatus',
    )(
      'zoneInventoryStatus',
      withNumbers<ZoneStatus>('tagCount', 'tagCounted', 'recountCompleted', 'recountNotStarted'),
    ),

  GetZoneTagRecountStatus: ({ user, zoneid }: WrapperOptions & { zoneid: number | string }) =>
    list(
      user,
      'AuditStatusServices',
      url`/inventorystatus/zonewisestatus/${zoneid}`,
    )('tagInventoryStatus', known<TagStatus>),

  /** Whether any of the service's counters has made errors. */
  GetErrorIndicator: ({ user }: WrapperOptions) =>
    callRest<boolean>({
      user,
      ...inAudit('CounterSumServices'),
      reads: 'CounterSummaryStatus',
      method: 'GET',
      urlSuffix: '/counterSummary',
      adapter: ({ errorIndicator }) => errorIndicator === 'Y',
    }),

  GetUsers: ({ user }: WrapperOptions) =>
    list(
      user,
      'CounterSumServices',
      '/counterSummary/counterErrorStatus',
    )('CounterErrorStatus', withNumbers<CounterErrors>('errorValue')),

  GetCounterDetail: ({ user, counterId }: CounterOptions) =>
    callRest<CounterFigures>({
      user,
      ...inAudit('CounterSumServices'),
      reads: 'CounterSummary',
      method: 'GET',
      urlSuffix: url`/counterSummary/counterErrorDetail?counterId=${counterId}`,
      adapter: only<CounterFigures>('errorValue', 'errorRate', 'countedValue', 'skusCounted', 'tagsCounted'),
    }),

  GetCountersCount: ({ user, counterId }: CounterOptions) =>
    list(
      user,
      'CounterSumServices',
      url`/counterSummary/counterTagErrorDetail/${counterId}`,
    )('CounterTagErrorDetail', withNumbers<TagErrors>('errorValue')),
}
