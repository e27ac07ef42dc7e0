import { computed } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds, useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import type { AisleInHand, SectionInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../services/aisleLocation.service'
import { byName, noneIfEmpty, sectionIndicator, type AisleLocation } from './aisle-location'
import { addSections } from './changing-locations/add-sections'
import { actsOn, menuByRole } from './changing-locations/location-acts'
import { knowsRole } from './changing-locations/user-role'
import { menuButton, useLocationSearch } from './location-search'
import { leaveWithout, unconfirmedOr } from './telling'

export function AisleLocSectionController(screen: Screen<'aisleLocSection'>) {
  const aisle = screen.params.aisle!
  const { zoneName, aisleName } = aisle
  const { searchButton } = useLocationSearch(screen)

  screen.header(() => ({
    title: `${zoneName}${aisleName} - ${text('sectionsText')}`,
    actions: [searchButton(), menuButton('sectionAddText', add)],
  }))

  const sections = useAnswer(screen, {
    ask: () => loadSections(aisle),
    whenAnswered: () => void knowsRole(screen, 'UserJobCodeSectionErrID'),
    whenFailed: leaveWithout(screen, 'AlGetSecError'),
  })
  void sections.ask()

  const acts = actsOn({
    kind: 'section',
    indicatorOf: (location) => sectionIndicator(inHand(location)),
    remove,
  })

  const add = () => sections.answer && addSections(aisle, sections.answer.length, sections.askAgain)

  async function remove({ id }: AisleLocation) {
    const removal = AisleLocationServices.ALRemoveSection({ user: user.getUser(), sectionID: id })
    const whenFailed = unconfirmedOr(inPopup('AlSectionNotRemoved'), sections.askAgain)
    if (!(await succeeds(removal, whenFailed))) return
    sections.askAgain()
    $kvToastr.success(text('alSectionRemove'), 5000)
  }

  const inHand = ({ id, name }: AisleLocation): SectionInHand => ({
    sectionId: id,
    locationName: [zoneName, aisleName, name],
  })

  return {
    sections,
    menu: computed(() => menuByRole(acts)),
    openSetup: (location: AisleLocation) =>
      void $stateLoader.go('aisleLocSetup', { section: inHand(location) }),
  }
}

async function loadSections({ aisleId, zoneName, aisleName }: AisleInHand): Promise<AisleLocation[]> {
  const sections = AisleLocationServices.GetALAisleToSectionAssignment({
    user: user.getUser(),
    aisleID: aisleId,
  })
  return (await noneIfEmpty(sections))
    .map(({ sectionID: id, sectionName: name }) => ({
      id,
      name,
      fullName: `${zoneName} ${aisleName} - ${name}`,
    }))
    .sort(byName)
}
