import { reactive } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { answerTo, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { failedWith } from '@/ORU_SOAPClient/service-error'
import { $kvTemplatePopup } from '@/ORU_Widgets_Components/components/template-popup/kv-template-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import type { AisleLocation } from '../aisle-location'
import { saysMinusOne, unconfirmedOr } from '../telling'
import ZoneFormView from './zone-form.vue'
import { freeNames } from './zone-names'

export interface ZoneForm {
  /** Empty while none is picked. */
  name: string
  description: string
}

/** What the store has, and what its zones may be for. */
export interface Zones {
  zones: AisleLocation[]
  descriptions: string[]
}

/** Tells whether there is a new zone. */
export async function addZone({ zones, descriptions }: Zones): Promise<boolean> {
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
      props: { form, names, descriptions: isTallis ? withOwn(form, descriptions) : undefined },
    },
    rightText: text('addText'),
    rightTap: (event) => !!form.name || refuse(event, 'AlAddingZoneError'),
  })
  if (!isWanted) return false

  const zone = { zoneName: form.name.toUpperCase(), description: form.description }
  const isAdded = await succeeds(
    AisleLocationServices.AlDefineZone({ user: user.getUser(), ...zone }),
    unconfirmedOr((failure) => (saysMinusOne(failure) ? 'AlExistingZoneError' : 'AlZoneAddError')),
  )
  if (isAdded) $kvToastr.success(text('alZoneAdded'), 4000)
  return isAdded
}

/** Tells whether the zone has another name or description now. */
export async function modifyZone(
  { id: zoneId, name: formerName }: AisleLocation,
  { zones, descriptions }: Zones,
): Promise<boolean> {
  const properties = await answerTo(
    AisleLocationServices.ALGetZoneProperties({ user: user.getUser(), zoneName: formerName }),
    inPopup('zonePropDescError'),
  )
  if (!properties) return false

  const former = properties.propertyDescription
  const form: ZoneForm = reactive({ name: '', description: former })
  const isWanted = await $kvTemplatePopup.show({
    title: text('modifyZoneText'),
    content: {
      component: ZoneFormView,
      props: { form, formerName, names: freeNames(zones), descriptions: withOwn(form, descriptions) },
    },
    rightText: text('save'),
    rightTap: (event) => [0, 1, 4].includes(form.name.length) || refuse(event, 'addZoneCountError'),
  })
  if (!isWanted) return false
  if (!form.name && form.description === former) {
    $kvToastr.success(text('noChangesMade'))
    return false
  }

  const change = { zoneId, zoneName: form.name.toUpperCase() || formerName, description: form.description }
  const isUpdated = await succeeds(
    AisleLocationServices.ALUpdateZone({ user: user.getUser(), ...change }),
    unconfirmedOr((failure) =>
      inPopup(failedWith(failure, 500) ? 'AlExistingZoneError' : 'zoneUpdateError')(failure),
    ),
  )
  if (isUpdated) $kvToastr.success(text('zoneUpdatedSuccess'), 4000)
  return isUpdated
}

/** What the zone is for stays on offer, whether the store lists it or not. */
const withOwn = ({ description }: ZoneForm, descriptions: string[]) =>
  descriptions.includes(description) ? descriptions : [description, ...descriptions]

/** Keeps the popup open. */
function refuse(event: Event, key: TextKey) {
  event.preventDefault()
  $kvToastr.success(text(key), 3000)
}
