import { wasCancelled } from '@/back-end/service-error'
import { answerTo } from '@/kit/ask-back-end'
import { refusalOf } from '../../../common/audit-refusal'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { refuse } from '../../../common/refuse'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import type { CountDetails } from '../count-details'
import { precountDetails, releasedOf } from '../task-menu/counted-details'

/** The counts of the precount with this label. Resolves to undefined after a message if there are none. */
export async function precountOnRecord(label: string): Promise<CountDetails | undefined> {
  if (!label.includes('IAF')) return refuse('invalidBarcode')
  const noneFound = () => refuse('noPrecountsFoundLabel', label)
  const answer = await answerTo(
    loggedInAudit(AnnualAuditServices.GetDataFromScanLabel, { tagId: label }),
    (failure) => {
      if (wasCancelled(failure)) return
      if (refusalOf(failure).code === '001') return noneFound()
      refuse('errUnableToGetPrecount')
    },
  )
  if (!answer) return
  // The codes of labels that are not on record are numbers. A code that is a text doesn't matter here.
  const { code, tasks, qnty } = answer
  if (code === 204) return refuse('precountTaskDeletedMsg')
  if (code === 205) return refuse('precountAuditNeeded')
  const task = code !== 101 && releasedOf(code === 206 ? tasks : qnty)
  return task ? precountDetails(task, label) : noneFound()
}
