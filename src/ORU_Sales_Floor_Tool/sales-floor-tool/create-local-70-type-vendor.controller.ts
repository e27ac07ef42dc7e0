import { ref } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { list } from '@/ORU_SOAPClient/adapters/base-adapter.service'
import type { Supplier } from '@/ORU_SOAPClient/adapters/itemUpdate-adapter.service.public'
import { ItemUpdateServicesPublic } from '@/ORU_SOAPClient/services/itemUpdate.service.public'
import { LoggingServices } from '@/ORU_SOAPClient/services/logging.service.public'
import { $kvSearchBar } from '@/ORU_Widgets_Components/components/search-bar/kv-search-bar.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { localItem } from './local-item/local-item'

/** Three characters, or a short name that a blank ends. */
const LONG_ENOUGH = /^(.\s|.{3,})$/

export function VendorNofController(screen: Screen<'create-local-70-type-vendor'>) {
  const searchText = () => screen.params.vendor ?? ''
  const suppliers = ref<Supplier[]>([])
  const isSearched = ref(false)

  screen.header(() => ({
    title: text('selectVendTxt'),
    back: goBack,
    menu: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))

  screen.onBeforeEnter(() => numberCharCheck(searchText()))

  function numberCharCheck(term: string) {
    if (LONG_ENOUGH.test(term)) void getVendor(term.toUpperCase())
    else $kvToastr.error(text('characterLimit'), 3000)
  }

  async function getVendor(nameSearchTerm: string) {
    const session = LoggingServices.StartSession()
    $oruLoading.show()
    try {
      const found = await session.callService(ItemUpdateServicesPublic.GetSuppliersMobileNofSmart, {
        user: user.getUser(),
        nameSearchTerm,
      })
      if (!found?.Suppliers) $kvToastr.error(text('searchValidVendorName'))
      else {
        // "Vendor not found" may still stand there from before.
        $kvToastr.clear()
        suppliers.value = list<Supplier>(found.Suppliers.Supplier)
      }
    } catch {
      // The list stays as it was.
    }
    isSearched.value = true
    $oruLoading.hide()
    LoggingServices.LogEvent(
      { appSection: 'Not on File', version: appScope.appVersion, nameSearchTerm },
      session,
    )
  }

  async function showSearch() {
    const term = await $kvSearchBar.showSearchBar({
      placeholder: text('searchVendorNameTxt'),
      inputType: 'text',
      searchTerm: searchText(),
    })
    if (!term) return $kvToastr.success(text('errScanOrEnterItem'), 3000)
    screens.setParam('vendor', term)
    numberCharCheck(term)
  }

  function select({ name, id }: Supplier) {
    localItem.keepVendor({ name, id })
    $stateLoader.go('create-local-70-type')
  }

  function goBack() {
    localItem.keepVendor({ name: searchText() })
    void screens.back()
  }

  return { suppliers, isSearched, select }
}
