import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stockStatusService } from '@/ORU_Mobile/services/overstock-services.service'
import { departmentIn } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'
import { oncePerStore } from '@/ORU_SOAPClient/once-per-store'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { OverstockAuditServices } from '../../services/overstockAudit.service'

/** As many letters as stand beside the figures. */
const LENGTH = 22

/** The store's departments. Where they cannot be had, numbers show. */
export function useDepartments(screen: Screen<any>) {
  const departments = useAnswer(screen, {
    ask: () => StoreServicesPublic.GetStoreDept({ user: user.getUser() }),
    isQuiet: true,
  })
  screen.onBeforeEnter(() => void departments.ask())
  return {
    all: () => departments.answer ?? {},
    nameOf(nbr: string) {
      const department = departmentIn(departments.answer ?? {}, nbr)
      return $stockStatusService.wordWrap(department?.numAndDesc ?? nbr, LENGTH)
    },
  }
}

/** Of the modulars' categories, which have names of their own. */
export const categoryNames = () =>
  oncePerStore('ModularCategories', user.getUser(), () =>
    OverstockAuditServices.GetModlrCatgByModlrDept({ user: user.getUser(), allDepts: true }),
  )
