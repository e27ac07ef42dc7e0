/*
 * Runs the form that creates a local item: it fills in kept entries, checks the fields and sends
 * the request. Choosing a vendor happens on another screen, so searchVendor parks the entries in
 * the shared localItem and the form takes them back on entry. Amounts carry a currency sign while
 * being edited and lose it in create70typeItem, before the checks and the request.
 */
import { computed, reactive, ref } from 'vue'
import { ItemUpdateServicesPublic } from '@/back-end/operations/item-update'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { hideKeyboard } from '@/core/device/soft-keyboard'
import { broadcast } from '@/core/events'
import { currencySymbol, hasLongPrices } from '@/core/formats/number-formats'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { asked, settled, succeeds } from '@/kit/changes'
import { $kvModal } from '@/kit/dialogs/modal'
import { howToWrite, whyNoQuantity } from '@/kit/quantity/refused-entry'
import { createdItems } from './local-item/created-items'
import { localItem, type Vendor } from './local-item/local-item'

const SECTION = 'NofController'
const SHORTEST_SEARCH = 3
/**
 * Digits are needed on both sides of the point: "3.5" passes, ".5" and "3." do not.
 */
const AMOUNT = /^\d+(\.\d{1,2})?$/
/** A cost may be a part of a cent, unless the country writes thousands like that. */
const COST = /^\d+(\.\d{1,3})?$/
const DIGITS = /^\d+$/
/**
 * One character is enough, even a blank.
 */
const FILLED = /./

/** Checked in this order. Each toast replaces the one before, so the last error stays visible. */
const rules = [
  { field: 'cost', label: 'cost', form: COST },
  { field: 'vendor', label: 'vendor', form: FILLED },
  { field: 'packQty', label: 'packQtyText', form: DIGITS },
  { field: 'itemDescription', label: 'itemDesc', form: FILLED },
  { field: 'price', label: 'price', form: AMOUNT },
  { field: 'deptNbr', label: 'department', form: FILLED },
] as const

