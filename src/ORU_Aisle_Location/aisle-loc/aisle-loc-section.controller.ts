import { computed } from 'vue'
import { appCache } from '@/ORU_Mobile/core/app-cache'
import { isBuilt } from '@/ORU_Mobile/core/features'
import { succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup, tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import type { AisleInHand } from '@/ORU_Mobile/services/commonAisleServices.service'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { AisleLocationServices } from '../services/aisleLocation.service'
import { byName, noneIfEmpty, type AisleLocation } from './aisle-location'
import { addSections } from './changing-locations/add-sections'
import { actsOn, menuByRole } from './changing-locations/location-acts'
import { knowsRole } from './changing-locations/user-role'
import { addButton, useLocationSearch } from './location-search'
import { unconfirmedOr } from './telling'

export function AisleLocSectionController(screen: Screen) {
  const aisle = appCache().get<AisleInHand>('aisleToSectionLocation')!
  const { zoneName, aisleName } = aisle
  const { searchButton } = useLocationSearch(screen)

  screen.header(() => ({
    title: `${zoneName}${aisleName} - ${text('sectionsText')}`,
    actions: [searchButton(), addButton('sectionAddText', add)],
  }))

  const sections = useAnswer(screen, {
    ask: () => loadSections(aisle),
    whenAnswered: () => void knowsRole(screen, 'UserJobCodeSectionErrID'),
    whenFailed: (failure) =>
      void (wasCancelled(failure) ? screens.back() : tellAndLeave(screen, text('AlGetSecError'))),
  })
  void sections.ask()

  const acts = actsOn({
    kind: 'section',
    indicatorOf: ({ name }) => ({
      mainItemName: name,
      leftItemText: text('zoneText'),
      leftItemName: zoneName,
      rightItemText: text('aisleText'),
      rightItemName: aisleName,
    }),
    remove,
  })

  async function add() {
    if (sections.answer && (await addSections(aisle, sections.answer.length))) sections.askAgain()
  }

  async function remove({ id }: AisleLocation) {
    const removal = AisleLocationServices.ALRemoveSection({ user: user.getUser(), sectionID: id })
    if (!(await succeeds(removal, unconfirmedOr(inPopup('AlSectionNotRemoved'))))) return
    sections.askAgain()
    $kvToastr.success(text('alSectionRemove'), 5000)
  }

  function openSetup({ id: sectionId, name }: AisleLocation) {
    appCache().add('aisleLocSetupDatas', { sectionId, locationName: [zoneName, aisleName, name] })
    void $stateLoader.go('aisleLocSetup')
  }

  return {
    sections,
    menu: computed(() => menuByRole(acts)),
    openSetup: isBuilt('aisleLocSetup') ? openSetup : undefined,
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
