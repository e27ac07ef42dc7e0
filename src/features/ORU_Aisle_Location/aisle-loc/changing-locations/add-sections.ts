import { reactive } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, succeeds } from '@/kit/ask-back-end'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { inPopup } from '@/kit/telling'
import type { AisleInHand, ZoneInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import type { AisleLocation } from '../aisle-location'
import { saysMinusOne, unconfirmedOr } from '../telling'
import SectionsForm from './sections-form.vue'

/** An aisle holds no more sections. */
const MOST = 99

/** Adds the next aisle with as many sections as are wanted. */
export async function addAisle(
  { zoneId, zoneName }: ZoneInHand,
  aisles: readonly AisleLocation[],
  askAgain: () => void,
) {
  const aisleName = await nextName(zoneName, aisles)
  if (!aisleName) return
  const location = { zoneText: zoneName, aisleText: aisleName }
  const sectionCount = await askForCount({ title: 'aisleAddTitle', location, limit: MOST })
  if (sectionCount === undefined) return

  const options = { user: user.getUser() }
  const aisle = await answerTo(
    AisleLocationServices.ALDefineAisle({ ...options, zoneID: zoneId, aisleName }),
    unconfirmedOr(
      (failure) => inPopup(saysMinusOne(failure) ? 'AlAisleExists' : 'AlAisleNotAdded')(failure),
      askAgain,
    ),
  )
  if (!aisle) return

  try {
    const sections = { ...options, aisleId: aisle.storeAisleID, sectionCount }
    if (sectionCount) await $oruLoading.during(AisleLocationServices.ALDefineMultipleSects(sections))
    $kvToastr.success(text(sectionCount ? 'AlAisleAndSectsAdded' : 'AlAisleAdded'), 5000)
  } catch (failure) {
    await unconfirmedOr(inPopup('AlAisleNoSectsAdded'))(failure)
  }
  askAgain()
}

export async function addSections(
  { aisleId, zoneName, aisleName }: AisleInHand,
  present: number,
  askAgain: () => void,
) {
  const options = { user: user.getUser() }
  const mayAdd = await succeeds(
    AisleLocationServices.ALGetLocRestrictions(options),
    inPopup('aisleLocRestrictError', 'locRestrictionSectionID'),
  )
  if (!mayAdd) return
  const sectionCount = await askForCount({
    title: 'sectionAddText',
    location: { aisleText: `${zoneName} ${aisleName}`, sectionsText: present },
    limit: MOST - present,
    objectionTo(count) {
      if (!count) return 'AlSectionCountError'
      if (count + present > MOST) return 'maxSectionError'
    },
  })
  if (sectionCount === undefined) return

  const areAdded = await succeeds(
    AisleLocationServices.ALDefineMultipleSects({ ...options, aisleId, sectionCount }),
    unconfirmedOr(inPopup('AlSecAddError'), askAgain),
  )
  if (!areAdded) return
  $kvToastr.success(text('AlSectionAdded'), 5000)
  askAgain()
}

interface CountQuestion {
  title: TextKey
  /** What there is to know of the location, by the key of its label. */
  location: { [label in TextKey]?: string | number }
  limit: number
  /** The key of what is wrong with a count. */
  objectionTo?: (count: number) => TextKey | undefined
}

/** Nothing when the associate thinks better of it. */
async function askForCount({
  title,
  location,
  limit,
  objectionTo,
}: CountQuestion): Promise<number | undefined> {
  const form = reactive<{ count?: ShownQuantity }>({ count: 1 })
  const count = () => quantityOf(form.count) ?? 0
  const isWanted = await $kvTemplatePopup.show({
    title: text(title),
    content: { component: SectionsForm, props: { form, location, limit } },
    holdsScans: true,
    rightText: text('addText'),
    rightTap(event) {
      const objection = objectionTo?.(count())
      if (!objection) return true
      event.preventDefault()
      $kvToastr.success(text(objection), 5000)
    },
  })
  return isWanted ? count() : undefined
}

/** Nothing when the associate gave up. */
async function nextName(zoneName: string, aisles: readonly AisleLocation[]): Promise<string | undefined> {
  const highest = Math.max(0, ...aisles.map(({ name }) => parseInt(name, 10) || 0))
  try {
    const name = AisleLocationServices.ALGetNextAisle({ user: user.getUser(), zoneName })
    return (await $oruLoading.during(name)) || String(highest + 1)
  } catch (failure) {
    if (!wasCancelled(failure)) return String(highest + 1)
  }
}
