import { list } from '@/back-end/adapters/base'

export interface AuditCounts {
  totalItemsScanned: number
  /** Only the items that the sales floor needed. The others are not judged. */
  totalItemsAudited: number
  /** The number of items for each result code. */
  resultAuditCounts: Record<string, number>
}

interface DepartmentAuditCounts extends AuditCounts {
  /** By category number. Empty if the results are only by department. */
  categories: Record<string, AuditCounts>
}

interface AuditResultSummary {
  /** The total of all scanned items, including departments without audited items. */
  summary: AuditCounts
  departments: Record<string, DepartmentAuditCounts>
}

interface AuditDetailItem {
  itemNbr: string
  upc: string
  description: string
  retail: string
  size?: string
  color?: string
  acctDeptNbr: string
  codeCounts: { code: number; count: string }
}

/** The names by department number, then by category number. */
type ModularCategoryNames = Record<string, Record<string, { desc: string; numAndDesc: string }>>

interface ResultLine {
  modlrDeptNbr: string
  modlrCatgNbr?: string
  ovrstkAudtSumry: { totalItemsScanned: string; auditCount?: unknown }
}

interface CodeCount {
  code: string
  count: string
}

const FIT = 4

export const OverstockAuditAdapter = {
  processAuditResultSummary(reply: { resultList?: unknown; ovrstkResultList?: unknown }): AuditResultSummary {
    const summary = noCounts()
    const departments: AuditResultSummary['departments'] = {}
    for (const line of list<ResultLine>((reply.resultList ?? reply.ovrstkResultList) as ResultLine[])) {
      const { modlrDeptNbr, modlrCatgNbr } = line
      // Skips anything but numbers. A key such as "__proto__" would change every object in the app.
      if (!isNumber(modlrDeptNbr) || !isNumber(modlrCatgNbr ?? '0')) continue
      const counts = countsOf(line)
      add(counts, summary)
      const department = (departments[modlrDeptNbr] ??= { ...noCounts(), categories: {} })
      add(counts, department)
      if (modlrCatgNbr) add(counts, (department.categories[modlrCatgNbr] ??= noCounts()))
    }
    for (const department of Object.values(departments))
      department.categories = audited(department.categories)
    return { summary, departments: audited(departments) }
  },

  adaptGetDetailOverstockAuditResult: ({ detailAuditResults }: { detailAuditResults?: unknown }) =>
    list(detailAuditResults as any)
      .flatMap(({ itemList }) => list(itemList))
      .map(({ item, codeCounts }): AuditDetailItem => {
        const [{ code, count }] = list<CodeCount>(codeCounts) as [CodeCount]
        // Code 3 means that the sales floor didn't need the item. It is shown as "fit".
        return { ...item, codeCounts: { code: Math.max(FIT, parseInt(code)), count } }
      }),

  /** The entries list department, category and name in this order, under varying keys. Any others are skipped. */
  adaptGetModlrCatgByModlrDept(reply: Record<string, object | undefined>): ModularCategoryNames {
    const names: ModularCategoryNames = {}
    const entries = Object.values(reply).flatMap((element) => Object.values(element ?? {}).flatMap(list))
    for (const entry of entries) {
      const [dept, category, desc] = Object.values(Object(entry))
      if (!isNumber(dept) || !isNumber(category) || typeof desc !== 'string') continue
      names[dept] ??= {}
      names[dept][category] = { desc, numAndDesc: `${category} ${desc}` }
    }
    return names
  },
}

/** Leaves out departments or categories without audited items. */
const audited = <T extends AuditCounts>(all: Record<string, T>): Record<string, T> =>
  Object.fromEntries(Object.entries(all).filter(([, { totalItemsAudited }]) => totalItemsAudited))

const noCounts = (): AuditCounts => ({ totalItemsScanned: 0, totalItemsAudited: 0, resultAuditCounts: {} })

function countsOf({ ovrstkAudtSumry }: ResultLine): AuditCounts {
  const audited = list<CodeCount>(ovrstkAudtSumry.auditCount as CodeCount[])
    .map(({ code, count }) => [parseInt(code), parseInt(count)] as const)
    .filter(([code]) => code !== 3)
  return {
    totalItemsScanned: parseInt(ovrstkAudtSumry.totalItemsScanned),
    totalItemsAudited: audited.reduce((sum, [, count]) => sum + count, 0),
    resultAuditCounts: Object.fromEntries(audited),
  }
}

function add(counts: AuditCounts, to: AuditCounts) {
  to.totalItemsScanned += counts.totalItemsScanned
  to.totalItemsAudited += counts.totalItemsAudited
  for (const [code, count] of Object.entries(counts.resultAuditCounts))
    to.resultAuditCounts[code] = (to.resultAuditCounts[code] ?? 0) + count
}

const isNumber = (value: unknown): value is string => typeof value === 'string' && /^\d+$/.test(value)
