import { fileURLToPath } from 'node:url'
import { runnerImport, type Connect, type Plugin } from 'vite'

const [program, ...folders] = ['./serve.ts', './', '../settings/'].map((path) =>
  fileURLToPath(new URL(path, import.meta.url)),
)

/**
 * Adds the simulated store to the dev server and to the preview of the packaged build. Vite loads its code on the
 * first request, because `import.meta.glob` doesn't work in modules that Vite's own settings import.
 */
export function simulator(): Plugin {
  let loaded: Promise<Connect.NextHandleFunction> | undefined
  const load = async () => (await runnerImport<typeof import('./serve.ts')>(program!)).module.simulated()
  const serve: Connect.NextHandleFunction = (request, response, next) => {
    loaded ??= load()
    loaded.then((answer) => answer(request, response, next)).catch(next)
  }
  return {
    name: 'simulator',
    configureServer({ middlewares, watcher }) {
      middlewares.use(serve)
      // A change of the simulator's code takes effect on the next request, with a new store.
      watcher.on('all', (_, path) => {
        if (folders.some((folder) => path.startsWith(folder))) loaded = undefined
      })
    },
    configurePreviewServer: ({ middlewares }) => void middlewares.use(serve),
  }
}
