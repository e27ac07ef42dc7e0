/*
 * Lets the associate choose a day and either a department or the whole store, and sends that
 * choice to outReportService for printing. The choice starts from the saved setting lastReportInfo
 * and is written back when the screen is left, whether or not anything was printed. Names of
 * departments are asked for on entry and only label the chosen number.
 */
import dayjs from 'dayjs'
import { computed, ref } from 'vue'
import { departmentIn } from '@/back-end/adapters/store'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { dateText } from '@/core/formats/dates'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { $userSettings } from '@/core/user-settings'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { outReportService } from './out-report.service'
import { SECTION } from './usage'

interface ReportDateEntry {
  /** How many days ago; 0 is today. */
  id: number
  dateLabel: string
  rawDate: Date
}

interface LastReportInfo {
  lastReportDate: ReportDateEntry
  lastReportDept: number
  lastReportType: 'department' | 'store'
}

const PAUSE_MS = 500

/** Prints a report of the items that were missing on one of the last seven days. */
export function OutScannerReportController(screen: Screen<'outScannerReport'>) {
  const last = $userSettings.get('lastReportInfo') as LastReportInfo | undefined
  const dates = lastSevenDays()
  // The remembered day is found by its label, because ids count back from today: the day saved as
  // 1 has id 2 tomorrow. A day that is no longer among the seven falls back to 0, today.
  const day = ref(dates.find(({ dateLabel }) => dateLabel === last?.lastReportDate.dateLabel)?.id ?? 0)
  const type = ref(last?.lastReportType ?? 'department')
  // The number is split over two wheels: 92 gives 9 tens and 2 units, and deptNbr joins them again
  // as 9 * 10 + 2.
  const tens = ref(Math.floor((last?.lastReportDept ?? 0) / 10))
  const units = ref((last?.lastReportDept ?? 0) % 10)
  const date = computed(() => dates[day.value]!)
  const deptNbr = computed(() => tens.value * 10 + units.value)
  const isPrinting = ref(false)
  // Until the names arrive, or if the number has none, the page shows the text invalidDept.
  const departments = useAnswer(screen, {
    ask: () => logged(SECTION, StoreServicesPublic.GetStoreDept, {}),
    isQuiet: true,
  })

  screen.header(() => ({ title: text('outScannerTitle'), menu: false }))
  screen.onEntered(() => void departments.ask())
  screen.onLeft(() =>
    $userSettings.set<LastReportInfo>('lastReportInfo', {
      lastReportDate: date.value,
      lastReportDept: deptNbr.value,
      lastReportType: type.value,
    }),
  )

  async function print() {
    isPrinting.value = true
    await outReportService.printReport(
      dayjs(date.value.rawDate).format('MM/DD/YYYY'),
      { nbr: deptNbr.value, desc: 'Dept' },
      type.value === 'store' ? 'TRUE' : 'FALSE',
    )
    // Keeps isPrinting true for another half second after the report call has finished.
    setTimeout(() => (isPrinting.value = false), PAUSE_MS)
  }

  return {
    days: dates.map(({ id, dateLabel }) => ({ value: id, name: dateLabel })),
    day,
    type,
    tens,
    units,
    department: computed(
      () => departmentIn(departments.answer ?? {}, String(deptNbr.value))?.numAndDesc ?? text('invalidDept'),
    ),
    isPrinting,
    print,
    cancel: () => void screens.back(),
  }
}

const lastSevenDays = (): ReportDateEntry[] =>
  Array.from({ length: 7 }, (_, id) => {
    // Counts back from today, so the position in the list equals the id. dates[day.value] relies
    // on this.
    const day = dayjs().subtract(id, 'day')
    return { id, dateLabel: dateText(day, 'ddd MMMM D, YYYY'), rawDate: day.toDate() }
  })
