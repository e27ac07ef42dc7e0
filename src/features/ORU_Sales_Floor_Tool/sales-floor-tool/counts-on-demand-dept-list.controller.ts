import { ref } from 'vue'
import type { StoreDepartment } from '@/back-end/adapters/store'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { wasCancelled } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { ActivityServices } from '../services/activity.service'

const TOAST_MS = 5000

/** Asks the back end to open counts for one department. */
export function CountsOnDemandDeptListController(screen: Screen) {
  const depts = useAnswer(screen, {
    ask: async () => Object.values(await logged('Counts', StoreServicesPublic.GetStoreDept, {})),
    whenFailed: (failure) => {
      if (!wasCancelled(failure)) $kvBasicPopup.show({ msg: text('errDeptList') })
    },
    isQuiet: true,
  })
  const chosen = ref<StoreDepartment>()

  screen.header(() => ({ title: text('CountsOnDemand') }))
  void depts.ask()

  async function addFn() {
    if (!chosen.value) return $kvToastr.success(text('chooseFirst'), TOAST_MS)
    const { number: depts, numAndDesc } = chosen.value
    const change = logged('Counts', ActivityServices.AddDeptsToCountOnDemand, { depts })
    if (!(await succeeds(numAndDesc, change, whenRefused))) return
    await leave()
    $kvToastr.success(text('countsOnDemandSubmit'), TOAST_MS)
  }

  async function whenRefused() {
    await leave()
    $kvToastr.error(text('errorCountsOnDemand'), TOAST_MS)
  }

  const leave = () => screen.inFront && screens.back()

  return {
    depts,
    chosen,
    addFn,
    labelSelected: (dept: StoreDepartment) => (chosen.value = dept),
  }
}
