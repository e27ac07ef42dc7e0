/*
 * Turns a scanned label into counts to show, a message or another screen. followLabel checks the
 * text, asks the back end for the label's tasks, and decides by the answer's code and those tasks:
 * an open recount comes first, then the label is followed as a precount or as a tag. Codes that
 * neither branch handles end in explainState, failed requests in explain. Nothing is kept between
 * scans, but what is accepted and which message appears depend on whether inventory day has come.
 */
import { wasCancelled } from '@/back-end/service-error'
import type { TextKey } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { refusalOf } from '../../../common/audit-refusal'
import { isBeforeInventoryDay } from '../../../common/audit-tasks'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { refuse } from '../../../common/refuse'
import { openAuditScreen } from '../../../common/render-time'
import type { AuditTask } from '../../../services/adapters/audit-task'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import type { ScannedLabel } from '../../../services/task.operations'
import type { CountDetails } from '../count-details'
import { precountDetails, releasedOf, tagDetails } from './counted-details'
import { startRecount } from './scanned-recount'

type Found = Promise<CountDetails | undefined> | undefined

/**
 * The counts of a scanned label, which belongs to a precount or to a tag. Resolves to undefined after a message, or
 * if another screen opens: for a recount that is still open, or a precount that can be corrected.
 */
export async function followLabel(scanned: string): Promise<CountDetails | undefined> {
  const isPrecount = scanned.includes('IAF')
  const tag = $invAuditUtil.formatTag(scanned)
  // A tag is refused before inventory day, if the text has more than 11 characters, or if no tag
  // number comes out of it. A precount label skips these checks and is sent as scanned.
  if (!isPrecount && (isBeforeInventoryDay() || scanned.length > 11 || !tag)) return refuse('invalidBarcode')
  // This is a function because a recount needs the tasks again: startRecount gets a reader that
  // repeats the request instead of reusing this answer.
  const read = () =>
    loggedInAudit(AnnualAuditServices.GetDataFromScanLabel, { tagId: isPrecount ? scanned : tag })
  const answer = await answerTo(read(), (failure) => explain(failure, scanned))
  if (!answer) return
  // An empty task list stops here only for the codes in the table. Code 206 without tasks is
  // refused, while 103 without tasks goes on, since a tag without a recount still has counts to
  // show.
  const missing = !answer.tasks.length && withoutTasks[Number(answer.code)]
  if (missing) return refuse(missing, scanned)
  // If 105 or 201 comes with tasks but none is an open recount, the code falls through to
  // explainState, which tells that a recount is in progress.
  const recount = [105, 201].includes(Number(answer.code)) && answer.tasks.find(isToRecount)
  if (recount) return startRecount(recount, async () => (await read()).tasks.filter(isToRecount))
  return isPrecount ? followPrecount(answer, scanned) : followTag(answer, tag, scanned)
}

const isToRecount = ({ type, status = '' }: AuditTask) =>
  type === 'RECOUNT' && ['INITIAL', 'INPROGRESS'].includes(status)

/** The messages for codes that should come with tasks, but came without any. */
const withoutTasks: Record<number, TextKey> = {
  105: 'noRecountsFoundLabel',
  201: 'noRecountsFoundLabel',
  202: 'noRecountsFoundLabel',
  206: 'noPrecountsFoundLabel',
}

function followPrecount(answer: ScannedLabel, scanned: string): Found {
  const task = releasedOf(answer.tasks)
  switch (Number(answer.code)) {
    case 103:
    case 104:
    case 202:
    case 206:
      return task ? precountDetails(task, scanned) : refuse('noRecountsFoundLabel', scanned)
    case 200:
      return refuse('labelHasDiscrepancy')
    default:
      return explainState(answer, scanned)
  }
}

function followTag(answer: ScannedLabel, tag: number, scanned: string): Found {
  const isDone = ({ type, status }: AuditTask) => /^RECOUNT(RELEASE)?$/.test(type) && status === 'COMPLETED'
  const task = answer.tasks.find(isDone)
  switch (Number(answer.code)) {
    // The tag has no recount.
    case 103:
    case 104:
      return tagDetails(tag)
    case 202:
    case 206:
      // The counts are read at the location of the completed recount, not at the scanned tag.
      return task ? tagDetails(task.location) : refuse('noRecountsFoundLabel', scanned)
    case 200:
      return refuse('tagHasDiscrepancy')
    default:
      return explainState(answer, scanned)
  }
}

const states: Record<number, TextKey> = {
  102: 'tagNotCounted',
  105: 'recountInProgressTxt',
  106: 'tagVoided',
  107: 'tagDeleted',
  201: 'recountInProgressTxt',
  204: 'precountTaskDeletedMsg',
  205: 'precountAuditNeeded',
}

function explainState({ code, qnty: quantities }: ScannedLabel, scanned: string): undefined {
  const state = states[Number(code)]
  if (state) return refuse(state)
  if (!quantities.length || !isBeforeInventoryDay()) return refuse(noneFound(), scanned)
  void openAuditScreen('annualAuditPrepStatus', { label: { barcode: scanned, quantities } })
}

function explain(failure: unknown, scanned: string) {
  if (wasCancelled(failure)) return
  const { code } = refusalOf(failure)
  // Before inventory day, only code 001 means that nothing was found. Afterwards any code does,
  // and only a failure without a code counts as a loading error.
  if (isBeforeInventoryDay() ? code === '001' : code) return refuse(noneFound(), scanned)
  refuse(isBeforeInventoryDay() ? 'errUnableToGetPrecount' : 'errGetScanDetails')
}

const noneFound = () => (isBeforeInventoryDay() ? 'noPrecountsFoundLabel' : 'noRecountsFoundLabel')
