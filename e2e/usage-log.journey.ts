/*
 * Starts the app and polls the simulator's collector requests until the sorted service names in
 * their records match the expected two.
 */
import { expect, test } from './journey'

test('the usage log names the back-end calls of a start', async ({ app, simulator }) => {
  await app.start()
  const calls = async () => {
    const records = (await simulator.requests('collector')).map(({ body }) => JSON.parse(body).event)
    return records.flatMap(({ services = [] }) => services.map(({ name }: { name: string }) => name)).sort()
  }
  await expect.poll(calls).toEqual(['AppConfig', 'CheckClockinStatus'])
})
