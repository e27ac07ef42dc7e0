/*
 * Builds requests for counts, zones, missed items, audit status, labels and tutorial pages, and
 * passes them to callRest. All but the product-location lookup get their service family and audit
 * id from inAudit, and that lookup is also the only one that adapts its reply. Calls with an
 * effect are marked with changes, the others with reads. Small helpers at the end build the shared
 * paths and the entries of a recorded count. Nothing here replaces an empty reply with an empty
 * value, unlike the read of audit-call.
 */
import dayjs from 'dayjs'
import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { printTime } from '@/back-end/operations/annual-audit'
import { appScope } from '@/core/app-scope'
import { AnnualAuditAdapter } from './adapters/annualAudit-adapter.service'
import { inAudit } from './audit-call'

type Options<Fields> = WrapperOptions & Fields
type Numbered = number | string

/**
 * The three parts of the path that countsPath builds, and the task type, which the operations
 * append themselves.
 */
interface CountsOptions extends WrapperOptions {
  eventType: string
  deptNbr: Numbered
  location: string
  taskType: string
}

interface RecordedCount extends CountOfTask {
  invCount: number
  finCount?: number
  upcDeptNbr?: number
  price?: string
  autoAdded?: 'Y' | 'N'
  recordType?: string
}

interface CountOfTask {
  gtin: number
  taskType: string
  deptNbr: Numbered
  location: string
  fixtureType?: string
}

/** More operations of the annual-inventory services. No screen uses them yet. */
export const furtherOperations = {
  // All counts go out in one request under a single event type, so counts of different events need
  // separate calls.
  RecordCount: ({ user, eventType, data }: Options<{ eventType: string; data: readonly RecordedCount[] }>) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'POST',
      urlSuffix: '/quantities',
      data: { quantitysubmition: { eventType: eventType.toUpperCase(), entries: data.map(recorded) } },
    }),

  // An entry identifies the count by its place, item and task, and carries no quantities. Unlike
  // in RecordCount, the fixture type goes out exactly as given.
  deleteItem: ({ user, eventType, data }: Options<{ eventType: string; data: readonly CountOfTask[] }>) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'DELETE',
      urlSuffix: '/quantities',
      ignoreDefaultHeaders: true,
      data: {
        quantitysubmition: {
          eventType: eventType.toUpperCase(),
          entries: data.map(({ deptNbr, location, gtin, taskType, fixtureType }) => ({
            department: Number(deptNbr),
            location,
            gtin,
            taskType,
            fixtureType,
          })),
        },
      },
    }),

  // The task type keeps its case here and only the fixture type is capitalized: recount and bin
  // give /recount?fixtureType=BIN.
  GetRecounts: ({ user, fixtureType, ...task }: CountsOptions & { fixtureType: string }) =>
    read(
      user,
      countsPath(task) + url`/${task.taskType}?fixtureType=${fixtureType.toUpperCase()}`,
      'quantities',
    ),

  // Here the task type is capitalized, so recount ends the path as RECOUNT. Without a named
  // element, read asks for the reply with reads set to true.
  GetAllDiscrepancies: ({ user, ...task }: CountsOptions) =>
    read(user, countsPath(task) + url`/${task.taskType.toUpperCase()}`),

  GetZoneData: ({ user }: WrapperOptions) => read(user, url`/zones?country=${user.country}`, 'zones'),

  GetRecountZone: ({ user, tagId }: Options<{ tagId: Numbered }>) =>
    read(user, url`/zones/${tagId}`, 'zones'),

  // The audit in the query is the caller's choice. It is separate from the current audit, which
  // inAudit adds to the request.
  GetZoneId: ({ user, auditId, tagId }: Options<{ auditId: string; tagId: Numbered }>) =>
    read(user, url`/tags?audit=${auditId}&tag=${tagId}`, 'tagdetail'),

  ItemsMissedDepartment: ({ user, eventType }: Options<{ eventType: string }>) =>
    callRest({
      user,
      ...inAudit('ItemTaskServices'),
      reads: 'missingcounts',
      method: 'GET',
      urlSuffix: url`/itemtask/${eventType.toUpperCase()}/department`,
      ignoreDefaultHeaders: true,
    }),

  ItemsMissedList: ({ user, deptNbr }: Options<{ deptNbr: Numbered }>) =>
    read(user, url`/itemtask/${deptNbr}/MISSEDITEM`, 'quantities'),

  GetAuditStatus({ user, type, status, month }: Options<{ type: string; status: string; month?: number }>) {
    // Months count from 1 in the query but from 0 in dayjs, so in March month() gives 2 and the
    // query gets 3. A month from the caller is used unchanged.
    const asked = url`type=${type}&status=${status}&month=${month ?? dayjs().month() + 1}`
    const store = url`storeNum=${user.site}&division=${division()}&country=${user.country}`
    return read(user, `/auditStatusService/v1/Status?${asked}&${store}`)
  },

  // The user who starts the audit is recorded both as its creator and as the last one to change
  // it.
  StartAudit: ({ user, type, deptNbr }: Options<{ type: string; deptNbr: Numbered }>) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'POST',
      urlSuffix: '/auditStatusService/v1/',
      data: {
        auditstatus: {
          facilityNumber: user.site,
          facilityDivision: division(),
          facilityCountry: user.country,
          auditType: type,
          deptNumber: deptNbr,
          createUserid: user.userid,
          lastChangeUserid: user.userid,
        },
      },
    }),

  // Printing has an effect although the method is GET, hence the changes mark. The last part of
  // the path is fixed at 1.
  PrintStaticLabel: ({ user, type, printer }: Options<{ type: string; printer: string }>) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'GET',
      urlSuffix: `/printrequest/${labels[type] ?? ''}` + url`${printer}/1`,
      ignoreDefaultHeaders: true,
      headers: { Timestamp: printTime() },
    }),

  // The store is part of the path here, and the service family is given directly instead of
  // through inAudit, so no audit id goes along.
  GetProductLocationsForLocation: ({
    user,
    deptNbr,
    location,
    taskType,
  }: Options<{ deptNbr: Numbered; location: string; taskType: string }>) =>
    callRest({
      user,
      dpdomain: 'InvAudit.NodeServices',
      reads: true,
      method: 'GET',
      urlSuffix: url`/quarn/${user.country}/${user.site}/${deptNbr}/${location}/${taskType}`,
      adapter: AnnualAuditAdapter.adaptGetProductLocationsForLocation,
    }),

  // The suffix is added after the path is encoded, so the caller passes the page's path without an
  // extension.
  GetCMSPage: ({ user, CMSTutorial }: Options<{ CMSTutorial: string }>) =>
    readContent(user, `${pathOf(CMSTutorial)}.-1.json`),

  GetCMSImage: ({ user, reference }: Options<{ reference: string }>) => readContent(user, pathOf(reference)),

  GetCMSTutorialPath: ({ user, queryid }: Options<{ queryid: Numbered }>) =>
    readContent(
      user,
      '/bin/querybuilder.json?type=cq:Page&tagid=invtaudit:queryid/' +
        url`${queryid}&tagid.property=jcr:content/cq:tags`,
    ),
}

