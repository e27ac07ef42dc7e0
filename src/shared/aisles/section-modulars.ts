import type { SectionModular } from '@/back-end/adapters/section-modular'
import { noneIfEmpty } from '@/back-end/aisle-operation'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import type { ForChange } from '@/back-end/operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { readTogether } from '@/back-end/read-together'
import { user } from '@/core/user'

/** The modulars of a section. */
export const modularsAt = (sectionId: string, purpose?: ForChange) =>
  noneIfEmpty(
    AisleLocationServicesPublic.ALGetSectionToModularAssignment({
      user: user.getUser(),
      sectionId,
      ...purpose,
    }),
  )

interface ModularChange extends Change {
  sectionId: string
  modular: number
  /** Whether the modular belongs to the section after the change. */
  after: boolean
}

const readModulars = readTogether((sectionId) => modularsAt(sectionId, { forApp: true }))

/** Modulars that were added to sections or removed from them, on any screen. */
const changes = changesInDoubt<ModularChange>({
  name: 'sectionModulars',
  now: async ({ sectionId, modular }) =>
    (await readModulars(sectionId)).some(({ modularSectionID }) => modularSectionID === modular),
})

export const modularChanges = {
  ...changes,

  /** Sends a change of several modulars. If no reply comes, each of them is checked separately. */
  make: <T>(
    sectionId: string,
    modulars: readonly Pick<SectionModular, 'modularSectionID' | 'desc'>[],
    isFollowed: boolean,
    send: () => Promise<T>,
  ) =>
    changes.make(
      modulars.map(({ modularSectionID: modular, desc: name }) => ({
        about: `${sectionId} ${modular}`,
        name,
        sectionId,
        modular,
        before: !isFollowed,
        after: isFollowed,
      })),
      send,
    ),
}
