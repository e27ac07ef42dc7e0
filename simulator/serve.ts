import type { Connect } from 'vite'
import { benchFile } from './bench.ts'
import { control } from './control.ts'
import { refused, send } from './http.ts'
import { relay } from './relay.ts'
import { newSimulation } from './simulation.ts'

/** Answers requests to the simulator, and passes all others on to the server of the app. */
export function simulated(): Connect.NextHandleFunction {
  const simulation = newSimulation()
  return async (request, response, next) => {
    const address = request.url!
    try {
      if (address.startsWith('/relay/')) return await relay(address.slice(7), request, response, simulation)
      const answer = (await control(address, request, simulation)) ?? (await benchFile(address, request))
      if (answer) send(response, answer)
      else next()
    } catch (error) {
      send(response, refused(error))
    }
  }
}
