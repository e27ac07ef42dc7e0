import { AnnualAuditServicesPublic } from '@/back-end/operations/annual-audit'
import { AuditServicePublic } from '@/back-end/operations/audit'
import { readAhead } from '@/back-end/read-ahead'
import { failedWith, wasCancelled, wasRefused, type ServiceError } from '@/back-end/service-error'
import { hasFeature } from '@/core/app-config'
import { markup } from '@/core/markup'
import { $oruLoading } from '@/core/overlays/loading'
import { text, type TextKey } from '@/core/text'
import { loggedTogether, logged, report } from '@/kit/ask-back-end'
import { $kvModal } from '@/kit/dialogs/modal'
import { arePrecountsKnown, arePrecountsUnderWay } from '../annual-inventory'

const bins = { AuditType: 'ANNUAL', fixtureType: 'BIN', isLegacy: 'true' }

/**
 * Call this for every change of a bin, beside what else the change has to read. Returns whether the bin was counted
 * ahead of the annual inventory. A refusal means no. Without any reply the result is undefined, and the bin must not be
 * changed.
 */
export async function isPrecounted(sgln: string, appSection: string): Promise<boolean | undefined> {
  if (!hasFeature('@UA-INV-AUD') && !arePrecountsKnown()) return false
  const { GetPrecountStatus } = AnnualAuditServicesPublic
  const ask = () => logged(appSection, GetPrecountStatus, { ...bins, location: sgln })
  const early = arePrecountsKnown() ? readAhead(ask()) : undefined
  try {
    const asked = arePrecountsUnderWay(appSection)
    if (!(await $oruLoading.during(asked, { isChange: true }))) return false
  } catch (failure) {
    if (wasCancelled(failure)) return
    // After any other failure, the last known state holds.
    if (!arePrecountsKnown()) return false
  }
  try {
    return await $oruLoading.during(early ?? ask(), { isChange: true })
  } catch (failure) {
    if (wasRefused(failure) && !(failure as ServiceError).unsent) return false
    report(failure, 'errBinLookup')
  }
}

/** Asks whether to go on, although that deletes the count that was made ahead. `consequence` says what follows. */
export async function askToDeletePrecount(consequence: TextKey): Promise<boolean> {
  let goesOn = false
  await $kvModal.start({
    title: text('preCountedBin'),
    content: markup`${text('precountedBinTitle')}<br><br>${text(consequence)}`,
    hasTwoButtons: true,
    rightBtnText: text('continueTxt').toUpperCase(),
    rightBtnType: 'bad',
    rightBtnAction: () => (goesOn = true),
  }).closed
  return goesOn
}

/**
 * Deletes the count that was made ahead of the annual inventory. The caller goes on even if that fails. `isKept`
 * tells whether the count still exists, if the back end says so. The result is undefined if the associate cancels.
 */
export async function deletePrecount(
  sgln: string,
  appSection: string,
): Promise<{ isKept?: boolean } | undefined> {
  const told = { ...bins, Division: '1', location: sgln }
  const call = loggedTogether(appSection, told)
  const deletion = call(AnnualAuditServicesPublic.DeletePrecount, told)
  const isGivenUp = await $oruLoading.during(deletion, { isChange: true }).then(() => false, wasCancelled)
  if (isGivenUp) return
  try {
    const completed = call(AuditServicePublic.DeleteCompletedPreCountAudit, { sgln })
    const { error } = await $oruLoading.during(completed, { isChange: true })
    return { isKept: Number(error?.code) === 200 ? false : undefined }
  } catch (failure) {
    if (!wasCancelled(failure)) return { isKept: !failedWith(failure, 200) || undefined }
  }
}
