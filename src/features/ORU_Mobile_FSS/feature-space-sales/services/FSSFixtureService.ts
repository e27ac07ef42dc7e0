import { list } from '@/back-end/adapters/base'
import type { WrapperOptions } from '@/back-end/operation'
import { FSSBaseWebservice } from './FSSBaseWebservice'

/** A group of fixtures on which features stand, such as the front endcaps. */
export interface FixtureGroup {
  id: number | string
  /** The key of the text with the group's name. */
  storeName: string
}

export const FSSFixtureService = {
  getData: ({ user }: WrapperOptions) =>
    FSSBaseWebservice.callCacheService(
      { user, method: 'GET', path: '/api/fixturegroups', adapter: list<FixtureGroup> },
      360,
    ),
}
