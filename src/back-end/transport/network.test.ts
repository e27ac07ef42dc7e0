import { afterEach, expect, test, vi } from 'vitest'
import { AbortHandle } from '@/core/requests-under-way'
import { network } from './network'

afterEach(() => void vi.unstubAllGlobals())

test('cookies go to the servers that ask for them, and to no other', () => {
  const credentials: boolean[] = []
  class Request {
    withCredentials = false
    open() {}
    send() {
      credentials.push(this.withCredentials)
    }
  }
  vi.stubGlobal('XMLHttpRequest', Request)
  for (const withCookies of [true, undefined])
    void network.send({ method: 'GET', url: 'https://a.test/', headers: {}, withCookies }, new AbortHandle())
  expect(credentials).toEqual([true, false])
})
