import type { Connect, Plugin } from 'vite'
import { benchFile } from './bench.ts'
import { control } from './control.ts'
import { refused, send } from './http.ts'
import { relay } from './relay.ts'
import { newSimulation } from './simulation.ts'

/** A simulated store beside the app, in the dev server and in the preview of the packaged build. */
export function simulator(): Plugin {
  const serve = simulated()
  return {
    name: 'simulator',
    configureServer: (server) => void server.middlewares.use(serve),
    configurePreviewServer: (server) => void server.middlewares.use(serve),
  }
}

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
