import { v1 as newId } from 'uuid'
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
import { showBinsToCap } from './bins-to-cap'
import { logEvent } from './events'
import { newAudit } from './section-audit'
import { beginSection, type SectionPlace } from './section-in-hand'

/** The section behind a label. The associate is told when there is none. */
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

/** The label is none of a section, or that of another one. */
export const tellInvalid = () => void $kvToastr.error(text('errInvalidALLabel'), 3000)

/**
 * Begins the audit of a section and takes it in hand. One that nobody had planned is worked only once its bins are
 * capped: otherwise they show.
 */
export async function startSection(place: SectionPlace, impromptuAudit: boolean): Promise<boolean> {
  const isLeft = screens.whetherLeft()
  const [begun, bins] = await $oruLoading.during(
    Promise.allSettled([beginAudit(place), impromptuAudit ? binsToCap(place) : []]),
  )
  if (begun.status === 'rejected') return tellNotBegun(begun.reason)
  if (bins.status === 'rejected') void inPopup('errBinList')(bins.reason)
  if (bins.status === 'rejected' || isLeft()) return false
  if (bins.value.length) {
    const { sectionId: sectionID, zoneName: zone, aisleName: aisle, sectionName: section } = place
    showBinsToCap(bins.value, { sectionID, zone, aisle, section })
    return false
  }
  beginSection({
    ...place,
    impromptuAudit,
    modulars: begun.value,
    sessionId: newId(),
    audit: newAudit(place, begun.value[0]!),
  })
  logEvent('SECTION_WORK_STARTED', 'SYSTEM')
  return true
}

const beginAudit = ({ zoneID: zoneId, aisleID: aisleId, sectionId }: SectionPlace) =>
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

/** A new shelf plan is worked from the Monday after it was set. */
function tellNotBegun(failure: unknown): false {
  const title = text('newModTitle')
  if (failedWith(failure, 427)) {
    const when = markup`<b>${nextMonday()}</b>`
    const msg = markup`${text('modSetAndConfTxt')}<br><br>${text('modSetAndConfContTxt')}<br><br>${when}`
    void $kvBasicPopup.show({ title, msg })
  } else if (failedWith(failure, 428)) {
    void $kvBasicPopup.show({ title, msg: `${text('modNotSetTxt')}\n\n${text('modNotSetTxtCont')}` })
  } else void inPopup('errInvalidSectionAL')(failure)
  return false
}

function nextMonday() {
  const day = new Date()
  day.setDate(day.getDate() + ((8 - day.getDay()) % 7 || 7))
  return dateInWords(day)
}
