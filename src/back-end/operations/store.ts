/*
 * Asks for facts about the store: its departments, the app's configuration, its location numbers
 * and the places inside it. The operations that use `callStore` describe their fields and pass an
 * adapter from `StoreAdapterPublic`, while those that use `callRest` build an address.
 * `GetNextGenLocations` needs the store's `gln` from its caller, and `selector` turns the other
 * options into the end of the address. Test stores get a stored alignment reply instead of a call.
 */
import { settings } from '@/core/settings'
import { list } from '../adapters/base'
import { StoreAdapterPublic, type AppConfigResult, type StoreDepartments } from '../adapters/store'
import { oncePerStore } from '../once-per-store'
import { callRest, callStore, differs, url, type WrapperOptions } from '../operation'
import { BaseService } from './base'

/** A store's entry in the location master data. */
interface StoreAlignmentReply {
  businessUnitDetail: { businessUnit: { glnNumber: GlobalLocationNumber[] } }[]
}

/**
 * `end` may be missing, as in the reply for test stores, so check for it before comparing dates.
 */
interface GlobalLocationNumber {
  number: string
  effectiveDateRange: { start: string; end?: string }
}

/** A place of the store: the sales floor, a section, a bin. */
export interface NodeLocation {
  /** The kind of place, such as "StoreBin". */
  stereoType: string
  sgln: string
  /** The id of the place on the store's own server. */
  legacyId?: string
  locationName?: string
  locationType?: string
  packingLevelUnit?: string
  /** The barcode on the label of the place. */
  barcodeString?: string
}

/**
 * Callers may set several of these, but `selector` uses at most one besides `nodeLocation` and
 * silently drops the rest.
 */
interface LocationOptions extends WrapperOptions {
  /** The store's own location number. */
  gln: string
  /** One or more kinds of places, joined by commas. */
  nodeLocation?: string
  legacyId?: string
  locationName?: string
  barcodeString?: string
  /** The number of a single place. The reply is then just this place. */
  location?: string
  /**
   * Several places by their `sgln`. It counts only if `nodeLocation`, `legacyId`, `barcodeString`
   * and `location` are all empty.
   */
  locationArr?: readonly string[]
}

