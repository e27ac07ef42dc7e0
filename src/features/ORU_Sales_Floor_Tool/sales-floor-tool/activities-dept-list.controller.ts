/*
 * Shows the departments with counts and leads to the count screen that fits the enabled features.
 * An open department is entered at once; a completed one is first reopened in the back end, after
 * a question. Both ways end in gotoDept, which also remembers the department for the "recent"
 * entry.
 */
import { computed } from 'vue'
import { hasFeature, hasFlag } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $userSettings } from '@/core/user-settings'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { ActivityServices } from '../services/activity.service'
import type { DeptCountSummary } from '../services/adapters/activity-adapter.service'

const TOAST_MS = 5000
const RECENT = 'recentlySelectedDept'

/** The departments that have counts. A completed one can be opened again. */
export function ActivitiesDeptListController(screen: Screen) {
  const depts = useAnswer(screen, {
    ask: () => logged('Counts', ActivityServices.GetActivityDeptList, { allDepts: true }),
    whyFailed: 'errDeptCountList',
  })
  // The setting may hold no department yet. String then gives 'undefined', which matches no
  // department number, and there is no recent entry.
  const recent = computed(() =>
    depts.answer?.find(({ deptNbr }) => deptNbr === String($userSettings.get(RECENT))),
  )

  // Counts change while the associate is away.
  screen.onEntered(depts.ask)

  function deptSelected(dept: DeptCountSummary) {
    if (!dept.completed) return gotoDept(dept.deptNbr)
    const isClub = appScope.isKorvoOrTallis === 'Tallis'
    $kvAdvPopup.show({
      title: text('confirmText'),
      msg: text(isClub ? 'salesFlrToolCatgCompleted' : 'salesFlrToolDeptCompleted'),
      leftText: text('noText'),
      rightText: text('yesText'),
      rightTap: () => void undoCountCompletion(dept),
    })
  }

  async function undoCountCompletion({ deptNbr, deptDesc }: DeptCountSummary) {
    const change = () => logged('Counts', ActivityServices.UndoCompleteDeptCounts, { deptNbr })
    // Without a successful reset, neither the toast nor the count screen follows.
    if (!(await succeeds(repeatable(deptDesc), change, 'errDeptCountReset', { lookAgain: depts.ask }))) return
    $kvToastr.success(text('salesFlrToolDeptReset'), TOAST_MS)
    if (screen.inFront) gotoDept(deptNbr)
  }

  return { depts, recent, deptSelected }
}

function gotoDept(dept: string) {
  $userSettings.set(RECENT, dept)
  void $stateLoader.go(countScreen(), { dept })
}

/**
 * The feature without bins is checked first, so it wins when the multi-item flag is on too.
 */
function countScreen() {
  if (hasFeature('@UA-SF-CNT-NO-BIN')) return 'activities-dept-item-list'
  return hasFlag('@UA-MULTI-SKU-COUNTS') ? 'multi-sku-counts' : 'activities'
}
