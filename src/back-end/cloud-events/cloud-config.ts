import { toBase64 } from '../transport/encryption'
import { encode } from './avro'
import { AvroSchemaProvider, type EventOf } from './schemas'

export type TopicType = 'ItemEvents' | 'SectionWorkEvents'

const topics: Record<TopicType, string> = {
  ItemEvents: 'topics/kv.oru.item.events',
  SectionWorkEvents: 'topics/kv.oru.sectionwork.data',
}

/** How messages to the event stream are built. Each message holds one event, and the store is its key. */
export const OruCloudConfigService = {
  getKafkaTopic: (type: TopicType) => topics[type],

  getMessageHeader: () => ({
    'Content-Type': 'application/vnd.kafka.binary.v2+json',
    'Accept-Type': 'application/vnd.kafka.json.v2+json',
  }),

  /** An event that can't be encoded is sent unencoded. The stream refuses it, and the refusal gets into the log. */
  getMessageBody<Type extends TopicType>(event: EventOf<Type>, type: Type, key: EventOf<'KeyValue'>) {
    const { getAvroSchemaType } = AvroSchemaProvider
    try {
      const value = toBase64(encode(getAvroSchemaType(type), event))
      return { records: [{ value, key: toBase64(encode(getAvroSchemaType('KeyValue'), key)) }] }
    } catch (error) {
      console.error('an event could not be encoded', error)
      return event
    }
  },
}
