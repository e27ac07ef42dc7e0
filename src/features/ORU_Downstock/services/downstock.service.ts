import dayjs from 'dayjs'
import { list } from '@/back-end/adapters/base'
import { oncePerStore } from '@/back-end/once-per-store'
import { callRest, callStore, input, url, type ForChange, type WrapperOptions } from '@/back-end/operation'
import { unlessEmpty } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { storeTime } from '@/core/formats/dates'
import {
  DownstockAdapter,
  type Department,
  type DownstockAisle,
  type DownstockDept,
  type ShelfItemDetail,
} from './adapters/downstock-adapter.service'

const DEPTS = 'downstockDeptsData'

interface AisleOptions extends WrapperOptions {
  zone: string
  aisle: number
}

interface ImageOptions extends AisleOptions {
  section: number
  /** 0 for the shelf, 1 for its topstock. */
  imageTypeCode: 0 | 1
}

/** What the associate did about a finding. */
export interface FindingResolution {
  feedback?: 'NO TOP STOCK FOUND'
  status: 'CLOSED' | 'REJECTED'
  resolveTime: number
  x: number
  y: number
  section: number
  session: string
}

interface ShelfImageDetail {
  imageId?: string
  timestamp: string
}

const shelves = { dpdomain: 'Downstock', method: 'GET' } as const
const pictures = { dpdomain: 'DownstockImageFailover', method: 'GET' } as const

/** Called when loading the list fails: the cached departments may be incomplete, so the next try loads them again. */
export const forgetDepts = () => appCache().remove(DEPTS)

/**
 * Shelf scans find items that are out or low on the shelf but available in topstock. These operations read the
 * findings and their pictures, and send what was done.
 */
export const DownstockServices = {
  GetDepts({ user }: WrapperOptions): Promise<DownstockDept[]> {
    return oncePerStore(DEPTS, user, () =>
      callRest({
        ...shelves,
        user,
        urlSuffix: url`store/${user.site}/getStoreDepts`,
        reads: true,
        adapter: list<DownstockDept>,
      }),
    )
  },

  GetOutsLows({ user, depts }: WrapperOptions & { depts: readonly DownstockDept[] }): Promise<Department[]> {
    return callRest({
      ...shelves,
      user,
      urlSuffix: url`store/${user.site}/downstock`,
      reads: true,
      adapter: (reply) => DownstockAdapter.adaptGetOutsLows(reply, depts),
    })
  },

  /** The list is empty when the department has no findings left. */
  GetDeptOutsLows({
    user,
    deptNbr,
    forApp,
  }: WrapperOptions & ForChange & { deptNbr: string }): Promise<DownstockAisle[]> {
    const aisles: Promise<DownstockAisle[]> = callRest({
      ...shelves,
      user,
      urlSuffix: url`store/${user.site}/downstock/department/${deptNbr}`,
      reads: true,
      forApp,
      adapter: (reply) => DownstockAdapter.adaptGetDeptOutsLows(reply[deptNbr] ?? {}),
    })
    return unlessEmpty(aisles, [])
  },

  GetItemDetails({ user, items }: WrapperOptions & { items: readonly string[] }): Promise<ShelfItemDetail[]> {
    return callRest({
      ...shelves,
      user,
      urlSuffix: url`store/${user.site}/items?item=${JSON.stringify(items)}`,
      reads: true,
      adapter: list<ShelfItemDetail>,
    })
  },

  PostFindings({ user, zone, aisle, data }: AisleOptions & { data: readonly FindingResolution[] }) {
    return callRest({
      ...shelves,
      method: 'POST',
      user,
      urlSuffix: url`store/${user.site}/findings/zone/${zone}/aisle/${aisle}`,
      data,
      changes: true,
    })
  },

  /** The newest picture on the store's server. Throws if it is older than the finding and may show another shelf. */
  GetSectionImage({
    user,
    zone,
    aisle,
    section,
    imageTypeCode,
    timestamp,
  }: ImageOptions & { timestamp: string }): Promise<string> {
    return callStore({
      user,
      path: '/mobility/getSectionImage',
      account: 'inventory',
      service: 'getSectionImage',
      fields: {
        getSectionImage: {
          coreInput: input(user, { languageCode: user.language }),
          imageData: {
            storeZoneName: zone,
            storeAisleName: aisle,
            storeSectionName: section,
            imageTypeCode,
          },
        },
      },
      reads: 'getSectionImageResponse',
      adapter({ sectionImageDetails: { sectionImg, lastUpdateTs = '' } }) {
        if (!sectionImg) throw new Error('There is no picture.')
        if (storeTime(lastUpdateTs).isBefore(timestamp))
          throw new Error("Image timestamp is older than item's scan time.")
        return asPicture(sectionImg)
      },
    })
  },

  /** The newest picture kept from the shelf scan, if any. */
  async GetSectionImageFailover({
    user,
    zone,
    aisle,
    section,
    imageTypeCode,
    session,
  }: ImageOptions & { session: string }): Promise<string | undefined> {
    const { site } = user
    const type = imageTypeCode ? 'topstock' : 'section'
    const images = await callRest<ShelfImageDetail[] | undefined>({
      ...pictures,
      user,
      urlSuffix: url`store/${site}/location/${zone}-${aisle}-${section}/imageDetails?type=${type}&session=${session}`,
      reads: true,
    })
    const imageId = newestOf(list(images))?.imageId
    if (!imageId) return
    const image = await callRest<string | undefined>({
      ...pictures,
      user,
      urlSuffix: url`store/${site}/imageStream/${imageId}?format=base64`,
      responseType: 'any',
      reads: true,
    })
    return image && asPicture(image)
  },
}

const newestOf = (images: readonly ShelfImageDetail[]) =>
  [...images].sort((one, other) => dayjs(other.timestamp).diff(one.timestamp))[0]

const asPicture = (base64: string) => `data:image/jpeg;base64,${base64}`
