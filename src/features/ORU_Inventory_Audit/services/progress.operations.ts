import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { known } from './adapters/audit-task'
import { only, withNumbers } from './adapters/numbers'
import { inAudit } from './audit-call'
import { list } from './audit-list'

/** How much is done of the service's counts and of the store's recounts, in percent, as far as that is known. */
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

/** A recount is in the state whose flag is 1. */
export interface TagStatus {
  tagid: number | string
  /** "N" until the service has counted. */
  counted?: string
  /** "Y" when it was. */
  deleted?: string
  voided?: string
  recountNotStarted?: number
  recountInProgress?: number
  recountCompleted?: number
  recountNotNeeded?: number
  recountNotGenerated?: number
}

/** Somebody who counts for the service. */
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

/** How far the inventory is on its day, and how well the service counts. */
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

  /** Whether anybody has made errors. */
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
