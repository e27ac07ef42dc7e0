import { departmentIn } from '@/back-end/adapters/store'
import { oncePerStore } from '@/back-end/once-per-store'
import { StoreServicesPublic } from '@/back-end/operations/store'
import type { Screen } from '@/core/screens/screen'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { OverstockAuditServices } from '../../services/overstockAudit.service'
import { $stockStatusService } from './stock-status-service'

/** The names of the store's departments. If they can't be loaded, the numbers show. */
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
    /** Shortened to the space beside the figures. */
    shortNameOf: (nbr: string) => $stockStatusService.wordWrap(nameOf(nbr), 22),
  }
}

/** The names of the categories. They come from the modulars, and differ from the store's other categories. */
export const categoryNames = () =>
  oncePerStore('ModularCategories', user.getUser(), () =>
    OverstockAuditServices.GetModlrCatgByModlrDept({ user: user.getUser(), allDepts: true }),
  )
