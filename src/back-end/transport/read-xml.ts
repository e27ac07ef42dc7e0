import { SaxesParser } from 'saxes'
import type { ReplyRecord } from '../adapters/base'

/** No real reply is nested this deeply. Without a limit, a broken one could block the app for minutes. */
const MOST_LEVELS = 300

/** Returns the content of the outermost element, or undefined if the text isn't well-formed. */
export function readXml(text: string): ReplyRecord | undefined {
  const parser = new SaxesParser({ xmlns: true, position: false })
  const parents: (ReplyRecord | undefined)[] = []
  let record: ReplyRecord | undefined
  let content = ''
  parser.on('opentag', () => {
    if (parents.length > MOST_LEVELS) throw new Error('the reply is nested too deeply')
    parents.push(record)
    record = undefined
    content = ''
  })
  parser.on('text', (piece) => void (content += piece))
  parser.on('cdata', (piece) => void (content += piece))
  parser.on('closetag', ({ local }) => {
    const value = record ?? (content.trim() || undefined)
    record = parents.pop() ?? {}
    add(record, local, value)
    content = ''
  })
  try {
    parser.write(text).close()
  } catch {
    return undefined
  }
  return Object.values(record!)[0] ?? {}
}

function add(parent: ReplyRecord, name: string, value: unknown) {
  const earlier = Object.prototype.hasOwnProperty.call(parent, name) ? parent[name] : undefined
  if (earlier === undefined) parent[name] = value
  else if (value === undefined) return
  else if (Array.isArray(earlier)) earlier.push(value)
  else parent[name] = [earlier, value]
}
