import { computed } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds, useAnswer } from '@/kit/ask-back-end'
import { inPopup, tellAndLeave } from '@/kit/telling'
import type { ZoneInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../services/aisleLocation.service'
import { byName, noneIfEmpty, type AisleLocation } from './aisle-location'
import { addAisle } from './changing-locations/add-sections'
import { actsOn, menuByRole } from './changing-locations/location-acts'
import { knowsRole } from './changing-locations/user-role'
import { menuButton, useLocationSearch } from './location-search'
import { unconfirmedOr } from './telling'

export function AisleLocAisleController(screen: Screen<'aisleLocAisle'>) {
  const zone = screen.params.zone!
  const { searchButton } = useLocationSearch(screen)

  screen.header(() => ({
    title: `${zone.zoneName} - ${text('aislesText')}`,
    actions: [searchButton(), menuButton('aisleAddText', add)],
  }))

  const aisles = useAnswer(screen, {
    ask: () => loadAisles(zone),
    whenAnswered: () => void knowsRole(screen, 'UserJobCodeAisleErrID'),
    whenFailed: () => void tellAndLeave(screen, `${zone.zoneName} ${text('errAislesInZone')}`),
  })
  void aisles.ask()

  const acts = actsOn({
    kind: 'aisle',
    indicatorOf: ({ name, size }) => ({
      mainItemName: name,
      leftItemText: text('zoneText'),
      leftItemName: zone.zoneName,
      rightItemText: text('sectionsText'),
      rightItemName: String(size),
    }),
    remove,
  })

  const add = () => aisles.answer && addAisle(zone, aisles.answer, () => setTimeout(aisles.askAgain, 500))

  async function remove({ id }: AisleLocation) {
    const removal = AisleLocationServices.ALRemoveAisle({ user: user.getUser(), aisleID: id })
    if (!(await succeeds(removal, whenNotRemoved))) return
    $kvToastr.success(text('aisleLocAisleRemoved'), 5000)
    setTimeout(aisles.askAgain, 750)
  }

  async function whenNotRemoved(failure: unknown) {
    await unconfirmedOr(inPopup('AlAisleNotRemoved'))(failure)
    aisles.askAgain()
  }

  function onAisleClick({ id: aisleId, name: aisleName }: AisleLocation) {
    void $stateLoader.go('aisleLocSection', { aisle: { zoneName: zone.zoneName, aisleId, aisleName } })
  }

  return { aisles, menu: computed(() => menuByRole(acts)), onAisleClick }
}

async function loadAisles({ zoneId }: ZoneInHand): Promise<AisleLocation[]> {
  const aisles = AisleLocationServices.ALGetZoneToAisleAssignment({ user: user.getUser(), zoneID: zoneId })
  return (await noneIfEmpty(aisles))
    .map(({ aisleID: id, aisleName: name, zoneName, numberOfSections }) => ({
      id,
      name,
      fullName: `${zoneName} ${name}`,
      size: Number(numberOfSections),
    }))
    .sort(byName)
}
