/*
 * Adds zones and changes the name and description of existing ones. Both functions fill a reactive
 * form that the popup edits, check it when the associate confirms, and reload the caller's list
 * through askAgain. Adding is recorded by zone name, so that a lost reply can be cleared up later.
 * Modifying instead compares the zone with what was shown before each attempt, including repeats.
 */
import { reactive } from 'vue'
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import type { ForChange } from '@/back-end/operation'
import { failedWith } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable, seenAt, succeeds } from '@/kit/changes'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { isStillTrue } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { allZones, type AisleLocation } from '../aisle-location'
import { saysMinusOne } from '../telling'
import ZoneFormView from './zone-form-view.vue'
import { freeNames } from './zone-names'

export interface ZoneForm {
  /** Empty until the associate picks a name. */
  name: string
  description: string
}

/** The zones of the store, and the descriptions to choose from. */
export interface Zones {
  zones: AisleLocation[]
  descriptions: string[]
}

/** The requests to add zones, by name. */
const newZones = changesInDoubt({
  name: 'newZones',
  // The key is the upper-case name that addZone sends, and the comparison is exact.
  now: async ({ about }) => (await allZones({ forApp: true })).some(({ name }) => name === about),
})

export async function addZone({ zones, descriptions }: Zones, askAgain: () => void) {
  // Decides whether the descriptions are offered for choice. In the other case the form gets none,
  // and the zone is sent with Sales Floor.
  const isTallis = appScope.isKorvoOrTallis === 'Tallis'
  const names = freeNames(zones)
  const form: ZoneForm = reactive({
    name: names[0]?.name ?? '',
    description: isTallis ? 'None' : 'Sales Floor',
  })
  const isWanted = await $kvTemplatePopup.show({
    title: text('addZoneText'),
    content: {
      component: ZoneFormView,
      props: { form, names, descriptions: isTallis ? descriptions : undefined },
    },
    holdsScans: true,
    rightText: text('addText'),
    // The name is empty if no free name was left to preselect, so the popup can't be confirmed
    // without one.
    rightTap: (event) => !!form.name || refuse(event, 'AlAddingZoneError'),
  })
  if (!isWanted) return

  const zone = { zoneName: form.name.toUpperCase(), description: form.description }
  const name = `${text('zoneText')} ${zone.zoneName}`
  const add = () =>
    newZones.make({ about: zone.zoneName, name, before: false, after: true }, () =>
      AisleLocationServices.AlDefineZone({ user: user.getUser(), ...zone }),
    )
  const whenRefused = (failure: unknown) => {
    // The zone may exist although it isn't listed yet: added by a colleague, or by an earlier request.
    askAgain()
    return saysMinusOne(failure) ? 'AlExistingZoneError' : 'AlZoneAddError'
  }
  const words = seenAt(name, text('zonesText'))
  const isAdded = await succeeds(words, add, whenRefused, { lookAgain: askAgain })
  if (!isAdded) return
  $kvToastr.success(text('alZoneAdded'), 4000)
  askAgain()
}

export async function modifyZone(
  { id: zoneId, name: formerName }: AisleLocation,
  { zones, descriptions }: Zones,
  askAgain: () => void,
) {
  // The properties are read before the popup opens, because the form starts from the current
  // description and the later check compares against it.
  const properties = await answerTo(propertiesOf(formerName), async (failure) => {
    await inPopup('zonePropDescError')(failure)
    // A colleague may have renamed or removed the zone.
    askAgain()
  })
  if (!properties) return

  const { propertyDescription: former = '' } = properties
  // The name starts empty, which stands for keeping the present one; update then sends formerName.
  const form: ZoneForm = reactive({ name: '', description: former })
  const isWanted = await $kvTemplatePopup.show({
    title: text('modifyZoneText'),
    content: {
      component: ZoneFormView,
      props: { form, formerName, names: freeNames(zones), descriptions },
    },
    holdsScans: true,
    rightText: text('save'),
    // Length 0 keeps the name, and 1 and 4 are the lengths a new name may have: B and 1BAK pass,
    // while AB keeps the popup open with an error.
    rightTap: (event) => [0, 1, 4].includes(form.name.length) || refuse(event, 'addZoneCountError'),
  })
  if (!isWanted) return
  if (!form.name && form.description === former) return $kvToastr.info(text('noChangesMade'), 3000)

  /** The update replaces both the name and the description, even if the associate has changed only one of them. */
  const shown = { name: formerName, description: former }
  const isAsShown = () =>
    isStillTrue<ZoneForm | undefined>({
      shown,
      async read() {
        const now = await zoneNow(zoneId)
        // An earlier request whose reply was lost may have made this change already.
        return now?.name === change.zoneName && now.description === change.description ? shown : now
      },
      whenNew(now) {
        askAgain()
        const said = now
          ? [now.name, now.description].filter(Boolean).join(' - ')
          : text('aisleLocZoneRemoved')
        return `${formerName}: ${said}`
      },
      whenFailed: inPopup('zoneUpdateError'),
    })
  // It is read inside isAsShown above, which works because that function first runs from update,
  // after this line.
  const change = { zoneId, zoneName: form.name.toUpperCase() || formerName, description: form.description }
  // A repeat calls the whole function again, so the comparison with the shown values is made anew
  // before each request.
  async function update() {
    if (!(await isAsShown())) return
    const isUpdated = await succeeds(
      repeatable(`${formerName} (${text('modifyZoneText')})`, update),
      () => AisleLocationServices.ALUpdateZone({ user: user.getUser(), ...change }),
      async (failure) => {
        // This operation reports a name that is taken with code 500, unlike adding, where
        // saysMinusOne recognises it.
        await inPopup(failedWith(failure, 500) ? 'AlExistingZoneError' : 'zoneUpdateError')(failure)
        askAgain()
      },
      { lookAgain: askAgain },
    )
    if (!isUpdated) return
    $kvToastr.success(text('zoneUpdatedSuccess'), 4000)
    askAgain()
  }
  await update()
}

const propertiesOf = (zoneName: string, purpose?: ForChange) =>
  AisleLocationServices.ALGetZoneProperties({ user: user.getUser(), zoneName, ...purpose })

/** Resolves to undefined if the zone has been removed. */
async function zoneNow(zoneId: string): Promise<ZoneForm | undefined> {
  // The zone is found by its id, since its name may have changed. The properties are then asked
  // for by the name it has now.
  const zone = (await allZones({ forApp: true })).find(({ id }) => id === zoneId)
  if (!zone) return
  const { propertyDescription: description = '' } = await propertiesOf(zone.name, { forApp: true })
  return { name: zone.name, description }
}

/** Keeps the popup open and shows an error. */
function refuse(event: Event, key: TextKey) {
  event.preventDefault()
  $kvToastr.error(text(key), 3000)
}
