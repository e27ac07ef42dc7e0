/*
 * Checks that work begun by one associate is finished for that associate after the next one signs
 * in. Each job in the table runs until its first request, which the back end holds. Then the user
 * changes, the request is released, and the remaining requests must still carry the site of the
 * former user. The last test does the same with the reply to a role lookup, which has to end up in
 * the former user object.
 */
import { expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { user } from '@/core/user'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { checkDigitOf } from '@/shared/items/typed-number'
import { answer, backEnd, enterStore, open, reads, tap } from '@/tests/test-kit'
import type { flexItemController } from './aisle-loc-flex-item.controller'

const oats = { nbr: '01234567890', itemNbr: '123456' }
const milk = '07001010241'

/**
 * A function, because the table of jobs is built before a test has entered its store. The id is
 * read from the store when a job runs.
 */
const section = () => ({ sectionId: backEnd.store.sections[0]!.id, locationName: ['A', '92', '1'] })

/** Opens the menu of the oats, which are in the section as a feature. */
async function openMenuOfOats() {
  // With the sales floor places of all items cleared first, the oats are the only item left in
  // this section. Their type '12' counts as a feature, so removing them also has to end the
  // feature.
  const { zone, aisle, section: name } = backEnd.store.sections[0]!
  for (const item of backEnd.store.items) item.salesFloor = []
  backEnd.store.items[0]!.salesFloor = [{ zone, aisle, section: name, relationshipType: '12' }]
  await open('aisleLocSetup', { section: section(), tab: 'salesFloor' })
  await reads('Rolled Oats')
  await tap('More', document.querySelector('[data-state="aisleLocSetup"] .scroll')!)
}

interface Job {
  store?: { division: string }
  /** Does everything up to the tap that sends the first request. */
  begin: () => Promise<unknown>
  /**
   * The first request is held until the next user comes in. Each of the others must then be sent
   * exactly once; their order among themselves is not checked.
   */
  steps: string[]
}

const jobs: Record<string, Job> = {
  'a section gets another modular': {
    async begin() {
      await open('aisleLocSetup', { section: section(), tab: 'reserve' })
      await tap('Assign Modular')
      await reads('Scan')
      broadcast('scanned', milk)
      await tap('DONE')
    },
    steps: ['ALRemoveAllModularsFromSection', 'ALAssignModularToSection'],
  },
  'an item is flexed as a feature': {
    async begin() {
      const { flex } = await open<typeof flexItemController>('aisleLocFlexItem', oats)
      broadcast('scanned', section().sectionId)
      await reads('A 92-1')
      flex!.typeCode = '12'
      await tap('DONE')
    },
    steps: ['ALAssignUPCToSection', 'addItemToFeature'],
  },
  'an item leaves its section and its feature': {
    async begin() {
      await openMenuOfOats()
      await tap('Remove')
      await answer('Remove')
    },
    steps: ['ALRemoveAllUPCsFromSection', 'removeItemFromFeature'],
  },
  'an item of a club changes its type': {
    store: { division: '18' },
    async begin() {
      await openMenuOfOats()
      await tap('Modify')
      await reads('Change Type')
      const type = document.querySelector('select')!
      // The oats go from '12', a feature type, to '9', which is none. So the new type is assigned,
      // the old one is removed, and the item is taken off feature at the end.
      type.value = '9'
      type.dispatchEvent(new Event('change'))
      await answer('Save')
    },
    steps: ['ALAssignUPCToSection', 'ALRemoveAllUPCsFromSection', 'removeItemFromFeature'],
  },
  'a typed item is added to a section of a club': {
    store: { division: '18' },
    async begin() {
      await open('aisleLocSetupAdd', { section: section() })
      await tap('Search')
      const { searchBar } = $kvSearchBar.getSearchBarInfo()
      searchBar!.change(`${milk}${checkDigitOf(milk)}`)
      searchBar!.submit()
    },
    steps: ['getOruItemInfoForUpc', 'ALAssignUPCToSection'],
  },
  'an aisle is added with its sections': {
    async begin() {
      await open('aisleLocAisle', { zone: { zoneId: '12', zoneName: 'B' } })
      await reads('No aisles')
      await tap('More')
      await tap('Add an aisle')
      await answer('Add')
    },
    steps: ['ALDefineAisle', 'ALDefineMultipleSects'],
  },
}

test.each(Object.entries(jobs))('%s before the next sign-in', async (_, { store, begin, steps }) => {
  await enterStore(store)
  const { site } = user.getUser()
  user.getUser().jobCode = [{ userType: 'MANAGER' }]
  // The cast tells TypeScript that there is at least one step, so that `first` is a string and not
  // possibly undefined.
  const [first, ...others] = steps as [string, ...string[]]
  // The hold has to be in place before the job begins, or the first request would be answered
  // before the user changes.
  const goOn = backEnd.hold(first)
  await begin()
  await vi.waitFor(() => expect(backEnd.sent(first)).toHaveLength(1))
  // Not awaited yet, so that the user changes while the first request is still open. Site 77 makes
  // a request that reads the current user too late show up in its URL.
  const comesIn = user.updateUser({ userId: 'next', siteId: 77 })
  goOn()
  await comesIn
  expect(user.getUser().userid).toBe('next')
  for (const step of others)
    expect(backEnd.sent(step).map(({ url }) => url)).toEqual([expect.stringContaining(site)])
})

test('a role that loads late does not go to the next associate', async () => {
  await enterStore({ division: '18', user: { roles: ['MANAGER'] } })
  // Keeps hold of the user object from before the sign-in, because `getUser` returns another one
  // afterwards.
  const former = user.getUser()
  former.jobCode = undefined
  const goOn = backEnd.hold('ALValidateUserJobCode')
  await open('aisleLocZone')
  await vi.waitFor(() => expect(backEnd.sent('ALValidateUserJobCode')).toHaveLength(1))
  void user.updateUser({ userId: 'next' })
  expect(user.getUser().userid).toBe('next')
  goOn()
  // Waits until the late role has arrived somewhere. Without this, the last check would pass
  // simply because no reply had been handled yet.
  await vi.waitFor(() => expect(former.jobCode).toEqual([{ userType: 'MANAGER' }]))
  expect(user.getUser().jobCode).toBeUndefined()
})
