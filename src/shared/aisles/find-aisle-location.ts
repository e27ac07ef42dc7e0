import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { on } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import type { PopupHandle } from '@/kit/dialogs/popup'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { askForPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/ask-for-printer'
import { printersOnly } from '@/shared/ORU_Printing/printing/asking-for-a-printer/linked-printer'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { NamedSection } from '@/shared/ORU_Printing/printing/printing-labels/print-places'
import PlaceForm from './place-form.vue'

const names = ['zone', 'aisle', 'section'] as const
export type PlaceName = (typeof names)[number]

export interface PlaceInForm {
  entered: Record<PlaceName, string>
  /** The fields that are empty, or that name no place in the store. */
  invalid: PlaceName[]
}

interface PrintOptions {
  /** The form shows this place of a modular, as in "0007-0012-0003". */
  modSection?: string
  /** Called when the associate taps "Print", and again when the store is asked for the section. */
  report?: (by: 'CLICKED' | 'SYSTEM') => void
}

let open: PopupHandle | undefined

/** Asks for a section by its names and prints its label. A scan in the meantime links a printer. */
export const $aisleLocSearch = {
  isOpen: () => !!open,

  async start({ modSection, report }: PrintOptions = {}) {
    const place: PlaceInForm = reactive({ entered: { zone: '', aisle: '', section: '' }, invalid: [] })
    let isWaiting = false

    async function print() {
      report?.('CLICKED')
      place.invalid = names.filter((name) => !place.entered[name] || place.entered[name] === '0')
      if (place.invalid.length) return
      isWaiting = !$printerSetup.getCurrentSettings().printer
      if (isWaiting) {
        askForPrinter(link)
        return
      }
      const asking = findPlace(place)
      report?.('SYSTEM')
      const section = await asking
      if (!section) return
      open?.close()
      await $printerSetup.printALSection(section)
    }

    function link(printer: string) {
      $printerSetup.setCurrentSettings({ printer })
      $kvToastr.success(text('printerLink'), 1500)
      if (isWaiting) void print()
    }

    const stopListening = on('scanned', printersOnly(link))
    open = $kvTemplatePopup.show({
      title: text('printLabel'),
      content: { component: PlaceForm, props: { place, modSection, onSubmit: print } },
      rightText: text('printLabelCaps'),
      rightTap(event) {
        event.preventDefault()
        void print()
      },
    })
    await open
    open = undefined
    stopListening()
  },
}

/**
 * Looks up the section whose label is printed next, and returns its names as the store writes them. Marks the fields
 * that name no place.
 */
async function findPlace(place: PlaceInForm): Promise<NamedSection | undefined> {
  const { zone, aisle, section } = place.entered
  const found = await answerTo(
    AisleLocationServicesPublic.ALValidateZoneAisleSectionByName({
      user: user.getUser(),
      zoneName: zone.toUpperCase(),
      aisleName: aisle,
      sectionName: section,
    }),
    'errInvalidALLabel',
    { isChange: true },
  )
  if (!found) return
  place.invalid = names.filter((name) => found[`${name}AlreadyExistsInd`] === 'N')
  if (place.invalid.length) return
  const { storeZoneTable, storeAisleTable, storeSectionTable } = found
  return {
    zoneName: storeZoneTable?.storeZoneName ?? zone.toUpperCase(),
    aisleName: storeAisleTable?.storeAisleName ?? aisle,
    sectionName: storeSectionTable?.storeSectionName ?? section,
  }
}
