import { joinKnown } from '@/core/formats/helpers'
import { textOrWords } from '@/core/text'
import type { FeaturePlan, NamedDepartment } from '../services/feature-plan'

type Departments = Pick<FeaturePlan, 'department' | 'spaceDepartment' | 'additionalItemDepartments'>

/** The department whose items a feature holds, and a second one if that gives the space or adds items. */
export function departmentsOf({
  department,
  spaceDepartment,
  additionalItemDepartments,
}: Departments): string[] {
  if (!department) return []
  if (spaceDepartment && spaceDepartment.number !== department.number)
    return [shortName(department), shortName(spaceDepartment)]
  const [added] = additionalItemDepartments ?? []
  if (!added?.name) return [nameOf(department)]
  return [nameOf(inCapitals(department)), shortName(inCapitals(added))]
}

export const nameOf = ({ number, name }: NamedDepartment) => joinKnown(number, textOrWords(name ?? ''))

const shortName = ({ number, name }: NamedDepartment) =>
  joinKnown(number, textOrWords(name ?? '').slice(0, 10))

/** The keys of the texts are in capitals. */
const inCapitals = ({ number, name }: NamedDepartment) => ({ number, name: name?.toUpperCase() })
