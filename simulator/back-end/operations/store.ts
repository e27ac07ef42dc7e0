import { gatewayOperation, restOperation, storeOperation } from '../operation.ts'
import { settings } from '../settings.ts'

export const storeOperations = [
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
    answer: (_, { division, language, features }) => ({
      error: { code: '0', description: '', success: 'true' },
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
    }),
  }),

  storeOperation({
    path: '/backroom/ALValidateUserJobCode',
    account: 'backroom',
    service: 'alValidateUserJobCode',
    action: '/StoreSystems/StoreServices/datatypes/alValidateUserJobCode/1.0/',
    request: 'ALValidateUserJobCode(input)',
    gateway: ['AL', '/ALValidateUserJobCode'],
    reply: 'ALValidateUserJobCodeResponse',
    answer: () => ({ userTypeList: { userType: 'MANAGER' } }),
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

  gatewayOperation({
    application: 'Wennic',
    method: 'GET',
    path: '/status/:store',
    answer: (_, { clockStatus }) => `<HTML><BODY>${clockStatus}</BODY></HTML>`,
  }),

  restOperation({
    domain: 'InvAudit.RestServices',
    method: 'GET',
    path: '/audits',
    answer: (_, { audits }) => ({ audit: audits }),
  }),
]
