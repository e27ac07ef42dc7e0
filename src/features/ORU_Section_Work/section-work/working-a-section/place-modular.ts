import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { orNone } from '@/back-end/service-error'
import { padLeft } from '@/core/formats/helpers'
import { user } from '@/core/user'
import { settled, succeeds } from '@/kit/changes'
import { inPopup } from '@/kit/telling'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import { nameOfModular } from './section'

/** Assigned to a second section, a modular would stand in both. */
const placements = changesInDoubt<{ about: string; sectionID: string }>({
  name: 'modularsPlaced',
  async cameAbout({ about, sectionID: sectionId }) {
    const { ALGetSectionToModularAssignment } = AisleLocationServicesPublic
    const asked = ALGetSectionToModularAssignment({ user: user.getUser(), sectionId, forApp: true })
    const standing = await orNone(asked, 100)
    return standing.some(({ modularSectionID }) => modularSectionID === Number(about))
  },
})

/** Answers the section where the modular stands now: this one, unless it has got another before. */
export async function placeModular(modular: SectionAuditModular, sectionID: string) {
  const { modlrPlanID, modlrSecNbr } = modular
  // Without its plan, the number would be that of another modular.
  if (!modlrPlanID) return void inPopup('errInvalidSectionAL')(undefined)
  const about = modlrPlanID + padLeft(modlrSecNbr, 5, '0')
  const name = nameOfModular(modular)
  const former = await settled(name, placements, about)
  if (!former) return
  if (former.length) return former[0]!.sectionID
  const change = placements.make({ about, sectionID }, () =>
    AisleLocationServicesPublic.ALAssignModularToSection({
      user: user.getUser(),
      sectionID,
      modulars: about,
    }),
  )
  return (await succeeds(name, change, inPopup('errInvalidSectionAL'))) ? sectionID : undefined
}
