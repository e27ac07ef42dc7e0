/*
 * These tests send events through the service and read back what the simulated back end received.
 * The service returns before a request goes out, so the tests poll with `vi.waitFor` instead of
 * awaiting a result. Its module state, which holds the on/off decision and the bundle of waiting
 * events, lasts from one test to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { backEnd, enterStore } from '@/tests/test-kit'
import { readEvent } from '../../../simulator/back-end/event-stream'
import { OruCloudEventsServicePublic, type SectionWorkData } from './oru-cloud-events'

/**
 * Taking the methods off the object works because neither of them uses `this`.
 */
const { sendEvents, sendItemEvents } = OruCloudEventsServicePublic
const SECTION_WORK = 'topics/kv.oru.sectionwork.data'

/** The app decides only once per run whether it sends events. The first test starts without a store configuration. */
beforeEach(() => enterStore({ site: '00100', features: ['@UA-CLOUD-EVENTS'] }))

const source = () => ({
  user: backEnd.user,
  eventType: 'sectionWork',
  context: 'Section Work',
  componentVersion: '2.2.4',
})
/**
 * Builds the smallest payload the tests need. The action name doubles as a label by which a test
 * recognises its event.
 */
const done = (action: string): SectionWorkData => ({
  payloadTime: 1_800_000_000_000,
  actionPerformed: { action, inputSource: 'CLICKED' },
})
const received = (topic: string) => backEnd.sent(topic).map((request) => readEvent(request).event)

test('no event is sent before the store’s configuration has loaded', () => {
  // This test has to run first: once the service has read the flags with a configuration present,
  // it keeps the answer and never looks again. LOST is dropped, not queued, so the expected list
  // holds FOUND alone.
  const config = appCache().get('AppConfig')
  appCache().remove('AppConfig')
  sendEvents(source(), done('LOST'), true)
  appCache().add('AppConfig', config)
  sendEvents(source(), done('FOUND'), true)
  return vi.waitFor(() =>
    expect(received(SECTION_WORK)).toMatchObject([{ data: [{ actionPerformed: { action: 'FOUND' } }] }]),
  )
})

test('an event names the store, the device and the action', async () => {
  // The empty model and the absent version are told apart below: the first stays an empty string,
  // the second arrives as null.
  const device = { serial: 'S1', manufacturer: 'Ferrow', model: '', platform: 'Android' }
  window.nativeContainer = { device } as Window['nativeContainer']
  const item = { upc: '7', itemNumber: 1_234_500_003, oldQuantity: -2.5, newQuantity: 300 }
  sendEvents(source(), { ...done('ITEM'), item, modDeptNumbers: [7, -1], aisleLocation: 'Ä1-1' }, true)
  await vi.waitFor(() => expect(backEnd.sent(SECTION_WORK)).toHaveLength(1))
  const [request] = backEnd.sent(SECTION_WORK)
  const { key } = JSON.parse(request!.body).records[0]
  expect([...Buffer.from(key, 'base64')]).toEqual([0x04, 0x55, 0x53, 0xc8, 0x01])
  expect(readEvent(request!).event).toMatchObject({
    metadata: { storeNumber: 100, deviceId: 'S1', eventTimeOffset: expect.stringMatching(/^[+-]\d\d:\d\d$/) },
    contextData: { deviceManufacturer: 'Ferrow', deviceModel: '', deviceOsVersion: null, sessionId: null },
    data: [
      {
        payloadTime: 1_800_000_000_000,
        aisleLocation: 'Ä1-1',
        modDeptNumbers: [7, -1],
        item,
        modulars: null,
        source: 'none',
        serviceLogging: null,
      },
    ],
  })
})

test('events that are not urgent are sent together after a pause', async () => {
  // With a pause of 2000 ms, ONE alone would go out at 2000. TWO arrives at 1900 and restarts the
  // pause, so the bundle leaves at 3900, just after URGENT at 3800.
  vi.useFakeTimers()
  sendEvents(source(), done('ONE'))
  vi.advanceTimersByTime(1900)
  sendEvents({ ...source(), sessionId: 'last' }, done('TWO'))
  vi.advanceTimersByTime(1900)
  sendEvents(source(), done('URGENT'), true)
  vi.advanceTimersByTime(100)
  vi.useRealTimers()
  await vi.waitFor(() => expect(backEnd.sent(SECTION_WORK)).toHaveLength(2))
  const actions = ({ data }: any) => data.map((one: SectionWorkData) => one.actionPerformed.action)
  // An urgent event overtakes the waiting ones and doesn't flush them.
  expect(received(SECTION_WORK).map(actions)).toEqual([['URGENT'], ['ONE', 'TWO']])
  // A bundle is sent with the source of its last event, so the session of TWO covers ONE as well.
  expect(received(SECTION_WORK)[1].contextData.sessionId).toBe('last')
})

test('a refused event is reported to the log collector only', async () => {
  backEnd.spoilNext({ status: 503 })
  sendEvents(source(), done('LOST'), true)
  await vi.waitFor(() =>
    expect(backEnd.logged.map(({ body }) => JSON.parse(body).event)).toContainEqual({
      status: 503,
      statusText: '',
      url: `https://events.korvo.test/${SECTION_WORK}`,
      label: 'kafkaLogging',
      topicType: SECTION_WORK,
    }),
  )
})

test('the event of a scanned item names the section', async () => {
  const scan = {
    user: backEnd.user,
    entityType: 'SectionWork',
    actionType: 'scan',
    eventId: '2',
    eventName: 'scanOuts',
  } as const
  // The numeric UPC arrives as a string. Without a section the location is null, and the second
  // call shows the reverse case.
  sendItemEvents({ ...scan, upc: 123 })
  const section = { sectionId: '40001', zoneName: 'A', aisleName: '1', sectionName: '2' }
  sendItemEvents({ ...scan, section })
  await vi.waitFor(() => expect(backEnd.sent('topics/kv.oru.item.events')).toHaveLength(2))
  expect(received('topics/kv.oru.item.events').map(({ payloads }) => payloads[0])).toMatchObject([
    { actionType: 'scan', scannedValue: '123', aisleLocation: null },
    { scannedValue: null, aisleLocation: { sectionId: 40001, zone: 'A', aisle: '1', section: '2' } },
  ])
})
