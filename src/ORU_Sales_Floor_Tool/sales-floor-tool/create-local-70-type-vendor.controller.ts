/*
 * Searches suppliers by name for an item that is not on file and keeps the chosen one in
 * localItem. The search text lives in the screen's vendor parameter, which is read afresh for the
 * search on entry, for the search bar and on going back. Each term passes the length check before
 * the back end is asked.
 */
import { ref } from 'vue'
import { logged, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { list } from '@/ORU_SOAPClient/adapters/base-adapter.service'
import type { Supplier } from '@/ORU_SOAPClient/adapters/itemUpdate-adapter.service.public'
import { ItemUpdateServicesPublic } from '@/ORU_SOAPClient/services/itemUpdate.service.public'
import { $kvSearchBar } from '@/ORU_Widgets_Components/components/search-bar/kv-search-bar.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { localItem } from './local-item/local-item'

/** Three characters, or a short name that a blank ends. */
const LONG_ENOUGH = /^(.\s|.{3,})$/

export function VendorNofController(screen: Screen<'create-local-70-type-vendor'>) {
  const searchText = () => screen.params.vendor ?? ''
  const suppliers = ref<Supplier[]>([])
  const search = useAnswer(screen, {
    ask: (nameSearchTerm: string) =>
      logged('Not on File', ItemUpdateServicesPublic.GetSuppliersMobileNofSmart, { nameSearchTerm }),
    whenAnswered(found) {
      if (!found?.Suppliers) return $kvToastr.error(text('searchValidVendorName'))
      // "Vendor not found" may still stand there from before.
      $kvToastr.clear()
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

  function numberCharCheck(term: string) {
    // "AB" is refused, while "A " and "AB " pass, so the blank at the end must not be trimmed
    // before this test. Upper case is for the request only; the parameter keeps what was typed.
    if (LONG_ENOUGH.test(term)) void search.ask(term.toUpperCase())
    else $kvToastr.error(text('characterLimit'), 3000)
  }

  async function showSearch() {
    const term = await $kvSearchBar.showSearchBar({
      placeholder: text('searchVendorNameTxt'),
      inputType: 'text',
      searchTerm: searchText(),
    })
    if (!term) return $kvToastr.success(text('errScanOrEnterItem'), 3000)
    // Set before the check, so even a term that is too short stands in the search bar next time
    // and is what goBack keeps.
    screens.setParam('vendor', term)
    numberCharCheck(term)
  }

  function select({ name, id }: Supplier) {
    // Name and id are kept before the next screen is opened.
    localItem.keepVendor({ name, id })
    $stateLoader.go('create-local-70-type')
  }

  function goBack() {
    // Without a choice there is no id: the text searched for is kept as the vendor's name, or an
    // empty one if there was no text.
    localItem.keepVendor({ name: searchText() })
    void screens.back()
  }

  return { suppliers, search, select }
}
