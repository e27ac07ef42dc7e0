import { noneIfEmpty } from '@/back-end/aisle-operation'
import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { user } from '@/core/user'

/** The shelf plans that a section follows. */
export const modularsAt = (sectionId: string) =>
  noneIfEmpty(
    AisleLocationServicesPublic.ALGetSectionToModularAssignment({ user: user.getUser(), sectionId }),
  )

interface ModularChange extends Change {
  sectionId: string
  modulars: readonly number[]
  /** Whether the section follows them from then on, or does so no more. */
  isFollowed: boolean
}

/** Which shelf plans the sections follow, whichever screen changes it. */
const changes = changesInDoubt<ModularChange>({
  name: 'sectionModulars',
  async cameAbout({ sectionId, modulars, isFollowed }) {
    const followed = await modularsAt(sectionId)
    return modulars.every(
      (id) => followed.some(({ modularSectionID }) => modularSectionID === id) === isFollowed,
    )
  },
})

export const modularChanges = {
  ...changes,

  /** They can be settled by the section's number, or by that of a modular. */
  make: <T>(change: Omit<ModularChange, 'about'>, send: () => Promise<T>) =>
    changes.make({ ...change, about: [change.sectionId, ...change.modulars] }, send),
}
