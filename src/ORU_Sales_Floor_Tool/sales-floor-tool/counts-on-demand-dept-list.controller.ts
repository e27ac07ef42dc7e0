import { ref } from 'vue'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import type { StoreDepartment } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { ActivityServices } from '../services/activity.service'
import { logged } from './department-counts/count-calls'

const TOAST_MS = 5000

/** Asks the back end to open counts for one department. */
export function CountsOnDemandDeptListController(screen: Screen) {
  const depts = ref<StoreDepartment[]>()
  const hasFailed = ref(false)
  const chosen = ref<string>()

  screen.header(() => ({ title: text('CountsOnDemand') }))
  void load()

  async function load() {
    hasFailed.value = false
    try {
      depts.value = Object.values(await logged(StoreServicesPublic.GetStoreDept, {}))
    } catch (failure) {
      hasFailed.value = true
      if (!wasCancelled(failure)) $kvBasicPopup.show({ msg: text('errDeptList') })
    }
  }

  async function addFn() {
    if (!chosen.value) return $kvToastr.success(text('chooseFirst'), TOAST_MS)
    try {
      await $oruLoading.during(logged(ActivityServices.AddDeptsToCountOnDemand, { depts: chosen.value }))
    } catch (failure) {
      if (wasCancelled(failure)) return
      await leave()
      return $kvToastr.error(text('errorCountsOnDemand'), TOAST_MS)
    }
    await leave()
    $kvToastr.success(text('countsOnDemandSubmit'), TOAST_MS)
  }

  const leave = () => screen.inFront && screens.back()

  return {
    depts,
    hasFailed,
    chosen,
    load,
    addFn,
    labelSelected: ({ number }: StoreDepartment) => (chosen.value = number),
  }
}
