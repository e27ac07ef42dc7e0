/*
 * Adds aisles to a zone and sections to an aisle, and keeps track of requests whose outcome is
 * unknown. Both entry points first settle earlier requests for the same place, and if one turns
 * out to be recorded they report it and stop instead of adding more. Otherwise they ask for a
 * count, send the change and have the caller's list reloaded through lookAgain. A new aisle with
 * sections takes two requests in a row, because the second needs the id that the first one yields.
 */
import { reactive } from 'vue'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { wasCancelled } from '@/back-end/service-error'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, type WhenFailed } from '@/kit/ask-back-end'
import { answerToChange, seenAt, settled, succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { isStillTrue } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import type { AisleInHand, ZoneInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { aislesOf, sectionsOf, type AisleLocation } from '../aisle-location'
import { saysMinusOne, unlessDeleted } from '../telling'
import SectionsForm from './sections-form.vue'

/** The highest number of sections in an aisle. */
const MOST = 99

interface NewAisle extends Change {
  zone: ZoneInHand
  aisleName: string
  /** The number of sections that it is to get, once it has been added. */
  sectionCount: number
}

const newAisles = changesInDoubt<NewAisle>({
  name: 'newAisles',
  // The answer is a boolean because defineAisle records the change as before false and after true.
  now: async ({ zone, aisleName }) => !!(await findAisle(zone, aisleName)),
})

interface NewSections extends Change {
  aisle: AisleInHand
}

/** The requests to add sections, by aisle. */
const newSections = changesInDoubt<NewSections>({
  name: 'newSections',
  // Sections are tracked by their number, so this count is compared with the before and after that
  // defineSections records.
  now: async ({ aisle }) => (await sectionsOf(aisle, { forApp: true })).length,
})

/** Adds the next aisle, with the number of sections that the associate enters. */
export async function addAisle(zone: ZoneInHand, aisles: readonly AisleLocation[], lookAgain: () => void) {
  const { zoneId, zoneName } = zone
  // Matched by zone and not by aisle name, because the name of the next aisle isn't known yet at
  // this point.
  const inDoubt = newAisles.all().filter(({ zone }) => zone.zoneId === zoneId)
  const former = await settled(newAisles, ...inDoubt.map(({ about }) => about))
  if (!former) return
  if (former.length) {
    // An aisle from an earlier request was to get sections in a second request, which is sent only
    // after the first has succeeded. If a count other than 0 was entered, the message therefore
    // warns that the sections are lacking.
    const lacksSections = former.some(({ sectionCount }) => sectionCount)
    return tellAdded(lacksSections ? 'AlAisleNoSectsAdded' : 'AlAisleAdded', lookAgain, former)
  }

  const aisleName = await nextName(zoneName, aisles)
  if (!aisleName) return
  const location = { zoneText: zoneName, aisleText: aisleName }
  const sectionCount = await askForCount({ title: 'aisleAddTitle', location, limit: MOST })
  if (sectionCount === undefined) return

  const name = nameOf({ zoneName, aisleName }, sectionCount)
  const added = await answerToChange(
    seenAt(name, `${zoneName} - ${text('aislesText')}`),
    () => defineAisle({ zone, aisleName, sectionCount, name }),
    unlessDeleted({ id: zoneId, name: zoneName }, async (failure) => {
      await inPopup(saysMinusOne(failure) ? 'AlAisleExists' : 'AlAisleNotAdded')(failure)
      lookAgain()
    }),
    { lookAgain },
  )
  if (!added) return
  // A count of 0 is allowed here, as no objectionTo is given to askForCount. The aisle is then
  // added without sections.
  if (!sectionCount) return tellAdded('AlAisleAdded', lookAgain)
  const aisle: AisleInHand = { zoneName, aisleName, aisleId: added.answer }

  // At this point the aisle exists already, so a refusal concerns its sections alone. The list is
  // reloaded even after a cancellation, so that the new aisle shows up.
  const whenRefused = async (failure: unknown) => {
    if (!wasCancelled(failure)) await $kvBasicPopup.show({ title: name, msg: text('AlAisleNoSectsAdded') })
    lookAgain()
  }
  if (await defineSections(aisle, 0, sectionCount, whenRefused, lookAgain))
    tellAdded('AlAisleAndSectsAdded', lookAgain)
}

/**
 * Adds sections to an existing aisle. The number in present is what the associate saw; it limits
 * the count, and it must still be true when the request is sent.
 */
export async function addSections(aisle: AisleInHand, present: number, lookAgain: () => void) {
  const fullName = `${aisle.zoneName} ${aisle.aisleName}`
  const former = await settled(newSections, aisle.aisleId)
  if (!former) return
  if (former.length) return tellAdded('AlSectionAdded', lookAgain, former)

  const mayAdd = await answerTo(
    AisleLocationServices.ALGetLocRestrictions({ user: user.getUser() }).then(() => true),
    inPopup('aisleLocRestrictError', 'locRestrictionSectionID'),
  )
  if (!mayAdd) return
  const sectionCount = await askForCount({
    title: 'sectionAddText',
    location: { aisleText: fullName, sectionsText: present },
    limit: MOST - present,
    // With 97 sections present the limit is 2. A count of 3 would make 100, which is more than 99,
    // and is refused; so is 0, since there would be nothing to add.
    objectionTo(count) {
      if (!count) return 'AlSectionCountError'
      if (count + present > MOST) return 'maxSectionError'
    },
  })
  if (sectionCount === undefined) return

  const whenFailed = unlessDeleted({ id: aisle.aisleId, name: fullName }, inPopup('AlSecAddError'))
  // The popup may have been open for a while. If a colleague has added sections since, present +
  // sectionCount could exceed the maximum, and the before and after of the recorded change would
  // be wrong.
  const isAsShown = await isStillTrue({
    shown: present,
    read: async () => (await sectionsOf(aisle, { forApp: true })).length,
    whenNew(now) {
      lookAgain()
      return `${fullName} - ${text('sectionsText')}: ${now}`
    },
    whenFailed,
  })
  if (!isAsShown) return
  if (await defineSections(aisle, present, sectionCount, whenFailed, lookAgain))
    tellAdded('AlSectionAdded', lookAgain)
}

/** Creates an aisle and returns its id. */
async function defineAisle(wanted: Omit<NewAisle, 'about'>): Promise<string> {
  const { zone, aisleName } = wanted
  const { zoneId } = zone
  // The key combines zone id and aisle name, as aisles in different zones may share a name. The
  // spread keeps zone, aisleName and sectionCount in the record, where now and addAisle read them
  // later.
  const change = { about: `${zoneId} ${aisleName}`, ...wanted, before: false, after: true }
  const aisle = await newAisles.make(change, () =>
    AisleLocationServices.ALDefineAisle({ user: user.getUser(), zoneID: zoneId, aisleName }),
  )
  // The id comes from the reply if there is one. Otherwise the aisle is looked up by its name in a
  // fresh list, which relies on it being there.
  return aisle?.storeAisleID ?? (await findAisle(zone, aisleName))!.id
}

const findAisle = async (zone: ZoneInHand, aisleName: string) =>
  (await aislesOf(zone, { forApp: true })).find(({ name }) => name === aisleName)

function defineSections(
  aisle: AisleInHand,
  present: number,
  sectionCount: number,
  whenRefused: WhenFailed,
  lookAgain: () => void,
): Promise<boolean> {
  const { aisleId, zoneName, aisleName } = aisle
  const name = nameOf(aisle, sectionCount)
  // With 4 sections present and 3 to add, before is 4 and after is 7, so a later count can tell
  // whether the request was carried out.
  const change = { about: aisleId, name, aisle, before: present, after: present + sectionCount }
  const add = () =>
    newSections.make(change, () =>
      AisleLocationServices.ALDefineMultipleSects({ user: user.getUser(), aisleId, sectionCount }),
    )
  const list = `${zoneName}${aisleName} - ${text('sectionsText')}`
  return succeeds(seenAt(name, list), add, whenRefused, { lookAgain })
}

/** Names an aisle together with its new sections. */
const nameOf = ({ zoneName, aisleName }: Omit<AisleInHand, 'aisleId'>, sectionCount: number) =>
  `${zoneName} ${aisleName}${sectionCount ? ` (${text('sectionsText')}: ${sectionCount})` : ''}`

/**
 * If an earlier request turns out to be recorded, the message names what it added, because the associate may want to
 * add more.
 */
function tellAdded(added: TextKey, lookAgain: () => void, former: Change[] = []) {
  // The aisle itself was added but its sections weren't, so this one text is shown as a warning.
  const tell = added === 'AlAisleNoSectsAdded' ? $kvToastr.warning : $kvToastr.success
  tell([...former.map(({ name }) => name), text(added)].join(': '), 5000)
  lookAgain()
}

interface CountQuestion {
  title: TextKey
  /** Facts about the location, by the text key of their label. */
  location: { [label in TextKey]?: string | number }
  limit: number
  /** Returns the text key of an error if this count isn't allowed. */
  objectionTo?: (count: number) => TextKey | undefined
}

/** Resolves to undefined if the associate cancels. */
async function askForCount({
  title,
  location,
  limit,
  objectionTo,
}: CountQuestion): Promise<number | undefined> {
  const form = reactive<{ count?: ShownQuantity; refusedEntry?: string; limit: number }>({ count: 1, limit })
  // An empty field counts as 0, which objectionTo may refuse.
  const count = () => quantityOf(form.count) ?? 0
  const isWanted = await $kvTemplatePopup.show({
    title: text(title),
    content: { component: SectionsForm, props: { form, location } },
    holdsScans: true,
    rightText: text('addText'),
    rightTap(event) {
      // An entry that the field refused is reported before the count is checked. Preventing the
      // default keeps the popup open for a correction.
      if (tellRefusedEntry(form)) return event.preventDefault()
      const objection = objectionTo?.(count())
      if (!objection) return true
      event.preventDefault()
      $kvToastr.error(text(objection), 5000)
    },
  })
  // A confirmed 0 stays distinct from undefined, so callers must compare with undefined and not
  // test for a falsy value.
  return isWanted ? count() : undefined
}

/** Resolves to undefined if the associate cancels. */
async function nextName(zoneName: string, aisles: readonly AisleLocation[]): Promise<string | undefined> {
  // Names without a leading number count as 0, and the extra 0 covers an empty zone. For 3, 12 and
  // X the highest is 12 and the fallback name is 13; for no aisles it is 1.
  const highest = Math.max(0, ...aisles.map(({ name }) => parseInt(name, 10) || 0))
  try {
    const name = AisleLocationServices.ALGetNextAisle({ user: user.getUser(), zoneName })
    return (await $oruLoading.during(name)) || String(highest + 1)
  } catch (failure) {
    // Any failure other than a cancellation falls back to the computed name, so the associate can
    // carry on.
    if (!wasCancelled(failure)) return String(highest + 1)
  }
}
