import { list } from '@/ORU_SOAPClient/adapters/base-adapter.service'
import type { BinListEntry } from '@/ORU_SOAPClient/adapters/binning-adapter.service.public'
import { callStore, input, type WrapperOptions } from '@/ORU_SOAPClient/operation'

interface SectionOptions extends WrapperOptions {
  zoneName: string
  aisleName: string
  sectionName: string
}

/** What section work asks of the back end. */
export const SectionWorkServices = {
  /** The bins to cap before a section is worked. The code 200 says that there are none. */
  GetALBinAuditListForSectionWork({ user, zoneName, aisleName, sectionName }: SectionOptions) {
    return callStore({
      user,
      path: '/mobility/getALBinAuditListForSectionWork',
      account: 'inventoryStrict',
      service: 'getALBinAuditListForSectionWork',
      gateway: '/getALBinAuditListForSectionWork',
      fields: {
        getALBinAuditListForSectionWork: {
          input: input(user, { languageCode: user.language }),
          aisleLocation: { zone: zoneName, aisle: aisleName, section: sectionName },
        },
      },
      reads: 'getALBinAuditListForSectionWorkResponse',
      adapter: ({ binList }) => list<BinListEntry>(binList?.bin),
    })
  },
}
