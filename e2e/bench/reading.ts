import { readXml } from '../../src/back-end/transport/read-xml'
import { checkResponseForError } from '../../src/back-end/transport/reply-check'

/** Runs in the page. Does what the transport does with each reply of the store's server. */
export function read(text: string) {
  const reply = readXml(text)!
  if (checkResponseForError(reply)) throw new Error('the reply tells of a failure')
  return reply
}
