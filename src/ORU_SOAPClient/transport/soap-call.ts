/*
 * Posts an envelope to the store's server, checks the reply for a failure it reports, and passes a
 * good one to the adapter, all while the request is listed as in flight.
 */
import { adapted, inFlight, type CallOptions } from './call'
import { sendHttp, withHeaders, type Headers } from './http'
import { checkResponseForError } from './reply-check'
import { readXml } from './xml'

export interface SoapCallOptions<T> extends CallOptions<T> {
  url: string
  soapAction: string
  /** The envelope. */
  data: string
  additionalHeaders?: Headers
}

/** Calls the store's own server. */
export function callService<T = string>(options: SoapCallOptions<T>): Promise<T> {
  const { url, soapAction, data, adapterMethod, additionalHeaders } = options
  return inFlight(url, options, async (handle) => {
    const startTime = Date.now()
    const headers = withHeaders({ 'Content-type': 'text/xml', SOAPAction: soapAction }, additionalHeaders)
    const { text } = await sendHttp({ method: 'POST', url, headers, data }, handle)
    const reply = readXml(text)
    // Text that is not XML is handed over as it is, so that an empty reply (-1) can be told from
    // an unreadable one (-2).
    const error = checkResponseForError(reply ?? text)
    const times = { startTime, endTime: Date.now() }
    // What is thrown is a plain object, not an Error. A failure inside sendHttp never gets here
    // and so lacks these times.
    if (error) throw { ...error, ...times }
    // An adapter gets the parsed document; without one the caller gets the raw text.
    return adapted(adapterMethod ? reply : text, adapterMethod, false, times)
  })
}
