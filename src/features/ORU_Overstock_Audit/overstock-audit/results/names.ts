import { departmentIn } from '@/back-end/adapters/store'
import { oncePerStore } from '@/back-end/once-per-store'
import { StoreServicesPublic } from '@/back-end/operations/store'
import type { Screen } from '@/core/screens/screen'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { OverstockAuditServices } from '../../services/overstockAudit.service'
import { $stockStatusService } from './stock-status-service'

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
