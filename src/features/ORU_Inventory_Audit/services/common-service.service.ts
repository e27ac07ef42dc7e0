import { StoreServicesPublic } from '@/back-end/operations/store'
import { wasCancelled } from '@/back-end/service-error'
import { loggedInAudit } from '../common/logged-in-audit'

type Department = number | string | null | undefined

export const CommonService = {
  /** Names departments by number and description; by their number alone where the store does not know them. */
  async getDeptName(): Promise<(department: Department) => string> {
    const departments = await loggedInAudit(StoreServicesPublic.GetStoreDept, {}).catch((failure) => {
      if (wasCancelled(failure)) throw failure
    })
    return (department) => departments?.[String(department)]?.numAndDesc ?? String(department ?? '')
  },
}
