import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { padLeft } from '@/core/formats/helpers'
import { user } from '@/core/user'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { inPopup } from '@/kit/telling'
import { modularChanges } from '@/shared/aisles/section-modulars'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import { nameOfModular } from './section'

/**
 * Gives a modular without a place the one whose label was scanned, and answers the label of its place. That is the one
 * of a former scan, if the modular has got there unanswered.
 */
export async function placeModular(modular: SectionAuditModular, label: string): Promise<string | undefined> {
  const { modlrPlanID, modlrSecNbr } = modular
  // Without its plan, the number would be that of another modular.
  if (!modlrPlanID) return void inPopup('errInvalidSectionAL')(undefined)
  const id = Number(modlrPlanID + padLeft(modlrSecNbr, 5, '0'))
  const name = nameOfModular(modular)

  const inDoubt = modularChanges.all().filter((sent) => sent.modular === id && sent.after)
  const former = await settled(modularChanges, ...inDoubt.map(({ about }) => about))
  if (!former) return
  const last = former.reverse().find(({ after }) => after)
  if (last) return last.sectionId

  const { ALAssignModularToSection } = AisleLocationServicesPublic
  const placed = [{ modularSectionID: id, desc: name }]
  const assignment = modularChanges.make(label, placed, true, () =>
    ALAssignModularToSection({ user: user.getUser(), sectionID: label, modulars: id }),
  )
  if (await succeeds(repeatable(name), assignment, inPopup('errInvalidSectionAL'))) return label
}
