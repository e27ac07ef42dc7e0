import { StoreServicesPublic } from '@/back-end/operations/store'
import { wasCancelled } from '@/back-end/service-error'
import { loggedInAudit } from '../common/logged-in-audit'

type Department = number | string | null | undefined

export const CommonService = {
  /**
   * Returns a function that names a department by its number and description. A department that the store doesn't
   * know has only its number.
   */
  async getDeptName(): Promise<(department: Department) => string> {
    const departments = await loggedInAudit(StoreServicesPublic.GetStoreDept, {}).catch((failure) => {
      if (wasCancelled(failure)) throw failure
    })
    return (department) => departments?.[String(department)]?.numAndDesc ?? String(department ?? '')
  },
}
