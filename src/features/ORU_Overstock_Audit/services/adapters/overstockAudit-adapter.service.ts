import { list } from '@/back-end/adapters/base'

export interface AuditCounts {
  totalItemsScanned: number
  /** Without those that nobody needed to judge. */
  totalItemsAudited: number
  /** By the result's code. */
  resultAuditCounts: Record<string, number>
}

interface DepartmentAuditCounts extends AuditCounts {
  /** By number; none where only departments were asked for. */
  categories: Record<string, AuditCounts>
}

interface AuditResultSummary {
  /** Of everything that was scanned, in departments without an audited item, too. */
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

/** By department, then by category. */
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
      // A name in place of a number, such as "__proto__", would change every other record of the app.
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
        // What nobody needed to judge has its place.
        return { ...item, codeCounts: { code: Math.max(FIT, parseInt(code)), count } }
      }),

  /** The reply lists department, category and name. Where it holds anything else, there are no names. */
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

/** Those of which somebody has judged an item. */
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
