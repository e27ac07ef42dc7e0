/*
 * Supplies the list of items in one section together with the actions for removing, retyping and
 * adding them. The rows are one answer shared by these actions, and asking for it again is how the
 * list catches up after a change. A removal first compares the row with a new read of the section,
 * and a type change hands the same check to `changeType`. Both then end in `takeOff`. `isTallis`
 * chooses the texts, the menu and the screen for adding.
 */
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { isStillTrue } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { placeOf } from '../aisle-location'
import { leaveWithout, tellAll, unlessDeleted } from '../telling'
import { changeType } from './change-type'
import { leavingFeature } from './feature-display'
import { takeOffItems } from './item-changes'
import { modifyOption, removeOption } from './row-options'
import { assignedTo, itemsBehind, type SectionItem } from './section-items'
import type { Side } from './side'

/** The items that a section has in addition to its modulars. In clubs, the type of an item can be changed. */
export function useSectionItems(screen: Screen, section: SectionInHand): Side<SectionItem> {
  const { sectionId: sectionID } = section
  const isTallis = appScope.isKorvoOrTallis === 'Tallis'

  const rows = useAnswer(screen, {
    ask: async () => itemsBehind(await assignedTo(sectionID), inPopup('errItemDetails')),
    whenFailed: unlessDeleted(
      placeOf(section),
      leaveWithout(screen, 'ALGetUPCsInSecError'),
      () => screen.inFront && void screens.back(),
    ),
  })
  const removed = text(isTallis ? 'itemDeletedSuccessText' : 'flexItemDeletedSuccessText')
  const nameOf = ({ description, upc }: SectionItem) => description ?? String(upc)
  // Compares by identity, so `item` must be an object out of the current answer; a copy of it
  // would stay in the list. The answer must have arrived, which holds when a row's menu calls
  // this.
  const besides = (item: SectionItem) => rows.answer!.filter((other) => other !== item)

  /** A colleague may have removed the item, or changed its type. */
  const isAsShown = (item: SectionItem, others: SectionItem[]) =>
    isStillTrue({
      shown: typesOf([item, ...others].filter(({ upc }) => upc === item.upc)),
      // The new read is reduced to the same shape as `shown`, a map from type code to name for
      // this UPC. The UPC arrives as text and is parsed first, so "0012" matches 12.
      read: async () => {
        const assigned = await assignedTo(sectionID, { forApp: true })
        return typesOf(
          assigned
            .filter(({ UPC }) => parseInt(UPC, 10) === item.upc)
            .map((one) => ({ typeCode: one.relationshipType, typeName: one.relationshipTypeName })),
        )
      },
      // An empty map means that the item has no type left here, so the joined names are '' and the
      // text for a removed item is shown instead.
      whenNew(now) {
        rows.askAgain()
        return `${nameOf(item)}: ${Object.values(now).join(', ') || removed}`
      },
      whenFailed: 'ALGetUPCsInSecError',
    })

  async function remove(item: SectionItem) {
    // The associate may leave the screen before the change is done, and the list goes with it.
    const left = besides(item)
    if (await isAsShown(item, left)) await takeOff(item, left, `${removed}: ${nameOf(item)}`)
  }

  async function modify(item: SectionItem) {
    // Taken before the first wait, because `rows.askAgain` may change the answer while
    // `changeType` is running.
    const others = besides(item)
    const typeCode = await changeType(sectionID, item, others, () => isAsShown(item, others), rows.askAgain)
    if (!typeCode) return
    // Until the old type is removed, the item has both.
    await takeOff(item, [...others, { ...item, typeCode }], text('typeUpdatedText'))
  }

  async function takeOff(item: SectionItem, left: SectionItem[], said: string) {
    // Prepared before the removal, then called with the items that are left once the removal has
    // succeeded.
    const leaveFeature = leavingFeature(section, [item])
    const isDone = await succeeds(
      repeatable(`${nameOf(item)} (${text('remove')})`),
      () => takeOffItems(sectionID, [item]),
      inPopup('aisleRemoveItemError'),
    )
    if (isDone) tellAll({ said }, ...(await leaveFeature(left)).told)
    // Runs after a failure too, since a lost reply leaves open whether the item is still there.
    rows.askAgain()
  }

  const removal = removeOption('itemText', nameOf, remove)
  return {
    title: isTallis ? 'salesFloorText' : 'flexText',
    rows,
    none: isTallis ? 'errorNoSalesFloor' : 'errorNoflexInLocation',
    menu: !isTallis ? [removal] : user.getUser().jobCode ? [removal, modifyOption(modify)] : [],
    addText: isTallis ? 'addText' : 'assignItem',
    add: () =>
      isTallis
        ? $stateLoader.go('aisleLocSetupAdd', { section })
        : $stateLoader.go('aisleLocScanMod', { section, items: rows.answer }),
  }
}

/** Maps the codes of types to their names. */
const typesOf = (items: Pick<SectionItem, 'typeCode' | 'typeName'>[]) =>
  Object.fromEntries(items.map(({ typeCode, typeName }) => [typeCode, typeName]))
