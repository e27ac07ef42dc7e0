import { list } from '@/back-end/adapters/base'
import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { unlessEmpty } from '@/back-end/service-error'
import { AnnualAuditAdapter } from './adapters/annualAudit-adapter.service'
import { known } from './adapters/audit-task'
import { inAudit, read } from './audit-call'

export interface CatalogOptions extends WrapperOptions {
  /** At most 200 UPCs, as whole numbers without their check digits. */
  list: readonly number[]
}

interface BasicInfo {
  gtin: number | string
  ItemDesc: string
  ItemNbr: number | string
  DptNbr: number | string
  accountDeptNbr: number | string
}

interface CatalogPrice {
  Gtin: number | string
  retailPrice: number | string
}

/** How a UPC belongs to its chain. All UPCs here have their check digits. */
export interface PrimeItem {
  primeUpc?: number | string
  isXRef?: string
  xref?: (number | string)[]
  /** The number of eaches that one scan of this UPC adds. */
  casePackMultiplier?: number | string
  /** "true" if the chain contains packs of different sizes. */
  type5item?: string
}

/** Reads the product catalog and the cross-references, for many UPCs at once. */
export const catalogOperations = {
  GetQuarnBasicInfo: (options: CatalogOptions) =>
    readCatalog<BasicInfo>(options, {
      path: 'offering-basicinfo-read',
      consumer: 'QUARN-ORU-BASICINFO',
      reads: 'basicInfoDetails',
      adapter: ({ basicInfoDetail }) => list(basicInfoDetail),
    }),

  GetQuarnPrice: (options: CatalogOptions) =>
    readCatalog<CatalogPrice>(options, {
      path: 'offering-price-read',
      consumer: 'QUARN-ORU-PRICE',
      reads: 'PriceDetails',
      adapter: ({ PriceDetail }) => list<object>(PriceDetail).map(known<CatalogPrice>),
    }),

  GetQuarnProductLocation: (options: CatalogOptions) =>
    readCatalog(options, {
      path: 'offering-prod-loc-read',
      consumer: 'QUARN-ORU-LOCATION',
      reads: 'productLocations',
      adapter: AnnualAuditAdapter.adaptGetQuarnProductLocation,
    }),

  /** Takes at most 100 UPCs with their check digits. The reply uses them as keys. */
  GetPrimeItemInfo: ({ user, list }: CatalogOptions) =>
    read<Record<string, PrimeItem>>({
      user,
      ...inAudit('PrimeItemServices'),
      reads: true,
      method: 'GET',
      urlSuffix: `/xref/upc/${list.join()}`,
      adapter: known,
    }),
}

interface Reading<T> {
  path: string
  consumer: string
  reads: string
  adapter: (content: any) => T[]
}

function readCatalog<T>({ user, list }: CatalogOptions, { path, consumer, ...reading }: Reading<T>) {
  const nodes = list.map((upc) => url`${upc}:${user.site}`)
  return unlessEmpty(
    callRest<T[]>({
      user,
      ...reading,
      dpdomain: 'APIM',
      method: 'GET',
      urlSuffix: `/rsso/quarn-us/${path}?gtinNodes=${nodes.join()}`,
      ignoreDefaultHeaders: true,
      headers: { 'KVT-SVC-CnsmrId': consumer },
    }),
    [],
  )
}
