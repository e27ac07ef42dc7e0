/*
 * Posts one event to the stream's address plus the topic's path. A failed post is caught and
 * logged instead of being passed on, so callers can't learn from an error that the event was lost.
 */
import { LoggingServices } from '../operations/logging'
import { getURL } from '../transport/addresses'
import { inFlight } from '../transport/call'
import { sendHttp, type Headers, type HttpFailure } from '../transport/http'

interface EventPost {
  /** The path of the event's topic. */
  urlSuffix: string
  headers: Headers
  data: unknown
}

/** Posts events to the chain's event stream. Failures are reported to the log collector only. */
export const OruCloudService = {
  callService({ urlSuffix, headers, data }: EventPost) {
    const stream = getURL('OruCloudEvents')
    // Without a stream address the URL stays undefined, instead of becoming a text that starts
    // with "undefined".
    const url = stream ? stream + urlSuffix : undefined
    const tell = (status: number, statusText: string) =>
      LoggingServices.callLogService({
        status,
        statusText,
        url,
        label: 'kafkaLogging',
        topicType: urlSuffix,
      })

    return inFlight(url, { purpose: 'change' }, async (handle) => {
      handle.onRelease(() => handle.aborted || tell(0, 'Kafka Call timed out'))
      try {
        await sendHttp({ method: 'POST', url, headers, data }, handle)
      } catch (thrown) {
        // The cast checks nothing: whatever was thrown is read as an HTTP failure.
        const { status, statusText } = thrown as HttpFailure
        tell(status, statusText)
      }
    })
  },
}
