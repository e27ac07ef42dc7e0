import dayjs from 'dayjs'
import { appCache } from '@/core/app-cache'
import { list } from '../adapters/base'
import { callRest, url, type WrapperOptions } from '../operation'
import { unlessEmpty } from '../service-error'

interface PrecountOptions extends WrapperOptions {
  fixtureType: string
  isLegacy: string
  location: string
  AuditType?: string
}

interface LabelOptions extends WrapperOptions {
  location: string
  /** The MAC address of the printer. */
  printer: string
  barcode: string
  view: string
}

const AUDIT_ID = 'invAuditId'
const NO_PRECOUNT = 1

/** The id of the annual inventory's audit that the associate works on. Requests to the inventory services name it. */
export const auditId = () => appCache().get<string>(AUDIT_ID)
export const takeAuditId = (id: string | undefined) => appCache().add(AUDIT_ID, id)

/** One of the store's annual inventories. */
export interface Audit {
  id: string
  status: string
}

/** Operations of the annual inventory that other features use, too. */
export const AnnualAuditServicesPublic = {
  GetAnnualInventoryStatus({ user, AuditType }: WrapperOptions & { AuditType?: string }) {
    const asking = callRest({
      user,
      reads: 'audit',
      forApp: true,
      dpdomain: 'InvAudit.RestServices',
      method: 'GET',
      urlSuffix: url`/audits?country=${user.country}&division=1&site=${user.site}`,
      AuditType,
      adapter: (sent) => list<Audit>(sent),
    })
    return unlessEmpty(asking, [])
  },

  /** Whether the place has a precount. */
  GetPrecountStatus({ user, fixtureType, isLegacy, location, AuditType }: PrecountOptions) {
    const asking = callRest({
      user,
      reads: 'precountCompletionStatus',
      dpdomain: 'InvAudit.RestServices',
      method: 'GET',
      urlSuffix: url`/precount/status/${fixtureType}?islegacy=${isLegacy}&location=${location}`,
      AuditType,
      adapter(sent) {
        const [first] = list<{ code: string | number }>(sent)
        return !!first && Number(first.code) !== NO_PRECOUNT
      },
    })
    return unlessEmpty(asking, false)
  },

  DeletePrecount({ user, fixtureType, isLegacy, location, AuditType }: PrecountOptions) {
    return callRest({
      user,
      changes: true,
      dpdomain: 'InvAudit.RestServices',
      method: 'PUT',
      urlSuffix: url`/precount/taskdelete/${fixtureType}?islegacy=${isLegacy}&location=${location}`,
      AuditType,
    })
  },

  PrintLabelBackroomBin({ user, location, printer, barcode, view }: LabelOptions) {
    return callRest({
      user,
      changes: true,
      dpdomain: 'InvAudit.PrintServices',
      method: 'POST',
      urlSuffix: '',
      auditId: auditId(),
      data: {
        printRequest: {
          location,
          scanSequence: 1,
          fixtureType: 'BIN',
          printerName: printer,
          site: user.site,
          country: user.country,
          userId: user.userid,
          barcode,
          timestamp: printTime(),
          printQuantity: '1',
          printLabelType: view.toUpperCase(),
        },
      },
    })
  },
}

/** The current time as the labels of the annual inventory show it. */
export const printTime = () => dayjs().format('MM-DD-YYYY HH:mm:ss')
