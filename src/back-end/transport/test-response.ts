import { adapted, type AdapterMethod } from './call'

interface TestResponseOptions<T> {
  /** The path below the folder "testData", without extension. */
  testFile: string
  varName: string
  propertyName?: string
  adapterMethod?: AdapterMethod<T>
  latency: number
}

const files = import.meta.glob<Record<string, any>>('../testData/**/*.ts')

/** Returns a stored reply for a store that the back end doesn't know. */
export async function loadTestResponse<T = unknown>(options: TestResponseOptions<T>): Promise<T> {
  const { testFile, varName, propertyName, adapterMethod, latency } = options
  const load = files[`../testData/${testFile}.ts`]
  if (!load) throw `there is no test file ${testFile}`
  let value = (await load())[varName]
  if (propertyName) {
    if (!Object.prototype.hasOwnProperty.call(value, propertyName)) {
      const missing = `${varName} has no property ${propertyName}`
      console.warn(missing)
      throw missing
    }
    value = value[propertyName]
  }
  await new Promise((resolve) => setTimeout(resolve, latency))
  const now = Date.now()
  return adapted(value, adapterMethod, { startTime: now, endTime: now })
}
