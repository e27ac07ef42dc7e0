import { text } from '@/core/text'
import { withItemInfo } from '../../../common/counted-items'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { CommonService } from '../../../services/common-service.service'
import type { LabelledItem } from '../../widgets/inv-audit-prep/prep-rows'
import type { PrecountLabel } from './open-precount'

/** The last four digits are enough to tell a label from others. */
export const nameOfLabel = ({ barcode }: PrecountLabel) => `${text('idTxt')} ...${barcode.slice(-4)}`

/** The fields with which back-end operations identify the precount of a label. */
export function precountOf(label?: PrecountLabel | null) {
  const { type = 'COUNT', fixtureType = '', departmentId, location = '', seqNbr } = label?.quantities[0] ?? {}
  return {
    taskType: type,
    fixtureType,
    deptNbr: Number(departmentId ?? 0),
    location: String(location),
    seqNbr: seqNbr && Number(seqNbr),
  }
}

export type LabelledPrecount = ReturnType<typeof precountOf>

/** The items of a label with their descriptions, and the department to which they belong. */
export async function contentOf(label: PrecountLabel) {
  const { deptNbr } = precountOf(label)
  const counts = label.quantities.map(({ gtin, inventoryCount }) => ({ gtin, inventoryCount }))
  const [items, nameOf] = await Promise.all([
    withItemInfo(counts, { isAutoAdded: 'Y' }),
    CommonService.getDeptName(),
  ])
  return {
    items: items.map((item): LabelledItem => ({
      ...item,
      upc: item.upc ?? $invAuditUtil.removeCheckDigit(item.gtin),
    })),
    isBackroom: !deptNbr,
    department: deptNbr ? nameOf(deptNbr) : text('backroom'),
  }
}
