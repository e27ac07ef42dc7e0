import { textOrWords } from '@/core/text'
import type { FeaturePlan, NamedDepartment } from '../services/feature-plan'

type Departments = Pick<FeaturePlan, 'department' | 'spaceDepartment' | 'additionalItemDepartments'>

/** Whose items a feature holds, and beside it whose room it takes or who else adds to it. */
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

export const nameOf = ({ number, name }: NamedDepartment) => `${number} ${textOrWords(name ?? '')}`

const shortName = ({ number, name }: NamedDepartment) => `${number} ${textOrWords(name ?? '').slice(0, 10)}`

/** As the texts know it. */
const inCapitals = ({ number, name }: NamedDepartment) => ({ number, name: name?.toUpperCase() })
