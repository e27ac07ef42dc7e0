import type { ReplyRecord } from '../adapters/base'
import { adapted, inFlight, type CallOptions } from './call'
import { sendHttp, withHeaders, type Headers } from './http'
import { readXml } from './read-xml'
import { checkResponseForError, emptyReply, unreadableReply } from './reply-check'

interface SoapCallOptions<T> extends CallOptions<T> {
  url: string
  soapAction: string
  /** The SOAP envelope. */
  data: string
  additionalHeaders?: Headers
}

/**
 * Calls the store's own server. The result is the content of the envelope's body, or what the adapter makes of it.
 */
export function callService<T = ReplyRecord>(options: SoapCallOptions<T>): Promise<T> {
  const { url, soapAction, data, adapterMethod, additionalHeaders } = options
  return inFlight(url, options, async (handle) => {
    const startTime = Date.now()
    const headers = withHeaders({ 'Content-type': 'text/xml', SOAPAction: soapAction }, additionalHeaders)
    const { text } = await sendHttp({ method: 'POST', url, headers, data }, handle)
    const reply = readXml(text)
    const error = errorIn(text, reply)
    const times = { startTime, endTime: Date.now() }
    if (error) throw { ...error, ...times }
    return adapted(reply!.Body, adapterMethod, times)
  })
}

function errorIn(text: string, reply: ReplyRecord | undefined) {
  if (!text) return emptyReply()
  if (!reply) return unreadableReply()
  // A web page, or a part of one, can be well-formed XML, too, but it has no envelope.
  return checkResponseForError(reply) ?? ('Body' in reply ? undefined : unreadableReply())
}
