import { text, type TextKey } from '@/core/text'
import type { ListedBin } from '@/shared/bins/bin-selection'
import type { BkrmToolBin } from '../../services/adapters/backroomTool-adapter.service'

const capReasons: Record<number, TextKey> = { 4: 'sectionWork', 7: 'priceChanges', 9: 'dailyCapText' }

/** Adds to a bin why it must be capped, and whether it has picks. */
export function withReasons(bin: BkrmToolBin): ListedBin {
  const reasons = bin.binAuditReasonDetails.map(({ auditCode }) =>
    text(capReasons[Number(auditCode)] ?? 'auditText'),
  )
  return {
    ...bin,
    auditReasonDesc: reasons.length ? `${text('capText')} - ${[...new Set(reasons)].join(', ')}` : undefined,
    pickReasonDesc: Number(bin.skuQty) > 0 ? text('pickText') : undefined,
  }
}
