/*
 * Shows the zones of the store with the acts the associate's role allows, and a count of
 * unconfirmed modulars. The role is looked up first, and the zones are loaded only if that
 * succeeds. Zones and property descriptions form one answer, which adding and modifying a zone
 * both use and then ask for again. The modular count is a separate request, so the zones don't
 * wait for it.
 */
import { computed } from 'vue'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, useAnswer } from '@/kit/ask-back-end'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../services/aisleLocation.service'
import { allZones, type AisleLocation } from './aisle-location'
import type { IndicatorOptions } from './al-indicator.vue'
import { actsOn, more, option, type LocationAct } from './changing-locations/location-acts'
import { knowsRole } from './changing-locations/user-role'
import { addZone, modifyZone, type Zones } from './changing-locations/zone-changes'
import { menuButton, useLocationSearch } from './location-search'
import { leaveWithout } from './telling'

export function AisleLocZoneController(screen: Screen) {
  const isTallis = appScope.isKorvoOrTallis === 'Tallis'
  const { searchButton } = useLocationSearch(screen)

  screen.header(() => ({
    title: text('zonesText'),
    back: !isTallis && screens.behind?.state === 'main-sales-floor-tool',
    actions: [searchButton(), menuButton('zoneAddText', add)],
  }))

  const store = useAnswer(screen, {
    ask: loadZones,
    whenFailed: leaveWithout(screen, 'alGetZoneListFail'),
  })
  const modulars = useAnswer(screen, { ask: $commonAisleServices.getModularDeptList, isQuiet: true })
  void start()

  // It reads modulars before its first await, so the call has to come after both answers are set
  // up.
  async function start() {
    if (!isTallis) void modulars.ask()
    // Loaded ahead for the screens of the sections.
    $commonAisleServices.loadRelationshipType().catch(() => {})
    // The menu depends on the role, so no zones are loaded before it is known.
    if (await knowsRole(screen, 'UserJobCodeZoneErrID')) await store.ask()
  }

  const acts = actsOn({ kind: 'zone', indicatorOf, load: allZones, lookAgain: store.askAgain })
  const modify: LocationAct = {
    name: 'modifyText',
    // The act is run on a listed zone, so the answer is there by then.
    run: (zone) => modifyZone(zone, store.answer!, store.askAgain),
  }

  // A manager can print, clear and remove, and under Tallis also modify. A team lead can print and
  // clear, and others can only print.
  const menu = computed(() => {
    const { print, clear, remove } = acts
    if (user.hasRole('manager')) {
      if (!isTallis) return [clear, remove, print].map(option)
      return [more(print, modify, clear, remove), option(modify), option(print)]
    }
    return [user.hasRole('teamlead') ? more(print, clear) : option(print)]
  })

  // Nothing can be added before the zones are there, since addZone needs the present ones.
  const add = () => store.answer && addZone(store.answer, store.askAgain)

  return {
    isTallis,
    store,
    count: computed(() => `${store.answer?.zones.length} ${text('zonesText')}`),
    menu,
    unconfirmed: computed(() => (modulars.isAsking ? '...' : modulars.answer?.modLength)),
    toUnconfirmedMods,
    onZoneClick,
  }
}

async function loadZones(): Promise<Zones> {
  // Both are asked for at the same time, and if either fails, the whole answer fails.
  const [zones, descriptions] = await Promise.all([
    allZones(),
    AisleLocationServices.ALGetAllProperties({ user: user.getUser() }),
  ])
  // A property without a description still takes its place in the list, as an empty string.
  return { zones, descriptions: descriptions.map(({ propertyDescription = '' }) => propertyDescription) }
}

async function indicatorOf({ id, name, size }: AisleLocation): Promise<IndicatorOptions | undefined> {
  const count = AisleLocationServices.ALGetCntOfSectsInZone({ user: user.getUser(), zoneID: id })
  const sections = await answerTo(count, 'aisleSectInZoneError')
  // Tests for undefined and not for a falsy value, so that a count of zero is still shown.
  if (sections === undefined) return
  return {
    mainItemText: text('zoneText'),
    mainItemName: name,
    leftItemText: text('aislesText'),
    leftItemName: String(size),
    rightItemText: text('sectionsText'),
    rightItemName: sections,
  }
}

function onZoneClick({ id: zoneId, name: zoneName }: AisleLocation) {
  void $stateLoader.go('aisleLocAisle', { zone: { zoneId, zoneName } })
}

const toUnconfirmedMods = () => void $stateLoader.go('aisleLocUnconfirmedMod')
