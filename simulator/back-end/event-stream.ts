/*
 * Plays an event stream that takes Avro records over HTTP. The helpers build the schemas once,
 * when the module loads, and the last part of a request's address picks the one to decode with.
 * takeEvent checks address and headers, lets readEvent decode the base64 key and value, and then
 * compares the key with the store. Requests to other addresses get undefined, so that the next
 * operation can answer them. readEvent needs no store and can also decode a message on its own.
 */
import avro from 'avsc'
import { json } from '../http.ts'
import type { Store } from '../store.ts'
import { Refusal, type SimulatedRequest, type SimulatedResponse } from '../types.ts'
import { checkHeaders } from './headers.ts'
import { settings } from './settings.ts'

type Schema = avro.schema.DefinedType
/**
 * Avro writes the position of the chosen type before the value, so null is 0 and the other type 1.
 * Swapping them would misread messages from a sender that keeps this order.
 */
type Maybe = ['null', Schema]

/**
 * Avro's binary form has no field names, so the order of the keys is part of the format: moving a
 * field makes the decoder read the wrong bytes. Record names must be unique within one schema, but
 * each call of forSchema starts anew, so both topics can have a Metadata.
 */
const record = (name: string, fields: Record<string, Schema | Maybe>): Schema => ({
  type: 'record',
  name,
  fields: Object.entries(fields).map(([name, type]) => ({ name, type: type as Schema })),
})
/**
 * "eventId eventType" becomes { eventId: 'string', eventType: 'string' }. Names are parted by
 * exactly one space, as a second one would add a field without a name. Spreading the result keeps
 * the order of the names.
 */
const texts = (names: string) => Object.fromEntries(names.split(' ').map((name) => [name, 'string']))
const maybe = (type: Schema): Maybe => ['null', type]
const maybeTexts = (names: string) =>
  Object.fromEntries(names.split(' ').map((name) => [name, maybe('string')]))
const array = (items: Schema): Schema => ({ type: 'array', items })

/**
 * All topics share this form of key. The store number is an int here, not a text as in Store.
 */
const storeKey = avro.Type.forSchema(record('Store', { countryCode: 'string', storeNumber: 'int' }))

/** The schema of each topic's events. */
const topics: Record<string, avro.Type> = {
  'kv.oru.item.events': avro.Type.forSchema(
    record('Message', {
      payloads: array(
        record('PayLoad', {
          actionType: { type: 'enum', name: 'ActionType', symbols: ['scan', 'search'] },
          scannedValue: maybe('string'),
          ...texts('eventId eventTimestamp'),
          aisleLocation: maybe(record('AisleLocation', { sectionId: 'int', ...texts('aisle zone section') })),
        }),
      ),
      metadata: record('Metadata', {
        ...texts('application entityType messageId messageTimestamp version'),
        storeNumber: 'int',
        ...texts('countryCode storeType taskId eventName userId deviceId deviceType'),
      }),
    }),
  ),
  'kv.oru.sectionwork.data': avro.Type.forSchema(
    record('SectionWorkEvent', {
      metadata: record('Metadata', {
        ...texts('eventId eventType'),
        eventTime: 'long',
        countryCode: 'string',
        storeNumber: 'int',
        ...texts('context userId deviceId deviceType eventTimeOffset'),
      }),
      contextData: record('UIContextData', {
        appName: 'string',
        ...maybeTexts('deviceManufacturer deviceModel deviceOs deviceOsVersion screenState'),
        ...maybeTexts('componentVersion sessionId'),
      }),
      data: array(
        record('SectionWorkData', {
          payloadTime: 'long',
          payloadId: 'string',
          aisleLocation: maybe('string'),
          modulars: maybe(array(record('Modulars', { modCatSec: 'string', modPlanId: 'long' }))),
          modDeptNumbers: maybe(array('int')),
          item: maybe(
            record('Item', {
              upc: 'string',
              itemNumber: 'long',
              oldQuantity: 'double',
              newQuantity: 'double',
            }),
          ),
          isImpromptuAudit: 'boolean',
          actionPerformed: record('ActionPerformed', texts('action inputSource')),
          source: 'string',
          serviceLogging: maybe(
            array(
              record('ServiceLogging', {
                serviceName: 'string',
                success: 'boolean',
                statusCode: 'int',
                statusDesc: 'string',
                serviceTimeTaken: 'long',
              }),
            ),
          ),
        }),
      ),
    }),
  ),
}

/** Takes events as the event stream does: one in each request, with the store as its key. */
export function takeEvent(request: SimulatedRequest, store: Store): SimulatedResponse | undefined {
  const address = `${settings.services.OruCloudEvents}topics/`
  // This comes before the checks, because a refusal would end the search for an operation that
  // fits.
  if (!request.url.startsWith(address)) return
  // The values are compared as a whole, so even an added charset is refused.
  checkHeaders(request, {
    'content-type': 'application/vnd.kafka.binary.v2+json',
    'accept-type': 'application/vnd.kafka.json.v2+json',
  })
  const { key, event } = readEvent(request)
  // The site is a text and may have leading zeros: "01234" becomes 1234, which equals the decoded
  // int.
  if (key.countryCode !== store.country || key.storeNumber !== Number(store.site))
    throw new Refusal(`The key is that of store ${key.storeNumber} in ${key.countryCode}`)
  // The reply holds the decoded event, so that the bench and the journeys can read it.
  return json({ offsets: [{ partition: 0, offset: 0 }], event })
}

/** Decodes the key and the event of a request to the stream. */
export function readEvent({ url, body }: Pick<SimulatedRequest, 'url' | 'body'>) {
  // An address that ends in topics/kv.oru.item.events gives kv.oru.item.events.
  const type = topics[url.split('/').pop()!]
  if (!type) throw new Refusal(`There is no topic at ${url}`, 404)
  const { records } = JSON.parse(body) as { records?: { key: string; value: string }[] }
  // A missing list is refused as well, since its length is undefined. The line below relies on
  // there being one record.
  if (records?.length !== 1) throw new Refusal('A message holds one record', 422)
  const [{ key, value }] = records as [{ key: string; value: string }]
  // fromBuffer throws if the bytes end too early or some are left over. Key and event share this
  // block, so either one leads to status 422.
  try {
    return {
      key: storeKey.fromBuffer(Buffer.from(key, 'base64')),
      event: type.fromBuffer(Buffer.from(value, 'base64')),
    }
  } catch (error) {
    throw new Refusal(`The record is no event of this topic: ${(error as Error).message}`, 422)
  }
}