/**
 * The keys match exactly, including case: dni gives DNI/00A0/1 for printer 00A0, while DNI or an
 * unknown type gives just 00A0/1. The slash belongs to the value so that a missing label leaves no
 * empty path segment.
 */
const labels: Record<string, string> = { dni: 'DNI/', multisku: 'Multi-SKU/', t_tag: 'T_Tag/' }

/**
 * Evaluated at each request, so a later change of appScope takes effect. Any value but the one
 * compared here, even an unset one, gives 18.
 */
const division = () => (appScope.isKorvoOrTallis === 'Korvo' ? '1' : '18')

const read = (user: WrapperOptions['user'], urlSuffix: string, element: string | true = true) =>
  callRest({ user, ...inAudit('RestServices'), reads: element, method: 'GET', urlSuffix })

/** Loads a page of the audit's tutorial. A page may be empty. */
const readContent = (user: WrapperOptions['user'], urlSuffix: string) =>
  callRest({
    user,
    ...inAudit('CMSServices'),
    reads: true,
    method: 'GET',
    urlSuffix,
    ignoreDefaultHeaders: true,
    responseType: 'any',
  })

/**
 * Encodes the segments one by one, because encoding the whole path would also escape its slashes:
 * /content/a b.png becomes /content/a%20b.png. The path must not be encoded yet, or its percent
 * signs would be escaped again.
 */
const pathOf = (path: string) => path.split('/').map(encodeURIComponent).join('/')

/**
 * For annual, 92 and L1 this gives /quantities/ANNUAL/92/L1. The callers append the rest, starting
 * with a slash.
 */
const countsPath = ({ eventType, deptNbr, location }: Omit<CountsOptions, 'user'>) =>
  url`/quantities/${eventType.toUpperCase()}/${deptNbr}/${location}`

/**
 * Counts go out as texts with two decimals, so 3 becomes 3.00. A finCount of 0 counts as missing
 * and is replaced by invCount. The department must be numeric, as Number turns other text into
 * NaN. A missing record type becomes COUNT, but a missing fixture type stays undefined.
 */
const recorded = ({ invCount, finCount, ...count }: RecordedCount) => ({
  gtin: count.gtin,
  taskType: count.taskType,
  department: Number(count.deptNbr),
  location: count.location,
  financialCount: invCount.toFixed(2),
  inventoryCount: (finCount || invCount).toFixed(2),
  upcDeptNbr: count.upcDeptNbr,
  itemUnitRetailAmt: count.price,
  autoAdded: count.autoAdded,
  recordType: count.recordType?.toUpperCase() ?? 'COUNT',
  fixtureType: count.fixtureType?.toUpperCase(),
})
