import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stockStatusService } from '@/ORU_Mobile/services/overstock-services.service'
import { departmentIn } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'
import { oncePerStore } from '@/ORU_SOAPClient/once-per-store'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { OverstockAuditServices } from '../../services/overstockAudit.service'

/** The store's departments. Where they cannot be had, numbers show. */
export function useDepartments(screen: Screen<any>) {
  const departments = useAnswer(screen, {
    ask: () => StoreServicesPublic.GetStoreDept({ user: user.getUser() }),
    isQuiet: true,
  })
  screen.onBeforeEnter(() => void departments.ask())
  const nameOf = (nbr: string) => departmentIn(departments.answer ?? {}, nbr)?.numAndDesc ?? nbr
  return {
    all: () => departments.answer ?? {},
    nameOf,
    /** As many letters as stand beside the figures. */
    shortNameOf: (nbr: string) => $stockStatusService.wordWrap(nameOf(nbr), 22),
  }
}

/** Of the modulars' categories, which have names of their own. */
export const categoryNames = () =>
  oncePerStore('ModularCategories', user.getUser(), () =>
    OverstockAuditServices.GetModlrCatgByModlrDept({ user: user.getUser(), allDepts: true }),
  )
