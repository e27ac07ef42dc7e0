import { fileURLToPath } from 'node:url'
import { runnerImport, type Connect, type Plugin } from 'vite'

const [program, ...folders] = ['./serve.ts', './', '../settings/'].map((path) =>
  fileURLToPath(new URL(path, import.meta.url)),
)

/**
 * A simulated store beside the app, in the dev server and in the preview of the packaged build. Vite loads it when
 * it is first asked: what Vite's own settings import cannot find files by their names.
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
      // Whoever changes the simulator sees it in the next answer, from a fresh store.
      watcher.on('all', (_, path) => {
        if (folders.some((folder) => path.startsWith(folder))) loaded = undefined
      })
    },
    configurePreviewServer: ({ middlewares }) => void middlewares.use(serve),
  }
}