export const StoreServicesPublic = {
  // The request sits in a callback, so `oncePerStore` decides whether it is sent at all.
  GetStoreDept: ({ user }: WrapperOptions): Promise<StoreDepartments> =>
    oncePerStore('storeDepartments', user, () =>
      callStore({
        user,
        path: '/mobility/getDepartmentsForStore',
        account: 'storeTouring',
        namespace: '/DemandChain/StoreOperations/datatypes/GetDepartmentsForStore/1.0/',
        action:
          '/DemandChain/StoreOperations/wsdl/GetDepartmentsForStore/1.0//soap11/GetDepartmentsForStore/GetDepartmentsForStore',
        gateway: '/getDepartmentsForStore',
        qualified: 'all',
        fields: {
          getDepartmentsForStoreRequest: { Labor: 'false', Merchandise: 'true', LanguageCode: '101' },
        },
        reads: 'getDepartmentsForStoreResponse',
        forApp: true,
        adapter: StoreAdapterPublic.adaptGetStoreDept,
      }),
    ),

  // If `internal` is true, `viaGateway` is false. The input depends on the route: the store's
  // server gets language code 101, and the gateway gets the associate's own language. `differs`
  // holds both versions until the request is written.
  AppConfig({ user, appVersion, internal }: WrapperOptions & { appVersion: string; internal: boolean }) {
    const { userid: userId, domain, site, country } = user
    const store = { site, country }
    return callStore<AppConfigResult>({
      user,
      path: '/mobility/AppConfigService',
      account: 'inventory',
      service: 'AppConfigService',
      gateway: '/appConfigService',
      application: 'AL',
      viaGateway: !internal,
      qualified: 'all',
      fields: {
        appConfigService: {
          input: differs({
            soap: { userId, languageCode: '101', store, domain },
            gateway: { userId, languageCode: user.language, domain, store },
          }),
          appInfo: { appName: 'APP-ORU', appVersion },
        },
      },
      reads: 'appConfigServiceResponse',
      forApp: true,
      adapter: StoreAdapterPublic.adaptAppConfig,
    })
  },

  GetStoreAlignment({ user }: WrapperOptions): Promise<StoreAlignmentReply> {
    // A site with leading zeros, such as "00100", becomes 100. The list of test stores holds
    // numbers, so a text would never match, and the address below uses the short form too.
    const store = Number(user.site)
    if (settings.testStores.alignment.includes(store)) {
      return BaseService.loadTestResponse({
        testFile: 'store/GetStoreAlignment',
        varName: 'GetStoreAlignmentResponse',
        latency: 100,
      })
    }
    return callRest({
      user,
      reads: true,
      forApp: true,
      dpdomain: 'APIM',
      method: 'GET',
      urlSuffix:
        settings.locationMasterDataPath +
        url`/locationservices/location/${user.country}/100/businessunits/${store}?q=basicinfo`,
      headers: { Accept: 'application/json' },
      ignoreDefaultHeaders: true,
    })
  },

  // The shape of the reply depends on `location`, which the compiler doesn't check. A caller that
  // sets it must name the type of a single place as `T`, because the default promises `entities`.
  GetNextGenLocations<T = { entities: NodeLocation[] }>({
    user,
    gln,
    ...wanted
  }: LocationOptions): Promise<T> {
    return callRest({
      user,
      reads: true,
      forApp: true,
      dpdomain: 'Location',
      method: 'GET',
      urlSuffix: url`/nodes/${gln}/locations` + selector(wanted),
      headers: { Accept: 'application/json' },
      ignoreDefaultHeaders: true,
      // A single place is passed on as it came. Otherwise the reply is rebuilt with `entities`
      // alone, so its other members don't reach the caller.
      adapter: (reply) => (wanted.location ? reply : { entities: list(reply.entities) }),
    })
  },

  /** No screen calls this operation. */
  GetStoreConfiguration({ user }: WrapperOptions) {
    return callStore({
      user,
      path: '/services/eCommApp/StoreConfiguration',
      account: 'storeConfiguration',
      namespace: '/storesystems/StoreConfiguration',
      action: '/eCommApp/StoreConfiguration/StoreConfiguration',
      prefix: 'stor',
      fields: { StoreConfiguration: { section: '', proj: settings.storeConfigurationProject } },
      reads: 'StoreConfigurationResponse',
      adapter: StoreAdapterPublic.adaptGetStoreConfiguration,
    })
  },
}

/**
 * The first filled option wins, so the order of the checks matters. With `nodeLocation` "StoreBin"
 * and `legacyId` "7", the result is ?legacyId="7"&nodelabels=StoreBin, where the double quotes are
 * part of the query.
 */
function selector({ nodeLocation, location, locationArr, ...names }: Omit<LocationOptions, 'user' | 'gln'>) {
  const { legacyId, locationName, barcodeString } = names
  if (nodeLocation) {
    const kinds = url`nodelabels=${nodeLocation}`
    if (legacyId) return url`?legacyId="${legacyId}"&` + kinds
    if (locationName) return url`?locationName=${locationName}&` + kinds
    return barcodeString ? url`?barcodeString=${barcodeString}&` + kinds : `?${kinds}`
  }
  // Without kinds of places the order differs: a barcode goes before a name, and the name comes
  // last.
  if (legacyId) return url`?legacyId="${legacyId}"`
  if (barcodeString) return url`?barcodeString=${barcodeString}`
  // A single place is a further segment of the path, not a query.
  if (location) return url`/${location}`
  // The list [" a ", "b"] gives ?sgln=a&sgln=b.
  if (locationArr) return `?${locationArr.map((sgln) => url`sgln=${sgln.trim()}`).join('&')}`
  return url`?locationName=${locationName ?? ''}`
}
