/*
 * Builds the print, clear and delete actions for one kind of location, and the menus that offer
 * them. The table kinds supplies the request and the texts that differ, so that zones, aisles and
 * sections go through the same steps. Clearing and deleting both compare the location with a
 * freshly loaded list before they send anything. The callbacks passed to actsOn tie the actions to
 * the caller's list and its reload.
 */
import type { ForChange } from '@/back-end/operation'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvActionSheet } from '@/kit/dialogs/show-action-sheet'
import type { MenuOption } from '@/kit/dialogs/show-context-menu'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { isStillTrue } from '@/kit/still-true'
import { inPopup } from '@/kit/telling'
import { AisleLocationServices } from '../../services/aisleLocation.service'
import type { AisleLocation } from '../aisle-location'
import type { IndicatorOptions } from '../al-indicator.vue'
import { clearLocation } from './clear-location'
import DeleteLocation from './delete-location.vue'

const { ALRemoveZone, ALRemoveAisle, ALRemoveSection } = AisleLocationServices

/** The request that removes each kind of location, and its texts. */
const kinds = {
  zone: {
    // The id is the one argument of each removal, so remove can call it without knowing the kind
    // of location.
    removal: (zoneID: string) => ALRemoveZone({ user: user.getUser(), zoneID }),
    name: 'zoneText',
    clearTitle: 'clearZoneText',
    clearFailed: 'AlZoneClearError',
    deleteTitle: 'zoneDeleteText',
    deleted: 'aisleLocZoneRemoved',
    deleteFailed: 'aisleLocZoneRemoveError',
  },
  aisle: {
    removal: (aisleID: string) => ALRemoveAisle({ user: user.getUser(), aisleID }),
    name: 'aisleText',
    clearTitle: 'aisleClearTitle',
    clearFailed: 'AlAisleClearError',
    deleteTitle: 'aisleDeleteTitle',
    deleted: 'aisleLocAisleRemoved',
    deleteFailed: 'AlAisleNotRemoved',
  },
  section: {
    removal: (sectionID: string) => ALRemoveSection({ user: user.getUser(), sectionID }),
    name: 'sectionText',
    clearTitle: 'clearSectionText',
    clearFailed: 'AlSectionClearError',
    deleteTitle: 'sectionDeleteText',
    deleted: 'alSectionRemove',
    deleteFailed: 'AlSectionNotRemoved',
  },
} as const

interface LocationKind {
  kind: keyof typeof kinds
  /** Resolves to undefined if the facts about the location failed to load. */
  indicatorOf: (location: AisleLocation) => IndicatorOptions | Promise<IndicatorOptions | undefined>
  /** Loads the list that contains the location. */
  load: (purpose: ForChange) => Promise<AisleLocation[]>
  /** Reloads the list on the screen. */
  lookAgain: () => unknown
}

/** An action in the menu of a location. */
export interface LocationAct {
  name: TextKey
  run: (location: AisleLocation) => unknown
  /** Whether the action clears or deletes something. */
  isBad?: boolean
}

/**
 * Binds the actions to one list. The same load serves for every check, so it must return the list
 * that contains the location and honour the purpose it is given.
 */
export function actsOn({ kind, indicatorOf, load, lookAgain }: LocationKind) {
  const texts = kinds[kind]

  /** Checks that a colleague hasn't changed the location in the meantime. Otherwise new sections could be lost. */
  const isAsShown = (location: AisleLocation, whenFailed: TextKey) =>
    isStillTrue({
      shown: location,
      // Matched by id, so a renamed location is still found. The result is undefined if it is
      // gone, which whenNew reports as removed.
      read: async () => (await load({ forApp: true })).find(({ id }) => id === location.id),
      whenNew(now) {
        // The list on the screen is out of date in either case, whether the location has changed
        // or is gone.
        lookAgain()
        if (!now) return `${location.fullName}: ${text(texts.deleted)}`
        return `${now.fullName} - ${text(kind === 'zone' ? 'aislesText' : 'sectionsText')}: ${now.size}`
      },
      whenFailed: inPopup(whenFailed),
    })

  async function remove(location: AisleLocation) {
    // This runs after the associate has confirmed. A location that has gained contents since then
    // must not be deleted on the strength of the old facts.
    if (!(await isAsShown(location, texts.deleteFailed))) return
    const { id, fullName } = location
    // The popup is awaited before the reload, so the list doesn't change behind the message. The
    // reload is needed because a refusal may mean that the list is out of date.
    const whenRefused = async (failure: unknown) => {
      await inPopup(texts.deleteFailed)(failure)
      lookAgain()
    }
    const words = repeatable(`${fullName} (${text(texts.deleteTitle)})`)
    if (!(await succeeds(words, () => texts.removal(id), whenRefused, { lookAgain }))) return
    $kvToastr.success(text(texts.deleted), kind === 'zone' ? 3000 : 5000)
    lookAgain()
  }

  return {
    print: {
      name: 'print',
      async run(location) {
        // The facts may be given at once or loaded first; await handles both. If they are missing,
        // the action ends here without a message of its own.
        const indicatorOptions = await indicatorOf(location)
        if (!indicatorOptions) return
        await $stateLoader.go('aisleLocPrint', { printOptions: { locID: location.id, indicatorOptions } })
      },
    },

    clear: {
      name: 'clearText',
      isBad: true,
      run(location) {
        // Only a size of exactly 0 counts as empty. A location whose size is undefined still goes
        // to the popup, and the back end decides.
        if (location.size !== 0)
          return clearLocation(location, texts, () => isAsShown(location, texts.clearFailed))
        $kvToastr.info(text('NoSectionsToClear'), 5000)
        // A colleague may have filled the location since the list was loaded, so the list is
        // refreshed although nothing was cleared.
        lookAgain()
      },
    },

    remove: {
      name: 'deleteText',
      isBad: true,
      async run(location) {
        const indicatorOptions = await indicatorOf(location)
        if (!indicatorOptions) return
        void $kvTemplatePopup.show({
          title: text(texts.deleteTitle),
          content: { component: DeleteLocation, props: { kind: texts.name, indicatorOptions } },
          holdsScans: true,
          rightText: text('deleteText'),
          rightType: 'bad',
          // The removal is started but not returned, so the popup doesn't wait for its checks and
          // requests.
          rightTap: () => void remove(location),
        })
      },
    },
  } satisfies Record<string, LocationAct>
}

/** The actions on an aisle or a section that the associate's role allows. */
export function menuByRole({ print, clear, remove }: ReturnType<typeof actsOn>): MenuOption[] {
  // Roles are tested from the widest rights down, so someone who is both manager and teamlead gets
  // the full menu. Teamleads can't delete, and others can only print.
  if (user.hasRole('manager')) return [more(print, clear, remove), option(print)]
  if (user.hasRole('teamlead')) return [more(print, clear), option(print)]
  return [option(print)]
}

/**
 * The menu passes the location it was opened on to onTap, so one set of options serves the whole
 * list.
 */
export const option = ({ name, run }: LocationAct): MenuOption => ({ desc: text(name), onTap: run })

/** Opens a list with more actions. */
export const more = (...acts: LocationAct[]): MenuOption => ({
  desc: text('moreText'),
  // An action sheet button gets no location of its own, so each one closes over the location whose
  // menu was opened.
  onTap: (location: AisleLocation) =>
    $kvActionSheet.show({
      title: location.fullName,
      buttons: acts.map(({ name, run, isBad }) => ({ text: text(name), isBad, onTap: () => run(location) })),
    }),
})
