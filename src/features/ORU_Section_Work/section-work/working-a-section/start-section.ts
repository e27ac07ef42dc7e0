import { v1 as newId } from 'uuid'
import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { AuditServicePublic } from '@/back-end/operations/audit'
import { failedWith, orNone } from '@/back-end/service-error'
import { dateInWords } from '@/core/formats/dates'
import { markup } from '@/core/markup'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { savedTopStock } from '../stocking/top-stock'
import { showBinsToCap } from './bins-to-cap'
import { logEvent } from './events'
import { settleClosing } from './close-section'
import type { SectionPlace, SectionWorkSection } from './section'
import { beginAudit } from './section-audit'
import { takeSection } from './section-in-hand'

/** Finds the section of a scanned label. If there is none, a message says so. */
export async function findSection(sectionID: string): Promise<SectionPlace | undefined> {
  const { ALValidateZoneAisleSectionByID } = AisleLocationServicesPublic
  const asked = ALValidateZoneAisleSectionByID({ user: user.getUser(), sectionID })
  logEvent('AL_SELECTED', 'SYSTEM')
  const found = await answerTo(asked, (failure) =>
    failedWith(failure, 100) ? tellInvalid() : inPopup('errValidateZoneAisleSec')(failure),
  )
  if (!found) return
  const { storeZoneTable: zone, storeAisleTable: aisle, storeSectionTable: section } = found
  if (!zone || !aisle || !section) return tellInvalid()
  return {
    zoneID: zone.storeZoneID,
    zoneName: zone.storeZoneName,
    aisleID: aisle.storeAisleID,
    aisleName: aisle.storeAisleName,
    sectionId: section.storeSectionID,
    sectionName: section.storeSectionName,
    aisleLoc: `${zone.storeZoneName}${aisle.storeAisleName}-${section.storeSectionName}`,
  }
}

/** Says that the label belongs to no section, or to the wrong one. */
export const tellInvalid = () => void $kvToastr.error(text('errInvalidALLabel'), 3000)

/**
 * Begins the audit of a section. Before an unplanned audit, the section's bins must be capped. If any are not, they
 * are shown instead.
 */
export async function startSection(
  place: SectionPlace,
  impromptuAudit: boolean,
): Promise<SectionWorkSection | undefined> {
  const isLeft = screens.whetherLeft()
  if (!(await settleClosing(place)) || isLeft()) return
  const [begun, bins, topStock] = await $oruLoading.during(
    Promise.allSettled([
      begin(place),
      impromptuAudit ? binsToCap(place) : [],
      // If this request fails, the section can still be worked: the top stock is loaded again before it is replaced.
      savedTopStock(place.sectionId),
    ]),
    { isChange: true },
  )
  if (begun.status === 'rejected') return tellNotBegun(begun.reason)
  if (bins.status === 'rejected') void inPopup('errBinList')(bins.reason)
  if (bins.status === 'rejected' || isLeft()) return
  if (bins.value.length) {
    const { sectionId: sectionID, zoneName: zone, aisleName: aisle, sectionName: section } = place
    return void showBinsToCap(bins.value, { sectionID, zone, aisle, section })
  }
  const audit = beginAudit(place, begun.value[0]!)
  const formerTopStock = topStock.status === 'fulfilled' ? topStock.value : undefined
  // Since it was saved, others may have changed it.
  if (audit.progress.topStock && formerTopStock) audit.progress.topStock = formerTopStock
  const section: SectionWorkSection = reactive({
    ...place,
    impromptuAudit,
    modulars: begun.value,
    sessionId: newId(),
    audit,
    outs: audit.progress.outs,
    formerTopStock,
  })
  takeSection(section)
  logEvent('SECTION_WORK_STARTED', 'SYSTEM')
  return section
}

const begin = ({ zoneID: zoneId, aisleID: aisleId, sectionId }: SectionPlace) =>
  SectionWorkServices.BeginSectionAudit({ user: user.getUser(), zoneId, aisleId, sectionId })

const binsToCap = ({ zoneName, aisleName, sectionName }: SectionPlace) =>
  orNone(
    AuditServicePublic.GetALBinAuditListForSectionWork({
      user: user.getUser(),
      zoneName,
      aisleName,
      sectionName,
    }),
    200,
  )

/**
 * Explains why an audit can't begin. The section may have a new modular, which can be worked from the following
 * Monday.
 */
function tellNotBegun(failure: unknown): undefined {
  const title = text('newModTitle')
  if (failedWith(failure, 427)) {
    const when = markup`<b>${nextMonday()}</b>`
    const msg = markup`${text('modSetAndConfTxt')}<br><br>${text('modSetAndConfContTxt')}<br><br>${when}`
    void $kvBasicPopup.show({ title, msg })
  } else if (failedWith(failure, 428)) {
    void $kvBasicPopup.show({ title, msg: `${text('modNotSetTxt')}\n\n${text('modNotSetTxtCont')}` })
  } else void inPopup('errInvalidSectionAL')(failure)
}

function nextMonday() {
  const day = new Date()
  day.setDate(day.getDate() + ((8 - day.getDay()) % 7 || 7))
  return dateInWords(day)
}
