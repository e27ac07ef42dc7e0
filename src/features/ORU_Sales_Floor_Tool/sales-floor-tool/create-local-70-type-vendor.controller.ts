/*
 * Searches suppliers by name and hands the chosen one to the item form through the shared
 * localItem. The search text lives in the screen's vendor parameter, so entering the screen again
 * repeats the last search. Both ways out store a vendor in localItem before they navigate, because
 * the form reads it on entry.
 */
import { ref } from 'vue'
import { list } from '@/back-end/adapters/base'
import type { Supplier } from '@/back-end/adapters/item-update'
import { ItemUpdateServicesPublic } from '@/back-end/operations/item-update'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { localItem } from './local-item/local-item'

/** At least three characters, or one character followed by a blank. */
const LONG_ENOUGH = /^(.\s|.{3,})$/

export function VendorNofController(screen: Screen<'create-local-70-type-vendor'>) {
  const searchText = () => screen.params.vendor ?? ''
  const suppliers = ref<Supplier[]>([])
  const search = useAnswer(screen, {
    ask: (nameSearchTerm: string) =>
      logged('Not on File', ItemUpdateServicesPublic.GetSuppliersMobileNofSmart, { nameSearchTerm }),
    whyFailed: 'errVendorList',
    whenAnswered(found) {
      // The earlier list stays in place when the reply has no suppliers.
      if (!found?.Suppliers) return $kvToastr.error(text('searchValidVendorName'))
      suppliers.value = list<Supplier>(found.Suppliers.Supplier)
    },
  })

  screen.header(() => ({
    title: text('selectVendTxt'),
    back: goBack,
    menu: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))

  screen.onBeforeEnter(() => numberCharCheck(searchText()))

  // The term is tested as typed and sent in capitals: "s " goes out as "S ", while "ab" is refused
  // without a request.
  function numberCharCheck(term: string) {
    if (LONG_ENOUGH.test(term)) void search.ask(term.toUpperCase())
    else $kvToastr.error(text('characterLimit'), 3000)
  }

  async function showSearch() {
    const term = await $kvSearchBar.showSearchBar({
      placeholder: text('searchVendorNameTxt'),
      inputType: 'text',
      searchTerm: searchText(),
    })
    if (!term) return $kvToastr.error(text('errScanOrEnterItem'), 3000)
    // Set before searching, so that goBack and the next search bar use the term that belongs to
    // the list.
    screens.setParam('vendor', term)
    numberCharCheck(term)
  }

  function select({ name, id }: Supplier) {
    localItem.keepVendor({ name, id })
    $stateLoader.go('create-local-70-type')
  }

  function goBack() {
    // Without an id the form shows the text but does not accept it as a chosen vendor.
    localItem.keepVendor({ name: searchText() })
    void screens.back()
  }

  return { suppliers, search, select }
}
