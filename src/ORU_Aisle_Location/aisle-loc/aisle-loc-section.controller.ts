/*
 * Lists the sections of one aisle and lets the associate add, remove or open them. The list comes
 * from the back end, and after a change it is asked for again rather than edited in place. The
 * acts on a section and the page's own link both turn a list entry into the section form that
 * other screens take.
 */
import { computed } from 'vue'
import { succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import type { AisleInHand, SectionInHand } from '@/ORU_Mobile/services/commonAisleServices.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { AisleLocationServices } from '../services/aisleLocation.service'
import { byName, noneIfEmpty, sectionIndicator, type AisleLocation } from './aisle-location'
import { addSections } from './changing-locations/add-sections'
import { actsOn, menuByRole } from './changing-locations/location-acts'
import { knowsRole } from './changing-locations/user-role'
import { menuButton, useLocationSearch } from './location-search'
import { leaveWithout, unconfirmedOr } from './telling'

export function AisleLocSectionController(screen: Screen<'aisleLocSection'>) {
  // The screen can't work without its aisle, so whoever opens it must pass one.
  const aisle = screen.params.aisle!
  const { zoneName, aisleName } = aisle
  const { searchButton } = useLocationSearch(screen)

  // The callback reads `add`, a constant that is set further down, so it must not run before the
  // controller has got there.
  screen.header(() => ({
    title: `${zoneName}${aisleName} - ${text('sectionsText')}`,
    actions: [searchButton(), menuButton('sectionAddText', add)],
  }))

  // The user's role is looked into only after the sections have come, and the menu depends on it.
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

  // Does nothing until the list is there. An empty list is still an answer, so the first section
  // of an aisle can be added, with a count of 0.
  const add = () => sections.answer && addSections(aisle, sections.answer.length, sections.askAgain)

  // The refresh and the message of success come only after the removal has succeeded. On a failure
  // the handler is left to deal with it.
  async function remove({ id }: AisleLocation) {
    const removal = AisleLocationServices.ALRemoveSection({ user: user.getUser(), sectionID: id })
    const whenFailed = unconfirmedOr(inPopup('AlSectionNotRemoved'), sections.askAgain)
    if (!(await succeeds(removal, whenFailed))) return
    sections.askAgain()
    $kvToastr.success(text('alSectionRemove'), 5000)
  }

  // Keeps the three parts of the name apart: section 3 of aisle 12 in zone A becomes A, 12 and 3.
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

/**
 * Gives each section a full name such as "A 12 - 3". The sorting works on the newly mapped array,
 * so the back end's answer keeps its order.
 */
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
