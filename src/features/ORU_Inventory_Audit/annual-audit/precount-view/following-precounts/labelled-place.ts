import { loggedInAudit } from '../../../common/logged-in-audit'
import { findNodeLocations, leadingNumber } from '../../../common/places'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import { CommonService } from '../../../services/common-service.service'
import type { ReprintTask } from '../../../services/prep.operations'

/** A place of the store, and the precounts whose labels can be printed again. */
export interface LabelledPlace {
  locationName: string
  isBin: boolean
  labels: (ReprintTask & { deptDesc: string })[]
}

/** Looks up a place by a bin's label or a section's number. */
export async function labelsOf(scanned: string): Promise<LabelledPlace | 'unknown'> {
  const legacyId = leadingNumber(scanned)
  const isBin = !legacyId
  const nodeLocation = isBin ? 'StoreBin' : 'StoreSection'
  const wanted = isBin ? { barcodeString: scanned } : { legacyId }
  const found = await findNodeLocations({ ...wanted, nodeLocation })
  const place = found.find(({ stereoType }) => stereoType === nodeLocation)
  // A label can't be printed without the name of its place.
  if (!place?.locationName) return 'unknown'
  const [labels, nameOf] = await Promise.all([
    loggedInAudit(AnnualAuditServices.GetReprints, { location: place.sgln }),
    CommonService.getDeptName(),
  ])
  return {
    locationName: place.locationName,
    isBin,
    labels: labels
      .map((label) => ({ ...label, deptDesc: nameOf(label.departmentId) }))
      .sort((one, other) => one.departmentId - other.departmentId || (one.seqNbr ?? 0) - (other.seqNbr ?? 0)),
  }
}
