/*
 * Collects scanned pallets and moves the items of all but the first onto the first, the target.
 * Scans fill `pallets`, whose order matters: place 0 is the target and the rest are the sources.
 * `combine` first settles earlier attempts that had no reply, then sends what is left through
 * `join`, and finally tells other screens by events. If the store refuses, `dropGone` removes
 * pallets that no longer exist.
 */
import { computed, shallowRef } from 'vue'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { broadcast } from '@/core/events'
import { dateText } from '@/core/formats/dates'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { typePallet } from '@/shared/bins/bin-work'
import { findGone } from '@/shared/pallets/gone-pallets'
import { nameOfPallet, type PalletDetails } from '@/shared/pallets/pallet-steps'
import { ManagePalletServices } from '../services/managePallet.service'

/** A pallet whose items move onto another one. Afterwards it no longer exists. */
interface JoinedPallet extends Change {
  about: string
  target: string
}

const joinedPallets = changesInDoubt<JoinedPallet>({
  name: 'joinedPallets',
  // The units still on the source pallet show whether its move was recorded: `join` notes the
  // units before it and 0 after it.
  now: async ({ about }) => unitsOn(await $commonAisleServices.readPallet(about)),
})

/**
 * Quantities "4" and "6" give 10. No pallet gives 0, the same as an emptied one.
 */
const unitsOn = (pallet?: PalletDetails) =>
  (pallet?.itemData ?? []).reduce((sum, { quantity }) => sum + parseInt(quantity, 10), 0)

/** Moves the items of other pallets onto the first one. */
export function CombinePalletController(screen: Screen<'combinePallet'>) {
  const { target } = screen.params
  // A shallow ref reacts only to a new array, so changes replace the list and never push to it.
  // Without a target from the former screen, the first pallet scanned becomes the target.
  const pallets = shallowRef<PalletDetails[]>(target ? [target] : [])

  screen.header(() => ({
    title: text('combinePalletTitle'),
    back: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: () => typePallet().then(scan) }],
  }))
  screen.on('scanned', scan)

  async function scan(scanned = '') {
    if (!scanned) return
    // Compared as numbers, so that "0123" and "123" are the same pallet. The result is 0 for the
    // target, more for a listed source and -1 for a new pallet.
    const place = pallets.value.findIndex(({ palletID }) => Number(palletID) === Number(scanned))
    if (place === 0) return $kvToastr.error(text('scanTargetPalletError'))
    if (place > 0) return $kvToastr.info(text('palletAlreadyScanned'), 5000)
    const pallet = await $commonAisleServices.getPalletDetails(scanned)
    if (pallet) pallets.value = [...pallets.value, pallet]
  }

  function remove(palletID: string) {
    pallets.value = pallets.value.filter((pallet) => pallet.palletID !== palletID)
    $kvToastr.success(`${text('removedPalletText')}: ${palletID}`)
  }

  const numbers = () => pallets.value.map(({ palletID }) => palletID)

  function join(target: string) {
    // The request names the target first and then the sources, but only the sources are tracked as
    // changes, since they are the ones that end up empty.
    const sourcePallets = numbers()
    const joining = pallets.value.slice(1).map((pallet) => ({
      about: pallet.palletID,
      name: `${nameOfPallet(pallet.palletID)} → ${target}`,
      target,
      before: unitsOn(pallet),
      after: 0,
    }))
    const combination = () =>
      joinedPallets.make(joining, () =>
        ManagePalletServices.ALCombinePallets({ user: user.getUser(), sourcePallets }),
      )
    const words = repeatable(joining.map(({ name }) => name).join(', '))
    // The message key is returned at once, while the search for vanished pallets goes on by
    // itself.
    const whenRefused = () => {
      void dropGone()
      return 'combinePalletFail' as const
    }
    return succeeds(words, combination, whenRefused, {
      canCancel: false,
      // The first pallet may hold more now, so its own screen must load it again before it saves.
      lookAgain: () => broadcast('palletChanged', target),
    })
  }

  async function dropGone() {
    const [target = '', ...others] = numbers()
    const gone = await findGone([target, ...others])
    // Filters the current list, not the numbers read above, so a pallet scanned during the request
    // stays.
    if (!gone.includes(target))
      return void (pallets.value = pallets.value.filter(({ palletID }) => !gone.includes(palletID)))
    // The pallet's own screen finds out, too, and closes.
    broadcast('palletChanged', target)
    if (screen.inFront) void screens.back()
  }

  // When the screen is opened again, it loads the pallets anew.
  screen.onDestroyed(() => joinedPallets.forget(...numbers()))

  async function combine() {
    // Expects at least one listed pallet, which the cast doesn't check.
    const [palletId, ...others] = numbers() as [string, ...string[]]
    const former = await settled(joinedPallets, ...others)
    if (!former) return
    // If B and C were sent to A and only B's move was recorded, B is dropped here and C is sent
    // again. A pallet that went to a different target isn't dropped.
    const joined = former.filter(({ target }) => target === palletId).map(({ about }) => about)
    pallets.value = pallets.value.filter(({ palletID }) => !joined.includes(palletID))
    // If the earlier attempt moved everything, only the target is left, and the steps below run
    // without a new request.
    if (pallets.value.length > 1 && !(await join(palletId))) return
    pallets.value = pallets.value.slice(0, 1)
    // `others` dates from before the filter above, so it includes pallets that an earlier attempt
    // had already joined.
    broadcast('palletsJoined', others)
    // If this request fails, the pallet's own screen loads it again.
    const combined = await $commonAisleServices.getPalletDetails(palletId)
    broadcast('palletChanged', palletId, combined)
    $kvToastr.success(text('combinePalletSuccess'))
    // The associate may have opened or gone to another screen during the requests, and that one
    // must not be closed.
    if (screen.inFront) void screens.back()
  }

  return {
    pallets: computed(() =>
      pallets.value.map(({ palletID, dateData, palletExpDate, itemData }, place) => ({
        palletID,
        infoLabel: text(place ? 'addTotargetPalletText' : 'targetPalletText'),
        createdDate: dateText(dateData, 'MM/DD/YY', text('noneText')),
        expireDate: dateText(palletExpDate, 'MM/DD/YY', text('noneText')),
        itemCount: itemData.length,
        actions: place ? [{ name: text('remove'), isBad: true, onTap: () => remove(palletID) }] : [],
      })),
    ),
    totalItems: computed(
      () => new Set(pallets.value.flatMap(({ itemData }) => itemData.map(({ UPC }) => Number(UPC)))).size,
    ),
    combine,
    cancel: () => void screens.back(),
  }
}
