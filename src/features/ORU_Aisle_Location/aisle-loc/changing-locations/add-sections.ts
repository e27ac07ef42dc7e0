import { reactive } from 'vue'
import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { wasCancelled } from '@/back-end/service-error'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { succeeds } from '@/kit/changes'
import { settled } from '@/kit/former-changes'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { inPopup } from '@/kit/telling'
import type { AisleInHand, ZoneInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { aislesOf, sectionsOf, type AisleLocation } from '../aisle-location'
import { saysMinusOne } from '../telling'
import SectionsForm from './sections-form.vue'

/** An aisle holds no more sections. */
const MOST = 99

interface NewAisle extends Change {
  zone: ZoneInHand
  aisleName: string
}

/** By their zone. */
const newAisles = changesInDoubt<NewAisle>({
  name: 'newAisles',
  cameAbout: async ({ zone, aisleName }) => !!(await findAisle(zone, aisleName)),
})

interface NewSections extends Change {
  aisle: AisleInHand
  /** How many the aisle has with them. */
  expected: number
}

/** By their aisle. */
const newSections = changesInDoubt<NewSections>({
  name: 'newSections',
  cameAbout: async ({ aisle, expected }) => (await sectionsOf(aisle)).length >= expected,
})

/** Adds the next aisle with as many sections as are wanted. */
export async function addAisle(zone: ZoneInHand, aisles: readonly AisleLocation[], lookAgain: () => void) {
  const { zoneId, zoneName } = zone
  const former = await settled(zoneName, newAisles, zoneId)
  if (!former) return
  const isListed = ({ aisleName }: NewAisle) => aisles.some(({ name }) => name === aisleName)
  if (!former.every(isListed)) return tellAdded('AlAisleAdded', lookAgain)

  const aisleName = await nextName(zoneName, aisles)
  if (!aisleName) return
  const location = { zoneText: zoneName, aisleText: aisleName }
  const sectionCount = await askForCount({ title: 'aisleAddTitle', location, limit: MOST })
  if (sectionCount === undefined) return

  const aisle: AisleInHand = { zoneName, aisleName, aisleId: '' }
  const fullName = `${zoneName} ${aisleName}`
  const isAdded = await succeeds(
    fullName,
    defineAisle(zone, aisleName).then((id) => (aisle.aisleId = id)),
    (failure) => inPopup(saysMinusOne(failure) ? 'AlAisleExists' : 'AlAisleNotAdded')(failure),
    { lookAgain },
  )
  if (!isAdded) return
  if (!sectionCount) return tellAdded('AlAisleAdded', lookAgain)

  const whenRefused = async (failure: unknown) => {
    await inPopup('AlAisleNoSectsAdded')(failure)
    lookAgain()
  }
  if (await succeeds(fullName, defineSections(aisle, 0, sectionCount), whenRefused, { lookAgain }))
    tellAdded('AlAisleAndSectsAdded', lookAgain)
}

export async function addSections(aisle: AisleInHand, present: number, lookAgain: () => void) {
  const fullName = `${aisle.zoneName} ${aisle.aisleName}`
  const former = await settled(fullName, newSections, aisle.aisleId)
  if (!former) return
  if (former.some(({ expected }) => expected > present)) return tellAdded('AlSectionAdded', lookAgain)

  const mayAdd = await answerTo(
    AisleLocationServices.ALGetLocRestrictions({ user: user.getUser() }).then(() => true),
    inPopup('aisleLocRestrictError', 'locRestrictionSectionID'),
  )
  if (!mayAdd) return
  const sectionCount = await askForCount({
    title: 'sectionAddText',
    location: { aisleText: fullName, sectionsText: present },
    limit: MOST - present,
    objectionTo(count) {
      if (!count) return 'AlSectionCountError'
      if (count + present > MOST) return 'maxSectionError'
    },
  })
  if (sectionCount === undefined) return

  const addition = defineSections(aisle, present, sectionCount)
  if (await succeeds(fullName, addition, inPopup('AlSecAddError'), { lookAgain }))
    tellAdded('AlSectionAdded', lookAgain)
}

/** Answers its id. */
async function defineAisle(zone: ZoneInHand, aisleName: string): Promise<string> {
  const { zoneId } = zone
  const aisle = await newAisles.make({ about: zoneId, zone, aisleName }, () =>
    AisleLocationServices.ALDefineAisle({ user: user.getUser(), zoneID: zoneId, aisleName }),
  )
  return aisle?.storeAisleID ?? (await findAisle(zone, aisleName))!.id
}

const findAisle = async (zone: ZoneInHand, aisleName: string) =>
  (await aislesOf(zone)).find(({ name }) => name === aisleName)

const defineSections = (aisle: AisleInHand, present: number, sectionCount: number) =>
  newSections.make({ about: aisle.aisleId, aisle, expected: present + sectionCount }, () =>
    AisleLocationServices.ALDefineMultipleSects({
      user: user.getUser(),
      aisleId: aisle.aisleId,
      sectionCount,
    }),
  )

function tellAdded(added: TextKey, lookAgain: () => void) {
  $kvToastr.success(text(added), 5000)
  lookAgain()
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
      $kvToastr.error(text(objection), 5000)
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
