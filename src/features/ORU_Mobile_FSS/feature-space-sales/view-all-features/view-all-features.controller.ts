import dayjs from 'dayjs'
import { computed, ref } from 'vue'
import { appCache } from '@/core/app-cache'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { kvdate } from '../components/kvdate.service'
import { asking } from '../core/asking'
import { useFeatureSearch } from '../core/use-feature-search'
import { FSSPlanService } from '../services/FSSPlanService'

const WEEK = 'FSSVieaAllFeatures'
const WEEKS = 16

/** Lists the features of a chosen week. */
export function FSSViewAllFeaturesController(screen: Screen) {
  const weeks = weeksOnOffer()
  const startDate = ref(firstDay(appCache().get<number>(WEEK), weeks))
  const week = computed({
    get: () => kvdate.getKorvoWeekNumber(startDate.value),
    set(number) {
      startDate.value = firstDay(number, weeks)
      appCache().add(WEEK, number)
    },
  })

  screen.header(() => ({ title: text('viewAllFeatures') }))

  const search = useFeatureSearch(screen, {
    find: (search) => asking('FSSPlanService.getList', { data: search })(FSSPlanService.getList, search),
    startDate,
    whyFailed: 'errFeatures',
  })
  return { ...search, week, weeks: weeks.map(kvdate.getKorvoWeekNumber) }
}

/** The first days of 16 weeks, beginning four weeks ago. */
function weeksOnOffer() {
  const monthAgo = dayjs().subtract(28, 'day').toDate()
  const first = kvdate.getKorvoStartDateForWeek(kvdate.getKorvoWeekNumber(monthAgo), monthAgo)
  return Array.from({ length: WEEKS }, (_, later) => dayjs(first).add(later, 'week').toDate())
}

/** The first day of the week with this number. If no offered week has it, the current fiscal year is used. */
function firstDay(week = kvdate.getKorvoWeekNumber(new Date()), weeks: readonly Date[]) {
  const offered = weeks.find((start) => kvdate.getKorvoWeekNumber(start) === week)
  return offered ?? kvdate.getKorvoStartDateForWeek(week, new Date())
}
