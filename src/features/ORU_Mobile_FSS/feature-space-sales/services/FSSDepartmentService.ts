import { list } from '@/back-end/adapters/base'
import type { WrapperOptions } from '@/back-end/operation'
import { FSSBaseWebservice } from './FSSBaseWebservice'
import type { NamedDepartment } from './feature-plan'

export type FSSDepartment = Required<NamedDepartment>

export const FSSDepartmentService = {
  getData: ({ user }: WrapperOptions) =>
    FSSBaseWebservice.callCacheService(
      { user, method: 'GET', path: '/api/departments', adapter: list<FSSDepartment> },
      360,
    ),
}
