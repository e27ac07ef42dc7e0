/*
 * Lets the associate choose a department from the store's list and asks the back end to open
 * counts for it. The list is requested as soon as the controller is created. Success and refusal
 * both leave the screen first and show their toast afterwards.
 */
import { ref } from 'vue'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { ActivityServices } from '../services/activity.service'

const TOAST_MS = 5000

/** Asks the back end to open counts for one department. */
export function CountsOnDemandDeptListController(screen: Screen) {
  const depts = useAnswer(screen, {
    ask: async () => Object.values(await logged('Counts', StoreServicesPublic.GetStoreDept, {})),
    whyFailed: 'errDeptList',
    isQuiet: true,
  })
  /** The number of the chosen department. */
  const chosen = ref<string>()

  screen.header(() => ({ title: text('CountsOnDemand') }))
  void depts.ask()

  async function addFn() {
    const dept = depts.answer?.find(({ number }) => number === chosen.value)
    // Also covers a list that has not arrived: depts.answer is then undefined and no department is
    // found.
    if (!dept) return $kvToastr.error(text('chooseFirst'), TOAST_MS)
    const change = () => logged('Counts', ActivityServices.AddDeptsToCountOnDemand, { depts: dept.number })
    // Nothing more to tell here, as whenRefused handles a refusal.
    if (!(await succeeds(repeatable(dept.numAndDesc), change, whenRefused))) return
    await leave()
    $kvToastr.success(text('countsOnDemandSubmit'), TOAST_MS)
  }

  async function whenRefused() {
    const reason = explained(text('errorCountsOnDemand'))
    await leave()
    $kvToastr.error(reason, TOAST_MS)
  }

  // If another screen has come to the front during the request, going back would close that one
  // instead.
  const leave = () => screen.inFront && screens.back()

  return { depts, chosen, addFn }
}
