import { readFileSync } from 'node:fs'
import legacy from '@vitejs/plugin-legacy'
import type { Plugin } from 'vite'

/** Built-ins that the app uses, and that web views before 2020 lack or implement wrongly. */
const POLYFILLS = [
  'es.array.flat',
  'es.array.flat-map',
  'es.array.reverse',
  'es.array.sort',
  'es.global-this',
  'es.object.from-entries',
  'es.promise.all-settled',
  'es.string.match-all',
  'es.string.trim-end',
  'es.string.trim-start',
  'es.symbol.description',
  'web.queue-microtask',
]

/**
 * Builds the app as classic scripts, because a page that is opened from a file can't load modules. Polyfills are
 * fetched only by the oldest web views.
 */
export const classicScripts = (): Plugin[] => [
  ...legacy({
    targets: ['chrome >= 64', 'ios_saf >= 12'],
    renderModernChunks: false,
    externalSystemJS: true,
    polyfills: POLYFILLS,
  }),
  {
    name: 'page-of-classic-scripts',
    apply: 'build',
    generateBundle(_, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'chunk') continue
        file.code = readOnce(file.code)
        if (!file.moduleIds.some((id) => id.endsWith('/src/shell/main.ts'))) continue
        const early = file.moduleIds.find((id) => ofFeature.test(id))
        if (early) this.error(`${early} would load with the start: import it only where its feature is open`)
        file.code = COMPILED_AHEAD + file.code
      }
    },
    transformIndexHtml: { order: 'post', handler: loadClassicScripts },
  },
]

/**
 * Only the module files of features may load at start-up. All else of a feature loads when it is opened, so that the
 * start stays fast.
 */
const ofFeature = /\/src\/features\/(?!.*\.module\.ts$)/

/**
 * The start-up runs most functions of its file. This comment makes newer web views compile them while the file loads.
 */
const COMPILED_AHEAD = '//# allFunctionsCalledOnLoad\n'

/** Puts functions into brackets, so that the browser compiles them at once. Otherwise it would parse them twice. */
function readOnce(code: string) {
  const [start, end] = [
    /(System\.register\(\[[^\]]*\],)(function[^]*?execute:)(function)/,
    /}}}\)(;?}?;?\s*)$/,
  ]
  return start.test(code) && end.test(code) ? code.replace(start, '$1($2($3').replace(end, '})}}))$1') : code
}

function loadClassicScripts(html: string) {
  const polyfills = /id="vite-legacy-polyfill" src="([^"]+)"/.exec(html)![1]
  const app = /id="vite-legacy-entry" data-src="([^"]+)"/.exec(html)![1]
  const script = `${read('../node_modules/systemjs/dist/system.min.js')}\n${read('./load-files.js')}`
  const startFile = `<link id="start-file" rel="preload" as="script" href="${app}" data-polyfills="${polyfills}" />`
  return html
    .replace(/ *<script crossorigin id="vite-legacy-\w+"[^]*?<\/script>\n/g, '')
    .replace('</title>', `$&\n    ${startFile}`)
    .replace('</body>', () => `<script>${script}</script>\n  </body>`)
}

const read = (path: string) =>
  readFileSync(new URL(path, import.meta.url), 'utf8').replace(/\n\/\/# sourceMappingURL=.*\s*$/, '')