export function NOFCreateItemController(screen: Screen<'create-local-70-type'>) {
  screen.header(() => ({ title: text('createItem') }))

  const upcNumbr = ref(screen.params.UPC ?? '')
  const input = reactive({ itemDescription: '', deptNbr: '', packQty: '', price: '', cost: '', vendor: '' })
  const flags = reactive({ associateDiscount: false, foodStamp: false, weighFlag: false })
  const invalidInput = reactive<Partial<Record<keyof typeof input, boolean>>>({})
  /** Without the list of departments, the associate can't choose one, and nothing is sent. */
  const departments = useAnswer(screen, {
    ask: () => logged(SECTION, StoreServicesPublic.GetStoreDept, {}),
    isQuiet: true,
  })
  const chosenVendor = ref<Vendor>()
  /** Undefined if the vendor field no longer shows the name of the chosen vendor. */
  const vendorId = computed(() =>
    chosenVendor.value?.name === input.vendor ? chosenVendor.value.id : undefined,
  )

  screen.onBeforeEnter(() => {
    void departments.ask()
    const { fields, vendor } = localItem.take(screen.params.UPC)
    if (vendor) {
      chosenVendor.value = vendor
      input.vendor = vendor.name
    }
    if (!fields) return
    upcNumbr.value = fields.upc
    // The kept input has no vendor key, so the vendor name set above survives this.
    Object.assign(input, fields.input)
    Object.assign(flags, fields.flags)
  })

  /**
   * Runs after every change. Puts the currency sign before the amounts, and unmarks the fields that are filled now.
   */
  function requiredValidate() {
    input.price = withSign(input.price)
    input.cost = withSign(input.cost)
    // Text in the vendor field does not prove that a vendor was chosen, so that mark is cleared by
    // the id instead.
    for (const { field } of rules) if (field !== 'vendor' && input[field]) invalidInput[field] = false
    if (vendorId.value) invalidInput.vendor = false
  }

  function vendorChange() {
    if (input.vendor) invalidInput.vendor = false
  }

  function searchVendor() {
    // The vendor is left out of the kept fields because the vendor screen hands it back
    // separately, by keepVendor.
    const { vendor, ...fields } = input
    const itemDescription = fields.itemDescription.toUpperCase()
    localItem.keepFields({ upc: upcNumbr.value, input: { ...fields, itemDescription }, flags: { ...flags } })
    if (vendor.length >= SHORTEST_SEARCH) return $stateLoader.go('create-local-70-type-vendor', { vendor })
    hideKeyboard()
    $kvToastr.error(text('characterLimit'), 3000)
  }

  async function create70typeItem() {
    // Rewrites the field itself: "$3,5" becomes "3.5". The patterns in the rules know neither
    // signs nor commas, so this has to come before isComplete.
    input.price = plain(input.price)
    input.cost = plain(input.cost)
    if (!isComplete()) return
    const upc = upcNumbr.value
    const made = await settled(createdItems, upc)
    if (!made) return
    // A non-empty result means the store already has the item, so it counts as created and no
    // second request goes out. An empty one leads to create.
    if (made.length || (await create(upc))) {
      // Skips the vendor screens and earlier forms that searching has stacked up. If the associate
      // is already elsewhere, that screen stays.
      if (screen.inFront) void screens.backPast(['create-local-70-type', 'create-local-70-type-vendor'])
      setTimeout(() => broadcast('rerunSearch', upc), 100)
      $kvToastr.success(text('nofCreatedTxt'), 5000)
    }
    // Also reached after a failed create. The form still holds its own input, and searchVendor
    // stores it afresh.
    localItem.forget()
  }

  function create(upc: string) {
    const name = input.itemDescription
    const change = () =>
      createdItems.make({ about: upc, name, before: false, after: true }, () =>
        logged(SECTION, ItemUpdateServicesPublic.CreateItemMobileNofSmart, request(upc)),
      )
    return succeeds(asked(name), change, () =>
      $kvModal.start({ title: text('errText'), content: text('errCreateItem') }),
    )
  }

  function isComplete() {
    // A cost of "7.150" fits COST, but where hasLongPrices is true it is held to AMOUNT and
    // refused.
    const formOf = ({ form }: (typeof rules)[number]) => (form === COST && hasLongPrices() ? AMOUNT : form)
    const broken = rules.filter((rule) => !formOf(rule).test(input[rule.field]))
    // An empty field is marked, while a filled one of the wrong form gets a toast and no mark.
    for (const { field, label } of broken) {
      if (!input[field]) invalidInput[field] = true
      else {
        const why = (field === 'packQty' ? whyNoQuantity : howToWrite)(input[field])
        // Dropping an empty hint keeps the toast to one line, as for a price of ".5".
        $kvToastr.error([text('invalidTxt') + text(label), why].filter(Boolean).join('\n'), 5000)
      }
    }
    // An empty vendor has already failed its rule above. A typed name such as "Alder" passes that
    // rule but has no id, so it is caught below.
    if (!input.vendor || vendorId.value) return !broken.length
    invalidInput.vendor = true
    $kvToastr.error(text('searchValidVendorName'))
    return false
  }

  // Requires that isComplete has passed: vendorId is asserted to be set, and the amounts must
  // already be without their sign.
  const request = (upcNbr: string) => ({
    upcNbr,
    baseRetail: input.price,
    packCost: input.cost,
    whsePackQuantity: input.packQty,
    vendorNumber: vendorId.value!,
    accountingDepartment: input.deptNbr,
    orderingDepartment: input.deptNbr,
    itemDescription: input.itemDescription.toUpperCase(),
    posDescription: input.itemDescription.toUpperCase(),
    foodStampFlag: yesOrNo(flags.foodStamp),
    discountFlag: yesOrNo(flags.associateDiscount),
    weighFlag: yesOrNo(flags.weighFlag),
    code: 'EA',
    amount: '1',
  })

  return {
    upcNumbr,
    input,
    flags,
    invalidInput,
    departments,
    requiredValidate,
    vendorChange,
    searchVendor,
    create70typeItem,
  }
}

const yesOrNo = (flag: boolean) => (flag ? 'Y' : 'N')

/**
 * Running it again changes nothing: "3" becomes "$3", and "$3" stays. An empty amount stays empty,
 * because every sign starts with the empty string.
 */
function withSign(amount: string) {
  const sign = currencySymbol()
  if (amount.startsWith(sign)) return amount
  // What a backspace leaves of a sign such as "C$" is no amount.
  return sign.startsWith(amount) ? '' : sign + amount
}

/** The amount without its currency sign, and with a point as the decimal sign. */
const plain = (amount: string) =>
  (amount.startsWith(currencySymbol()) ? amount.slice(currencySymbol().length) : amount).replace(',', '.')
