import { appCache } from '@/core/app-cache'

/** What the two screens that create a local item pass to each other. Reading an entry removes it. */

interface LocalItemFields {
  upc: string
  input: { itemDescription: string; deptNbr: string; packQty: string; price: string; cost: string }
  flags: { associateDiscount: boolean; foodStamp: boolean; weighFlag: boolean }
}

/** Without an id, the name is only the text that was searched for. */
export interface Vendor {
  name: string
  id?: string
}

export const localItem = {
  keepFields: (fields: LocalItemFields) => appCache().add('nofInfo', fields),
  keepVendor: (vendor: Vendor) => appCache().add('vendorInfo', vendor),

  /** If a UPC is given, entries left over from another item are not returned. */
  take(upc?: string): { fields?: LocalItemFields; vendor?: Vendor } {
    const fields = appCache().get<LocalItemFields>('nofInfo')
    const vendor = appCache().get<Vendor>('vendorInfo')
    localItem.forget()
    return upc && fields && fields.upc !== upc ? {} : { fields, vendor }
  },

  forget() {
    appCache().remove('nofInfo')
    appCache().remove('vendorInfo')
  },
}
