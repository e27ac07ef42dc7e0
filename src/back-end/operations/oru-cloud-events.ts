import dayjs from 'dayjs'
import { v1 as newId } from 'uuid'
import { appConfig, isFlagTrue } from '@/core/app-config'
import { deviceDetails } from '@/core/device/native'
import type { UserDetails } from '@/core/user'
import { OruCloudService } from '../cloud-events/cloud'
import type { TopicType } from '../cloud-events/cloud-config'
import type { EventOf } from '../cloud-events/schemas'

interface ItemEventOptions {
  user: UserDetails
  upc?: string | number
  /** The kind of work, such as "SectionWork". */
  entityType: string
  actionType: 'scan' | 'search'
  eventId: string
  eventName: string
  /** The section that the associate is working. */
  section?: { sectionId: string; zoneName: string; aisleName: string; sectionName: string }
}

type SectionWorkEvent = EventOf<'SectionWorkEvents'>
export type SectionWorkData = SectionWorkEvent['data'][number]

interface SectionWorkSource {
  user: UserDetails
  eventType: string
  context: string
  /** The version of the feature, and the id of the work on one section. */
  componentVersion: string
  sessionId?: string
  screenState?: string
}

const QUIET_MS = 2000

/** Whether the store wants events. Undefined until the store's configuration has loaded. */
let isOn: boolean | undefined
const bundle: SectionWorkData[] = []
let timer: number | undefined

/**
 * Reports the associates' work to the chain's event stream. Callers don't wait for it, and no screen shows failures.
 */
export const OruCloudEventsServicePublic = {
  sendItemEvents({ user, upc, section, entityType, actionType, eventId, eventName }: ItemEventOptions) {
    if (!isSwitchedOn()) return
    const now = dayjs().format()
    void post('ItemEvents', user, {
      payloads: [
        {
          actionType,
          scannedValue: upc ? String(upc) : null,
          eventTimestamp: now,
          aisleLocation: section && {
            sectionId: parseInt(section.sectionId, 10),
            aisle: section.aisleName,
            zone: section.zoneName,
            section: section.sectionName,
          },
          eventId,
        },
      ],
      metadata: {
        application: 'ORU',
        entityType,
        messageId: newId(),
        messageTimestamp: now,
        version: '1.0',
        storeNumber: parseInt(user.site, 10),
        countryCode: user.country,
        storeType: 'Korvo',
        taskId: '2',
        eventName,
        userId: user.userid,
        deviceId: user.deviceId,
        deviceType: 'mobile',
      },
    })
  },

  /** Sends an urgent event at once. Other events are collected and sent together after a pause. */
  sendEvents(source: SectionWorkSource, payload: SectionWorkData, isUrgent = false) {
    if (!isSwitchedOn()) return
    if (isUrgent) return sendEventsToKafka(source, [payload])
    bundle.push(payload)
    window.clearTimeout(timer)
    timer = window.setTimeout(() => sendEventsToKafka(source, bundle.splice(0)), QUIET_MS)
  },
}

/** Returns undefined until the store's configuration has loaded. */
function isSwitchedOn() {
  if (appConfig()) isOn ??= isFlagTrue('@UA-CLOUD-EVENTS') || isFlagTrue('@UA-BYOD-CLOUD-EVENTS')
  return isOn
}

function sendEventsToKafka(
  { user, eventType, context, ...shown }: SectionWorkSource,
  data: SectionWorkData[],
) {
  const device = deviceDetails()
  void post('SectionWorkEvents', user, {
    metadata: {
      eventId: newId(),
      eventType,
      eventTime: Date.now(),
      countryCode: user.country,
      storeNumber: parseInt(user.site, 10),
      context,
      userId: user.userid,
      deviceId: device?.serial,
      deviceType: 'mobile',
      eventTimeOffset: dayjs().format('Z'),
    },
    contextData: {
      appName: 'ORU',
      deviceManufacturer: device?.manufacturer,
      deviceModel: device?.model,
      deviceOs: device?.platform,
      deviceOsVersion: device?.version,
      ...shown,
    },
    data,
  })
}

/** The code that encodes events is loaded with the first event. */
async function post<Type extends TopicType>(type: Type, user: UserDetails, event: EventOf<Type>) {
  const key = { countryCode: user.country, storeNumber: parseInt(user.site, 10) }
  const { OruCloudConfigService } = await import('../cloud-events/cloud-config')
  await OruCloudService.callService({
    urlSuffix: OruCloudConfigService.getKafkaTopic(type),
    headers: OruCloudConfigService.getMessageHeader(),
    data: OruCloudConfigService.getMessageBody(event, type, key),
  })
}
