/*
 * Lists the store's departments, lets the associate choose one and sends its number as a request
 * for counts. The list is fetched as soon as the controller is set up. Once the request is
 * answered, well or badly, the screen is left and a toast tells the outcome; only a cancelled
 * request keeps the associate here.
 */
import { ref } from 'vue'
import { logged, succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import type { StoreDepartment } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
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
  // Number of the department tapped last; a new tap replaces it, and until the first one addFn
  // sends nothing.
  const chosen = ref<string>()

  screen.header(() => ({ title: text('CountsOnDemand') }))
  void depts.ask()

  async function addFn() {
    if (!chosen.value) return $kvToastr.success(text('chooseFirst'), TOAST_MS)
    const request = logged('Counts', ActivityServices.AddDeptsToCountOnDemand, { depts: chosen.value })
    // A refusal is dealt with in whenRefused, so the success toast below must not be reached as
    // well.
    if (!(await succeeds(request, whenRefused))) return
    await leave()
    $kvToastr.success(text('countsOnDemandSubmit'), TOAST_MS)
  }

  async function whenRefused(failure: unknown) {
    if (wasCancelled(failure)) return
    await leave()
    $kvToastr.error(text('errorCountsOnDemand'), TOAST_MS)
  }

  // Goes back only while this screen is in front. Whoever has left during the request is not sent
  // back a second time, but still gets the toast.
  const leave = () => screen.inFront && screens.back()

  return {
    depts,
    chosen,
    addFn,
    labelSelected: ({ number }: StoreDepartment) => (chosen.value = number),
  }
}
