import { url, type WrapperOptions } from '@/back-end/operation'
import { quantityOf } from '@/core/formats/quantity'
import { known } from './adapters/audit-task'
import { withNumbers } from './adapters/numbers'
import { inAudit, read, readList } from './audit-call'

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
    read<CompletionStatus>({
      user,
      ...inAudit('AuditStatusServices'),
      reads: 'inventoryStatus',
      method: 'GET',
      urlSuffix: '/inventorystatus',
      adapter: ({ serviceStatus, recountStatus }) => ({
        serviceStatus: quantityOf(serviceStatus),
        recountStatus: quantityOf(recountStatus),
      }),
    }),

  GetZoneSummary: ({ user }: WrapperOptions) =>
    readList(
      user,
      'AuditStatusServices',
      '/inventorystatus/zonewisestatus',
    )(
      'zoneInventoryStatus',
      withNumbers<ZoneStatus>('tagCount', 'tagCounted', 'recountCompleted', 'recountNotStarted'),
    ),

  GetZoneTagRecountStatus: ({ user, zoneid }: WrapperOptions & { zoneid: number | string }) =>
    readList(
      user,
      'AuditStatusServices',
      url`/inventorystatus/zonewisestatus/${zoneid}`,
    )('tagInventoryStatus', known<TagStatus>),

  /** Whether any of the service's counters has made errors. */
  GetErrorIndicator: ({ user }: WrapperOptions) =>
    read({
      user,
      ...inAudit('CounterSumServices'),
      reads: 'CounterSummaryStatus',
      method: 'GET',
      urlSuffix: '/counterSummary',
      adapter: ({ errorIndicator }) => errorIndicator === 'Y',
    }),

  GetUsers: ({ user }: WrapperOptions) =>
    readList(
      user,
      'CounterSumServices',
      '/counterSummary/counterErrorStatus',
    )('CounterErrorStatus', withNumbers<CounterErrors>('errorValue')),

  /** The list has one entry, or none if the service has no figures of the counter. */
  GetCounterDetail: ({ user, counterId }: CounterOptions) =>
    readList(
      user,
      'CounterSumServices',
      url`/counterSummary/counterErrorDetail?counterId=${counterId}`,
    )(
      'CounterSummary',
      withNumbers<CounterFigures>('errorValue', 'errorRate', 'countedValue', 'skusCounted', 'tagsCounted'),
    ),

  GetCountersCount: ({ user, counterId }: CounterOptions) =>
    readList(
      user,
      'CounterSumServices',
      url`/counterSummary/counterTagErrorDetail/${counterId}`,
    )('CounterTagErrorDetail', withNumbers<TagErrors>('errorValue')),
}
