import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { padLeft } from '@/core/formats/helpers'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { tellNews } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import { modularChanges } from '@/shared/aisles/section-modulars'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { nameOfModular } from './section'

/**
 * Assigns a modular to the section whose label was scanned, and returns the label of the section in which it stands.
 * That may be another one: an earlier attempt may have succeeded without an answer, or a colleague may have assigned
 * the modular.
 */
export async function placeModular(modular: SectionAuditModular, label: string): Promise<string | undefined> {
  const { modlrPlanID, modlrSecNbr } = modular
  // The modular's number starts with its plan. Without a plan, the number would belong to another modular.
  if (!modlrPlanID) return void inPopup('errInvalidSectionAL')(undefined)
  const id = Number(modlrPlanID + padLeft(modlrSecNbr, 5, '0'))
  const name = nameOfModular(modular)

  const inDoubt = modularChanges.all().filter((sent) => sent.modular === id && sent.after)
  const former = await settled(modularChanges, ...inDoubt.map(({ about }) => about))
  if (!former) return
  const last = former.reverse().find(({ after }) => after)
  if (last) return last.sectionId

  // A colleague may have assigned the modular since the list was loaded. A second assignment would not replace
  // theirs.
  const { GetSectionAuditDetails } = SectionWorkServices
  const deptNbrs = [modular.modlrDeptNbr]
  const asked = GetSectionAuditDetails({ user: user.getUser(), deptNbrs, forApp: true })
  const due = await answerTo(asked, inPopup('errInvalidSectionAL'), { isChange: true })
  if (!due) return
  const listed = due.filter(({ modulars }) =>
    modulars.some(({ modCatSec }) => modCatSec === modular.modCatSec),
  )
  if (!listed.length) return void tellNews(`${text('doneAlready')}\n\n${name}`)
  const places = listed.flatMap(({ sectionId }) => sectionId ?? [])
  if (places.length) return places.includes(label) ? label : places[0]

  const { ALAssignModularToSection } = AisleLocationServicesPublic
  const placed = [{ modularSectionID: id, desc: name }]
  const assign = () =>
    modularChanges.make(label, placed, true, () =>
      ALAssignModularToSection({ user: user.getUser(), sectionID: label, modulars: id }),
    )
  if (await succeeds(repeatable(name), assign, inPopup('errInvalidSectionAL'))) return label
}
