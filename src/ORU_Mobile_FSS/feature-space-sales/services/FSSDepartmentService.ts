/*
 * Fetches the departments with a GET that goes through the cached web-service call, with `list`
 * adapting the reply.
 */
import { list } from '@/ORU_SOAPClient/adapters/base-adapter.service'
import type { WrapperOptions } from '@/ORU_SOAPClient/operation'
import type { NamedDepartment } from './feature-plan'
import { FSSBaseWebservice } from './FSSBaseWebservice'

/**
 * `Required` lifts optional marks for the compiler only; nothing checks the reply's fields at run
 * time.
 */
export type FSSDepartment = Required<NamedDepartment>

export const FSSDepartmentService = {
  getData: ({ user }: WrapperOptions) =>
    FSSBaseWebservice.callCacheService(
      { user, method: 'GET', path: '/api/departments', adapter: list<FSSDepartment> },
      360,
    ),
}
