/**
 * Built-ins that the oldest supported web views (Chromium 64, iOS 12) lack and that the build can't add. The type
 * check refuses newer built-ins of the language itself.
 */
export const missingGlobals = [
  'AbortController',
  'AbortSignal',
  'BigInt',
  'BroadcastChannel',
  'IntersectionObserver',
  'PointerEvent',
  'ResizeObserver',
  'WeakRef',
  'requestIdleCallback',
  'structuredClone',
].map((name) => ({ name, message: 'Older store devices lack it.' }))

export const missingSyntax = [
  {
    selector: 'Literal[regex.pattern=/\\(\\?<[=!]/]',
    message: 'iOS 12 cannot read a pattern that looks behind: the whole file would fail.',
  },
  {
    selector:
      'CallExpression > MemberExpression.callee[property.name=/^(at|replaceAll|findLast|replaceChildren|requestSubmit|randomUUID)$/]',
    message: 'Older store devices lack it.',
  },
]

const missingStyles = [
  [/(?<![\w-])(?:row-|column-)?gap\s*:/g, 'space flex children by margins; in a grid write grid-gap'],
  [/(?<![\w-])inset[a-z-]*\s*:/g, 'write top, right, bottom and left'],
  [/(?<![\w-])aspect-ratio\s*:/g, 'give the height, or a padding in per cent'],
  [/:(?:is|where|has)\(/g, 'write the selectors out'],
  [/:not\([^()]*,/g, 'write one :not() for each selector'],
  [/\b(?:min|max|clamp)\(/g, 'use min-width, max-width and the like'],
  [/\bdisplay\s*:\s*contents/g, 'let the element be a box'],
  [/@(?:layer|container|scope)\b/g, 'the rules inside would be skipped'],
  [/\b\d+(?:\.\d+)?[dsl]v[hw]\b/g, 'use per cent of the page'],
]

/** Refuses styles that the oldest web views ignore, in style sheets and in components. */
export const floorStyles = {
  create: (context) => ({
    Program() {
      for (const { start, css } of stylesOf(context.filename, context.sourceCode.text)) {
        for (const [pattern, advice] of missingStyles) {
          for (const { index, 0: found } of css.matchAll(pattern)) {
            const loc = context.sourceCode.getLocFromIndex(start + index)
            context.report({ loc, message: `Older store devices lack "${found.trim()}": ${advice}.` })
          }
        }
      }
    },
  }),
}

/** Lets the linter open style sheets. The rule above only needs their text. */
export const styleSheetParser = {
  parse(text) {
    const lines = text.split('\n')
    const loc = { start: { line: 1, column: 0 }, end: { line: lines.length, column: lines.at(-1).length } }
    return { type: 'Program', body: [], tokens: [], comments: [], range: [0, text.length], loc }
  },
}

function stylesOf(filename, text) {
  const readable = text.replace(/\/\*[^]*?\*\//g, (comment) => ' '.repeat(comment.length))
  if (!filename.endsWith('.vue')) return [{ start: 0, css: readable }]
  const styles = readable.matchAll(/<style[^>]*>[^]*?<\/style>|\sstyle="[^"]*"/g)
  return [...styles].map(({ index, 0: css }) => ({ start: index, css }))
}
