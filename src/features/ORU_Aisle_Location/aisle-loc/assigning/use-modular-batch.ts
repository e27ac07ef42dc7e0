import { computed, reactive, toRefs } from 'vue'
import type { ModularSectionLocation } from '@/back-end/adapters/aisle-location'
import type { SectionModular } from '@/back-end/adapters/section-modular'
import type { WrapperOptions } from '@/back-end/operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable } from '@/kit/changes'
import { isStillTrue } from '@/kit/still-true'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { modularChanges, modularsAt } from '@/shared/aisles/section-modulars'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { placeOf } from '../aisle-location'
import { explainedAt, outcomeOf, tellAll, unlessDeleted } from '../telling'
import { scannedItem } from './scanned-item'

type ChangeOptions = WrapperOptions & { sectionID: string }

interface ModularBatch {
  section: SectionInHand
  /** The modulars that the section has at the start. */
  present: readonly SectionModular[]
  /** All modulars of the category that the associate is placing. */
  category?: readonly ModularSectionLocation[] | null
}

/**
 * Collects the new modulars of a section. Scanning an item adds its modular. A present modular is removed, unless the
 * associate scans one of its items.
 */
export function useModularBatch({ section, present, category }: ModularBatch) {
  const { sectionId } = section
  const place = placeOf(section)
  const { name } = place
  const batch = reactive({
    /** The modulars that the section has now. */
    followed: [...present],
    /** The modulars that the section will have. */
    assigned: [] as SectionModular[],
    /** The modulars to choose from, if the scanned item belongs to several. */
    choices: [] as SectionModular[],
  })
  /** Whether a part of the list was sent and may have been recorded. */
  let isBegun = false
  const added = computed(() => without(batch.assigned, batch.followed))
  const leaving = computed(() => without(batch.followed, batch.assigned))
  /** Leaves out a modular that is replaced by another one of the same category, because that needs no warning. */
  const listedToLeave = computed(() =>
    leaving.value.filter((modular) => !added.value.some((other) => isSameCategory(modular, other))),
  )

  async function scan(scanned: string) {
    const item = await scannedItem(scanned)
    if (!item) return
    const modulars = await answerTo(
      AisleLocationServices.ALGetModularInfo({ user: user.getUser(), upcs: [item.upc], locName: name }),
      'errGettingModData',
    )
    if (!modulars) return
    if (batch.choices.length) choose(modulars)
    else if (modulars.length > 1) batch.choices = modulars
    else if (modulars[0]) add(modulars[0])
    else $kvToastr.error(text('errNoModForUPC'), 3000)
  }

  /** Scanning another item chooses a modular, if the item belongs to only one of the choices. */
  function choose(modulars: SectionModular[]) {
    const [meant, ...others] = batch.choices.filter((choice) => modulars.some(isSame(choice)))
    if (meant && !others.length) add(meant)
    else $audio.error()
  }

  function add(modular: SectionModular) {
    batch.choices = []
    if (!batch.assigned.some(isSame(modular))) batch.assigned.push(modular)
    else if (added.value.some(isSame(modular))) $kvToastr.error(text('errModAlreadyInList'), 5000)
  }

  /**
   * Gives the section the modulars that are listed now. Later changes to the list don't affect the requests. Old
   * modulars are removed first.
   */
  async function send(): Promise<boolean> {
    const assigned = [...batch.assigned]
    const options = { user: user.getUser(), sectionID: sectionId }
    if (!(await isAllKnown(assigned))) return false
    const removal = await remove(without(batch.followed, assigned), options)
    const isUnclear = !removal.isDone && !removal.refusal
    if (isUnclear) {
      tellAll(removal)
      return false
    }
    const done = without(assigned, present).length ? text('modularSuccess') : undefined
    const assignment = await assign(without(assigned, batch.followed), options, done)
    tellAll(removal, await explainedAt(place, assignment))
    return removal.isDone && assignment.isDone
  }

  /**
   * Reads the section's modulars again, because the reply to an earlier DONE may have been lost. Only modulars that the
   * associate hasn't seen yet need a decision.
   */
  function isAllKnown(assigned: readonly SectionModular[]) {
    const known = [...batch.followed, ...assigned]
    return isStillTrue<SectionModular[]>({
      shown: [],
      async read() {
        batch.followed = await modularsAt(sectionId, { forApp: true })
        return without(batch.followed, known)
      },
      whenNew: (others) =>
        [text('rmOldMods'), ...others.map(({ desc }) => desc), text('scanToKeep')].join('\n'),
      whenFailed: unlessDeleted(place, 'errorGetModsInSec'),
    })
  }

  async function remove(gone: SectionModular[], options: ChangeOptions) {
    const numbers = gone.map((modular) => `${modular.catgNbr}-${modular.section}`).join(', ')
    const removal = await outcomeOf(
      repeatable(`${descriptionsOf(gone)} (${text('remove')})`),
      gone.length > 0 &&
        (() =>
          modularChanges.make(sectionId, gone, false, () =>
            AisleLocationServices.ALRemoveAllModularsFromSection({ ...options, modulars: idsOf(gone) }),
          )),
      text('errRemoveModularItems') + numbers,
    )
    if (gone.length && !removal.refusal) isBegun = true
    if (removal.isDone) batch.followed = without(batch.followed, gone)
    return removal
  }

  async function assign(come: SectionModular[], options: ChangeOptions, done?: string) {
    const assignment = await outcomeOf(
      repeatable(`${descriptionsOf(come)} (${name})`),
      come.length > 0 &&
        (() =>
          modularChanges.make(sectionId, come, true, () =>
            AisleLocationServicesPublic.ALAssignModularToSection({ ...options, modulars: idsOf(come) }),
          )),
      text('errAssigningModData'),
      done,
      10_000,
    )
    if (come.length && !assignment.refusal) isBegun = true
    if (assignment.isDone) batch.followed.push(...come)
    return assignment
  }

  /** Returns to the list of modulars of the category. If all of them have a place now, skips that screen, too. */
  function leave() {
    const hasPlace = ({ modularSectionID, locationName }: ModularSectionLocation) =>
      batch.followed.some((modular) => modular.modularSectionID === modularSectionID) ||
      (!!locationName && locationName !== name)
    return category?.every(hasPlace)
      ? screens.backPast(['aisleLocScanMod', 'aisleLocFlexItem'])
      : screens.back()
  }

  /** Clears the list. Leaves the screen if the list is empty or the section was already changed. */
  function back() {
    const isChoosing = batch.choices.length > 0
    batch.choices = []
    if (isChoosing && (isBegun || added.value.length)) return
    if (isBegun || (!isChoosing && !batch.assigned.length)) return void screens.back()
    batch.assigned = []
  }

  return {
    ...toRefs(batch),
    leaving,
    listedToLeave,
    scan,
    add,
    isBegun: () => isBegun,
    isUnsent: () => batch.assigned.length > 0 && added.value.length + leaving.value.length > 0,
    send,
    leave,
    back,
  }
}

const isSame = (one: SectionModular) => (other: SectionModular) =>
  one.modularSectionID === other.modularSectionID

const without = (modulars: readonly SectionModular[], others: readonly SectionModular[]) =>
  modulars.filter((modular) => !others.some(isSame(modular)))

const isSameCategory = (one: SectionModular, other: SectionModular) =>
  Number(one.deptNbr) === Number(other.deptNbr) && one.catgNbr === other.catgNbr

const descriptionsOf = (modulars: SectionModular[]) => modulars.map(({ desc }) => desc).join(', ')

const idsOf = (modulars: SectionModular[]) => modulars.map(({ modularSectionID: ID }) => ({ ID }))
