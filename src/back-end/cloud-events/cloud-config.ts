import { toBase64 } from '../transport/encryption'
import { encode } from './avro'
import { AvroSchemaProvider, type EventOf } from './schemas'

export type TopicType = 'ItemEvents' | 'SectionWorkEvents'

const topics: Record<TopicType, string> = {
  ItemEvents: 'topics/kv.oru.item.events',
  SectionWorkEvents: 'topics/kv.oru.sectionwork.data',
}

/** How the event stream takes its messages. Each has a single event, under the key of its store. */
export const OruCloudConfigService = {
  getKafkaTopic: (type: TopicType) => topics[type],

  getMessageHeader: () => ({
    'Content-Type': 'application/vnd.kafka.binary.v2+json',
    'Accept-Type': 'application/vnd.kafka.json.v2+json',
  }),

  /** What cannot be encoded goes as it is, so that the stream's refusal is told. */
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
