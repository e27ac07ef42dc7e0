import { computed, reactive, toRefs } from 'vue'
import type { ModularSectionLocation } from '@/back-end/adapters/aisle-location'
import type { SectionModular } from '@/back-end/adapters/section-modular'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { wasCancelled } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { nameOf } from '../aisle-location'
import { modularsAt } from '../section-content/use-modulars'
import { outcomeOf, tellAll } from '../telling'
import { scannedItem } from './scanned-item'

interface ModularBatch {
  section: SectionInHand
  /** What the section has followed so far. */
  present: readonly SectionModular[]
  /** All modulars of the category that the associate works through. */
  category?: readonly ModularSectionLocation[] | null
}

/**
 * The shelf plans that a section is to follow: each scanned item brings its own. One that the section has followed
 * so far goes, unless an item of it is scanned.
 */
export function useModularBatch(screen: Screen, { section, present, category }: ModularBatch) {
  const batch = reactive({
    held: [...present],
    /** Ids of those that stay. */
    kept: [] as number[],
    added: [] as SectionModular[],
    /** An item may belong to several. */
    choices: [] as SectionModular[],
    isStarted: false,
  })
  const isKept = ({ modularSectionID }: SectionModular) => batch.kept.includes(modularSectionID)
  const leaving = computed(() => batch.held.filter((modular) => !isKept(modular)))
  /** Another of the same category takes the place of one without a word. */
  const listedToLeave = computed(() =>
    leaving.value.filter((modular) => !batch.added.some((other) => isSameCategory(modular, other))),
  )
  let isTriedBefore = false

  async function scan(scanned: string) {
    const item = await scannedItem(scanned)
    if (!item) return
    const modulars = await answerTo(
      AisleLocationServices.ALGetModularInfo({
        user: user.getUser(),
        upcs: [item.upc],
        locName: nameOf(section),
      }),
      'errGettingModData',
    )
    if (!modulars) return
    if (modulars.length > 1) batch.choices = modulars
    else if (modulars[0]) add(modulars[0])
    else $kvToastr.success(text('errNoModForUPC'), 3000)
  }

  function add(modular: SectionModular) {
    batch.choices = []
    batch.isStarted = true
    if (batch.held.some(isSame(modular))) batch.kept.push(modular.modularSectionID)
    else if (batch.added.some(isSame(modular))) $kvToastr.success(text('errModAlreadyInList'), 5000)
    else batch.added.push(modular)
  }

  async function done() {
    if (isTriedBefore && !(await catchUp())) return
    isTriedBefore = true
    await $oruLoading.during(change())
    if (!screen.inFront) broadcast('sectionChanged', section.sectionId)
    else if (!leaving.value.length && !batch.added.length) await leave()
  }

  /** What was refused or given up may have been done all the same. */
  async function catchUp(): Promise<boolean> {
    const followed = await answerTo(modularsAt(section.sectionId), 'errorGetModsInSec')
    if (!followed) return false
    const isThere = (modular: SectionModular) => followed.some(isSame(modular))
    // One may have left before an item of it was scanned: it is to come back.
    const missed = batch.held.filter((modular) => isKept(modular) && !isThere(modular))
    hold([...batch.held, ...batch.added].filter(isThere))
    batch.added.push(...missed)
    return true
  }

  /** What leaves goes first. */
  async function change() {
    const options = { user: user.getUser(), sectionID: section.sectionId }
    const gone = leaving.value
    const removal = await outcomeOf(
      gone.length > 0 &&
        AisleLocationServices.ALRemoveAllModularsFromSection({ ...options, modulars: idsOf(gone) }),
      text('errRemoveModularItems') + gone.map(({ catgNbr, section }) => `${catgNbr}-${section}`).join(', '),
    )
    if (removal.isDone) hold(batch.held.filter(isKept))
    if (wasCancelled(removal.failure)) return tellAll(removal.said)

    const { added } = batch
    const assignment = await outcomeOf(
      added.length > 0 &&
        AisleLocationServicesPublic.ALAssignModularToSection({ ...options, modulars: idsOf(added) }),
      text('errAssigningModData'),
      text('modularSuccess'),
    )
    if (assignment.isDone) hold([...batch.held, ...added])
    tellAll(removal.said, assignment.said)
  }

  /** What was to be added and is there by now stays. */
  function hold(modulars: SectionModular[]) {
    const arrived = batch.added.filter((modular) => modulars.some(isSame(modular)))
    batch.kept.push(...arrived.map(({ modularSectionID }) => modularSectionID))
    batch.added = batch.added.filter((modular) => !arrived.includes(modular))
    batch.held = modulars
  }

  /** The next modular of the category needs a place, until all of them have one. */
  function leave() {
    const hasPlace = ({ modularSectionID, locationName }: ModularSectionLocation) =>
      batch.held.some((modular) => modular.modularSectionID === modularSectionID) ||
      (!!locationName && locationName !== nameOf(section))
    return category?.every(hasPlace)
      ? screens.backPast(['aisleLocScanMod', 'aisleLocFlexItem'])
      : screens.back()
  }

  /** Drops what was scanned. With nothing to drop, it is the way back. */
  function back() {
    const isChoosing = batch.choices.length > 0
    batch.choices = []
    if (isChoosing && batch.added.length) return
    if (!isChoosing && !batch.isStarted) return void screens.back()
    Object.assign(batch, { kept: [], added: [], isStarted: false })
  }

  return {
    ...toRefs(batch),
    assigned: computed(() => [...batch.held.filter(isKept), ...batch.added]),
    leaving,
    listedToLeave,
    scan,
    add,
    done,
    back,
  }
}

const isSame = (one: SectionModular) => (other: SectionModular) =>
  one.modularSectionID === other.modularSectionID

const isSameCategory = (one: SectionModular, other: SectionModular) =>
  Number(one.deptNbr) === Number(other.deptNbr) && one.catgNbr === other.catgNbr

const idsOf = (modulars: SectionModular[]) => modulars.map(({ modularSectionID: ID }) => ({ ID }))
