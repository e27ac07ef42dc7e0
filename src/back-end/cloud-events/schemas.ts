/*
 * Describes the cloud events as Avro records and hands them out by name. Small pieces such as
 * `metadata`, `device` and `work` are shared by the current and the next format of section work,
 * so a change to one of them alters both. `AvroSchemaProvider` looks a name up in `schemas`, and
 * `EventOf` derives the event's type from the same table. `SectionWorkSchemaProvider` hands out
 * the next format instead.
 */
import { array, boolean, double, int, long, nullable, oneOf, or, record, string, type Avro } from './avro'

/**
 * The format of the events. The readers of the stream rely on it: neither the order of the fields nor their types may
 * change.
 */

const text = or(string, '')

const store = record({ countryCode: string, storeNumber: int })

/**
 * Here `aisleLocation` is a record, while `sectionWorkEvents` has a plain string under the same
 * name. The two can't share a definition.
 */
const itemEvents = record({
  payloads: array(
    record({
      actionType: oneOf('scan', 'search'),
      scannedValue: nullable(string),
      eventId: text,
      eventTimestamp: text,
      aisleLocation: nullable(record({ sectionId: or(int, 0), aisle: text, zone: text, section: text })),
    }),
  ),
  metadata: record({
    application: text,
    entityType: text,
    messageId: text,
    messageTimestamp: text,
    version: text,
    storeNumber: or(int, 0),
    countryCode: text,
    storeType: text,
    taskId: text,
    eventName: text,
    userId: text,
    deviceId: text,
    deviceType: text,
  }),
})

const metadata = record({
  eventId: string,
  eventType: string,
  eventTime: long,
  countryCode: string,
  storeNumber: int,
  context: text,
  userId: text,
  deviceId: text,
  deviceType: text,
  eventTimeOffset: or(string, '00:00'),
})

/**
 * A plain object, not a record: it is spread, so its fields lie directly in `contextData`, in this
 * order.
 */
const device = {
  appName: string,
  deviceManufacturer: nullable(string),
  deviceModel: nullable(string),
  deviceOs: nullable(string),
  deviceOsVersion: nullable(string),
}
/**
 * Kept apart from `device` because the current format has `screenState` between the two, and the
 * next one doesn't.
 */
const component = { componentVersion: nullable(string), sessionId: nullable(string) }

const modulars = nullable(array(record({ modCatSec: text, modPlanId: or(long, 0) })))
/**
 * Spread after the fields that differ between the formats. A field added here would shift
 * `screenState`, which follows it in the next format.
 */
const work = {
  item: nullable(
    record({ upc: text, itemNumber: or(long, 0), oldQuantity: or(double, 0), newQuantity: or(double, 0) }),
  ),
  isImpromptuAudit: or(boolean, false),
  actionPerformed: record({ action: string, inputSource: string }),
  source: or(string, 'none'),
  serviceLogging: nullable(
    array(
      record({
        serviceName: text,
        success: or(boolean, false),
        statusCode: or(int, 200),
        statusDesc: text,
        serviceTimeTaken: or(long, 0),
      }),
    ),
  ),
}

const sectionWorkEvents = record({
  metadata,
  contextData: record({ ...device, screenState: nullable(string), ...component }),
  data: array(
    record({
      payloadTime: long,
      payloadId: text,
      aisleLocation: nullable(string),
      modulars,
      modDeptNumbers: nullable(array(int)),
      ...work,
    }),
  ),
})

const schemas = { KeyValue: store, ItemEvents: itemEvents, SectionWorkEvents: sectionWorkEvents }

/** The content of an event of this type. */
export type EventOf<Name extends keyof typeof schemas> =
  (typeof schemas)[Name] extends Avro<infer Event> ? Event : never

export const AvroSchemaProvider = {
  // The cast ties the result to the name, so that a caller who asks for `ItemEvents` gets the type
  // of just those events.
  getAvroSchemaType: <Name extends keyof typeof schemas>(name: Name) => schemas[name] as Avro<EventOf<Name>>,
}

/** The next version of section work's events. The app doesn't send it yet. */
const nextSectionWorkEvents = record({
  metadata,
  contextData: record({ ...device, ...component }),
  data: array(
    record({
      payloadTime: long,
      payloadId: text,
      aisleLocation: nullable(record({ sectionId: or(int, 0), zone: text, aisle: text, section: text })),
      modulars,
      modDeptNumbers: nullable(array(int)),
      printer: nullable(
        record({
          macAddress: text,
          labelDesc: text,
          labelType: string,
          labelQty: or(int, 0),
          isAutoPrint: or(boolean, false),
        }),
      ),
      ...work,
      screenState: nullable(string),
    }),
  ),
})

/**
 * Takes the same name as the current format, so the choice of provider decides which format a
 * caller gets.
 */
export const SectionWorkSchemaProvider = {
  getAvroSchemaType: (_: 'SectionWorkEvents') => nextSectionWorkEvents,
}
