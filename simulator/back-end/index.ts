import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'

/** The one door to the simulated back end. */
export async function answer(request: SimulatedRequest, _store: Store): Promise<SimulatedResponse> {
  throw new Refusal(`There is nothing at ${request.url}`, 404)
}
