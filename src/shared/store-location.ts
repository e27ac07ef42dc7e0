import { list } from '@/back-end/adapters/base'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'

/** The store's own location numbers. The cache holds them as "GLN". */
export interface GLNData {
  latestGln: string
  glnData: { number: string; startDate: string }[]
}

/** The location numbers of the sales floor and the backroom. The cache holds them as "SFBRSGLN". */
interface StoreHalves {
  SalesFloor?: string
  Backroom?: string
}

export const $storeLocationUtil = {
  /** Resolves to undefined if the numbers can't be read. The next call tries again. */
  async getSFBRSGLN(): Promise<StoreHalves | undefined> {
    try {
      return appCache().get<StoreHalves>('SFBRSGLN') ?? (await fetchStoreHalves())
    } catch (error) {
      console.error('no location numbers of sales floor and backroom', error)
    }
  },

  /** Reads the store's number if the cache doesn't have it, or in any case with `retry`. */
  addGLNtoCache(retry = false): Promise<string> | undefined {
    return retry || !appCache().has('GLN') ? fetchGln() : undefined
  },

  /** No screen uses this function. */
  async getDeptDescription(number?: string | number) {
    const departments = await StoreServicesPublic.GetStoreDept({ user: user.getUser() })
    return number === undefined ? departments : departments[String(number)]
  },
}

async function fetchGln(): Promise<string> {
  const reply = await ofThisStore(() => StoreServicesPublic.GetStoreAlignment({ user: user.getUser() }))
  const [unit] = list(reply.businessUnitDetail)
  const numbers = list(unit!.businessUnit.glnNumber)
  const latest = numbers.reduce((one, other) => (startOf(other) > startOf(one) ? other : one))
  const glnData = numbers.map(({ number, effectiveDateRange }) => ({
    number,
    startDate: effectiveDateRange.start,
  }))
  appCache().add('GLN', { latestGln: latest.number, glnData } satisfies GLNData)
  return latest.number
}

async function fetchStoreHalves(): Promise<StoreHalves> {
  const gln = appCache().get<GLNData>('GLN')?.latestGln ?? (await fetchGln())
  const { entities } = await ofThisStore(() =>
    StoreServicesPublic.GetNextGenLocations({
      user: user.getUser(),
      gln,
      nodeLocation: 'StoreSalesFloor,StoreBackRoom',
    }),
  )
  const halves: StoreHalves = {}
  for (const { stereoType, sgln } of entities) {
    if (stereoType === 'StoreSalesFloor') halves.SalesFloor = sgln
    if (stereoType === 'StoreBackRoom') halves.Backroom = sgln
  }
  appCache().add('SFBRSGLN', halves)
  return halves
}

/** Rejects a reply that arrives after the associate has moved to another store. */
async function ofThisStore<T>(ask: () => Promise<T>): Promise<T> {
  const asked = store()
  const answer = await ask()
  if (store() !== asked) throw new Error(`the answer was for store ${asked}`)
  return answer
}

const store = () => `${user.getUser().country} ${user.getUser().site}`

const startOf = ({ effectiveDateRange }: { effectiveDateRange: { start: string } }) =>
  new Date(effectiveDateRange.start).getTime()
