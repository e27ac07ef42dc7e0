import dayjs from 'dayjs'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { SectionAuditModular } from '../../services/adapters/sectionWork-adapter.service'
import type { SectionPlace } from './section-in-hand'

/** What the store is told of a section once it is worked. */
export interface SectionWorkAudit {
  auditCreateDate: string
  departmentNo: number
  categoryNo: number
  sectionNo: number
  aisleLocId: number
  /** Local times. */
  auditStartDate: string
  auditEndDate: string
  deptDescription: string
  aisleLocName: string
  /** "P" while it is worked, "F" once it is finalized. */
  auditStatus: 'P' | 'F'
  createdBy: string
  details: object[]
  OutDetails: object[]
  /** 0 as soon as top stock was found. */
  noTopStock: 0 | 1
}

export const newAudit = (
  { sectionId, aisleLoc }: SectionPlace,
  modular: SectionAuditModular,
): SectionWorkAudit => ({
  auditCreateDate: modular.auditStartTime ?? '',
  departmentNo: whole(modular.modlrDeptNbr),
  categoryNo: whole(modular.modlrCatgNbr),
  sectionNo: whole(modular.modlrSecNbr),
  aisleLocId: whole(sectionId),
  auditStartDate: dayjs().format('YYYY-MM-DDTHH:mm:ss'),
  auditEndDate: '',
  deptDescription: modular.modlrDeptName,
  aisleLocName: aisleLoc,
  auditStatus: 'P',
  createdBy: user.getUser().userid,
  details: [],
  OutDetails: [],
  noTopStock: 1,
})

const whole = (value: string) => parseInt(value, 10) || 0
