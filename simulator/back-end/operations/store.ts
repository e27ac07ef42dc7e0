/*
 * Answers questions about the store itself: its departments, configuration, global location number
 * and places. Most answers just arrange fields of the store's state in the form of the reply. The
 * two operations under "/nodes" share `findPlaces`, which builds its list afresh from bins,
 * sections and precounts at each call, so that it shows their current state. Nothing here changes
 * the store.
 */
import type { Store } from '../../store.ts'
import { Refusal } from '../../types.ts'
import { restOperation, storeOperation } from '../operation.ts'
import { settings } from '../settings.ts'
import type { Fields } from '../shape.ts'

export const operations = [
  storeOperation({
    path: '/mobility/getDepartmentsForStore',
    account: 'storeTouring',
    namespace: '/DemandChain/StoreOperations/datatypes/GetDepartmentsForStore/1.0/',
    action:
      '/DemandChain/StoreOperations/wsdl/GetDepartmentsForStore/1.0//soap11/GetDepartmentsForStore/GetDepartmentsForStore',
    request: 'getDepartmentsForStoreRequest(Labor Merchandise LanguageCode)',
    qualified: 'all',
    gateway: ['ORU', '/getDepartmentsForStore'],
    reply: 'getDepartmentsForStoreResponse',
    answer: (_, { departments }) => ({ department: departments }),
  }),

  storeOperation({
    path: '/mobility/AppConfigService',
    account: 'inventory',
    service: 'AppConfigService',
    request: 'appConfigService(input appInfo(appName appVersion))',
    qualified: 'all',
    gateway: ['AL', '/appConfigService'],
    reply: 'appConfigServiceResponse',
    // A feature is on by being listed, always with the value "true"; one that is off is absent.
    // Without feature texts `appFeatureConfig` is undefined, which `writeXml` leaves out instead
    // of writing an empty element.
    answer: (_, { division, language, features, featureTexts }) => ({
      AppLogLevel: 'INFO',
      storeConfig: {
        divisionNbr: division,
        businessType: 'RETAIL',
        purpose: 'STORE',
        storeType: division === '1' ? 'KORVO' : 'TALLIS',
        language: { code: language },
      },
      userAccessConfig: {
        configArray: { configuration: features.map((configName) => ({ configName, configValue: 'true' })) },
      },
      appFeatureConfig: featureTexts.length ? { configArray: { configuration: featureTexts } } : undefined,
    }),
  }),

  storeOperation({
    path: '/services/eCommApp/StoreConfiguration',
    account: 'storeConfiguration',
    namespace: '/storesystems/StoreConfiguration',
    action: '/eCommApp/StoreConfiguration/StoreConfiguration',
    request: 'StoreConfiguration(section proj)',
    reply: 'StoreConfigurationResponse',
    answer: ({ proj }, { site }) => ({
      StoreConfigurationResult: { error: '', national: 'US', netmask: '255.255.255.0', proj, store: site },
    }),
  }),

  restOperation({
    domain: 'APIM',
    method: 'GET',
    path: `${settings.locationMasterDataPath}/locationservices/location/:country/100/businessunits/:store`,
    takes: 'apimKey',
    answer: (_, { gln }) => ({
      businessUnitDetail: [
        {
          businessUnit: {
            glnNumber: [
              { number: gln, type: 'STORE', effectiveDateRange: { start: '2010-05-01T00:00:00.000Z' } },
            ],
          },
        },
      ],
    }),
  }),

  restOperation({
    domain: 'Location',
    method: 'GET',
    path: '/nodes/:gln/locations',
    takes: 'nothing',
    // Takes `gln` out of the fields, so that the rest are search terms. A search that finds
    // nothing returns an empty list, whereas an unknown store is refused.
    answer({ gln, ...query }, store) {
      if (gln !== store.gln) throw new Refusal(`There is no store ${gln}`, 404)
      return { entities: findPlaces(store, query) }
    },
  }),

  restOperation({
    domain: 'Location',
    method: 'GET',
    path: '/nodes/:gln/locations/:sgln',
    takes: 'nothing',
    answer(query, store) {
      // The first place is the only one, because `findPlaces` keeps one place for each `sgln` and
      // the path supplies that term.
      const [place] = findPlaces(store, query)
      if (!place) throw new Refusal(`There is no location ${query.sgln}`, 404)
      return place
    },
  }),
]

/**
 * A place in the form that the location operations return. `sgln` is its key: `findPlaces` drops a
 * later place with the same one.
 */
interface Place {
  stereoType: string
  sgln: string
  /**
   * Built from the position: a bin in aisle 12, rack 3, slot 4 is "12/3/4", and section 3 of aisle
   * 12 in zone A is "A12-3". Precounts bring their own name.
   */
  locationName: string
  /**
   * Repeats the `sgln` for a bin, but is the section's own id for a section. The other places have
   * none.
   */
  legacyId?: string
  /**
   * Set for bins only, so a search for a barcode can't find a section.
   */
  barcodeString?: string
}

/** Searches the store's places like the location service. */
function findPlaces(store: Store, { nodelabels, legacyId, locationName, barcodeString, sgln }: Fields) {
  // The order decides between duplicates, as the filter at the end keeps the first place with an
  // `sgln`. A precount at a known bin or section thus gives way to that entry, which has the
  // `legacyId` that the precount lacks.
  const places: Place[] = [
    { stereoType: 'StoreSalesFloor', sgln: `${store.gln}.1`, locationName: 'Sales Floor' },
    { stereoType: 'StoreBackRoom', sgln: `${store.gln}.2`, locationName: 'Backroom' },
    ...store.bins.map(({ sgln, barcode, aisle, rack, slot }) => ({
      stereoType: 'StoreBin',
      sgln,
      legacyId: sgln,
      barcodeString: barcode,
      locationName: [aisle, rack, slot].join('/'),
    })),
    ...store.sections.map(({ sgln, id, zone, aisle, section }) => ({
      stereoType: 'StoreSection',
      sgln,
      legacyId: id,
      locationName: `${zone}${aisle}-${section}`,
    })),
    // Places with precounts. Some of them are neither a bin nor a section.
    ...store.inventory.precounts.map(({ location, locationName }) => ({
      stereoType: 'StoreSection',
      sgln: location,
      locationName,
    })),
  ].filter(({ sgln }, at, all) => all.findIndex((place) => place.sgln === sgln) === at)
  // A term that isn't given fits every place. Of a list, one equal value is enough:
  // "StoreBin,StoreSection" finds both types. Values must be equal as a whole, not in part.
  const has = (wanted: string | string[] | undefined, value?: string) =>
    wanted === undefined || [wanted].flat().includes(value ?? '')
  // All given terms must fit the same place. `legacyId` may come in double quotes, which are
  // removed at both ends before comparing.
  return places.filter(
    (place) =>
      has(nodelabels?.split(','), place.stereoType) &&
      has(legacyId?.replace(/^"|"$/g, ''), place.legacyId) &&
      has(locationName, place.locationName) &&
      has(barcodeString, place.barcodeString) &&
      has(sgln, place.sgln),
  )
}
