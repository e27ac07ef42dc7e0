import { StoreServicesPublic } from '@/back-end/operations/store'
import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'

/** The store's own location numbers, cached as "GLN". */
export interface GLNData {
  latestGln: string
  glnData: { number: string; startDate: string }[]
}

/** The location numbers of the store's two halves, cached as "SFBRSGLN". */
interface StoreHalves {
  SalesFloor?: string
  Backroom?: string
}

export const $storeLocationUtil = {
  /** Nothing when the numbers cannot be had: the next call tries again. */
  async getSFBRSGLN(): Promise<StoreHalves | undefined> {
    try {
      return appCache().get<StoreHalves>('SFBRSGLN') ?? (await fetchStoreHalves())
    } catch (error) {
      console.error('no location numbers of sales floor and backroom', error)
    }
  },

  /** Fetches the store's number when it is not known yet, or anew. */
  addGLNtoCache(retry = false): Promise<string> | undefined {
    return retry || !appCache().has('GLN') ? fetchGln() : undefined
  },

  /** No screen uses it. */
  async getDeptDescription(number?: string | number) {
    const departments = await StoreServicesPublic.GetStoreDept({ user: user.getUser() })
    return number === undefined ? departments : departments[String(number)]
  },
}

async function fetchGln(): Promise<string> {
  const reply = await ofThisStore(() => StoreServicesPublic.GetStoreAlignment({ user: user.getUser() }))
  const numbers = reply.businessUnitDetail[0]!.businessUnit.glnNumber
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

/** Refuses an answer that comes when the associate works in another store already. */
async function ofThisStore<T>(ask: () => Promise<T>): Promise<T> {
  const asked = store()
  const answer = await ask()
  if (store() !== asked) throw new Error(`the answer was for store ${asked}`)
  return answer
}

const store = () => `${user.getUser().country} ${user.getUser().site}`

const startOf = ({ effectiveDateRange }: { effectiveDateRange: { start: string } }) =>
  new Date(effectiveDateRange.start).getTime()
