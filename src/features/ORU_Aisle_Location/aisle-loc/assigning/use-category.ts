/*
 * Loads the modulars of one category, leads from a scanned section label to the screen that places
 * modulars there, and lets the associate confirm the whole category by hand. The loaded list is
 * the shared state: a scan passes it on, and a confirmation first compares it with a fresh read.
 * Confirming runs from the popup through that comparison to the request. A refusal is checked
 * against the list of categories before it counts as a failure.
 */
import { noneIfEmpty } from '@/back-end/aisle-operation'
import type { ModularSectionLocation } from '@/back-end/adapters/aisle-location'
import type { ForChange } from '@/back-end/operation'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { readAhead } from '@/back-end/read-ahead'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, report, useAnswer } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { isStillTrue, tellNews } from '@/kit/still-true'
import { modularsAt } from '@/shared/aisles/section-modulars'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import { heldOrNone, scannedSection } from './scanned-section'

/** The modulars of a category. Each of them needs a place. */
export function useCategory(screen: Screen<'aisleLocFlexItem'>) {
  const { dept = '', nbr = '', desc = '', noManConf } = screen.params

  const load = (purpose?: ForChange) =>
    AisleLocationServicesPublic.ALGetModularSectAndLocList({
      user: user.getUser(),
      dept,
      catg: nbr,
      ...purpose,
    })
  const modulars = useAnswer(screen, {
    ask: () => load(),
    whyFailed: 'errGettingModLocDetails',
  })
  void modulars.ask()

  async function scan(label: string) {
    // This read starts before the label is checked, so the two requests overlap. If the label is
    // refused, the result goes unused.
    const held = readAhead(modularsAt(label))
    const section = await scannedSection(label)
    if (!section) return
    const followed = await heldOrNone(held, 'errItemMod')
    // An empty list passes, because a failed read also yields one. Only undefined, which means
    // cancelled, stops the scan here.
    if (!followed || !screen.inFront) return
    await $stateLoader.go('aisleLocScanMod', { section, modulars: followed, category: modulars.answer })
  }

  const askToConfirm = () =>
    $kvAdvPopup.show({
      msg: `${text('modManualConfirmation')}${desc}?`,
      rightText: text('confirmText'),
      rightTap: () => void confirm(),
    })

  /** A colleague may have changed the place of a modular in the meantime. */
  function isAsShown(shown: ModularSectionLocation[]) {
    let found: ModularSectionLocation[]
    const places = new Map(shown.map((one) => [one.modularSectionID, one.locationName]))
    return isStillTrue<ModularSectionLocation[]>({
      shown: [],
      async read() {
        found = await load({ forApp: true })
        // Keeps only modulars whose place differs from the shown one. If 7 was shown at A1 and is
        // now at A2, it is returned; if it is still at A1, it is dropped.
        return found.filter((one) => places.get(one.modularSectionID) !== one.locationName)
      },
      whenNew(news) {
        // The complete new list replaces the shown one, not just the differences, so the next
        // attempt compares with what the associate has now been told.
        modulars.answer = found
        return news
          .map((one) => `${nameOfModular(one)}: ${one.locationName || text('noLocationTxt')}`)
          .join('\n')
      },
      whenFailed: 'errManualConfirm',
    })
  }

  async function confirm() {
    if (modulars.answer && !(await isAsShown(modulars.answer))) return
    const send = () =>
      AisleLocationServicesPublic.ALConfirmModStatus({
        user: user.getUser(),
        dept,
        catg: parseInt(nbr, 10),
        appName: true,
      })
    // The list of categories shows whether the confirmation was recorded.
    const words = seenAt(`${desc} (${text('confirmText')})`, text('modularAisleMaint'))
    if (!(await succeeds(words, send, whenRefused, { lookAgain: leave }))) return
    $kvToastr.success(text('modConfirmSuccess'))
    leave()
  }

  /** A colleague may have confirmed the category in the meantime. */
  async function whenRefused(failure: unknown) {
    const asking = AisleLocationServices.ALGetModularCatgList({ user: user.getUser(), deptNbr: dept })
    const open = await answerTo(noneIfEmpty(asking), () => {}, { isChange: true })
    // The original failure is reported if the category is still listed or the list couldn't be
    // read. Comparing as numbers lets "07" match 7.
    if (!open || open.some(({ catgNbr }) => Number(catgNbr) === Number(nbr)))
      return report(failure, 'errManualConfirm')
    void tellNews(`${desc}: ${text('modConfirmSuccess')}`)
    leave()
  }

  // A reply may arrive after the associate has left, and going back then would close a different
  // screen.
  const leave = () => screen.inFront && void screens.back()

  // With category 12 and the ID 1234567, this gives "12-4567-XXXX".
  const nameOfModular = ({ modularSectionID }: ModularSectionLocation) =>
    `${nbr}-${String(modularSectionID).slice(-4)}-XXXX`

  return {
    dept,
    number: nbr,
    name: desc,
    modulars,
    nameOfModular,
    scan,
    confirm: noManConf ? undefined : askToConfirm,
  }
}
