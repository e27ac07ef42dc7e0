/*
 * Sends a SOAP request written by hand through answer, to show that the back end judges its
 * meaning and not its spelling. One valid request is the base of all tests. Each refusal changes
 * one thing in it, so the error must come from that change. Each call gets a new store, so no test
 * depends on another.
 */
import { expect, test } from 'vitest'
import { newStore } from '../store.ts'
import type { SimulatedRequest } from '../types.ts'
import { answer } from './index.ts'
import { settings } from './settings.ts'

const { inventory } = settings.accounts
const base = settings.soapNamespace
/**
 * The prefixes are chosen freely, and namespaces are declared on different elements. a:Id even
 * stands before the declaration of its prefix, which XML allows within one tag.
 */
const envelope = `<e:Envelope xmlns:e="http://schemas.xmlsoap.org/soap/envelope/" xmlns:o="${base}/StoreSystems/StoreServices/datatypes/AppConfigService/1.0/">
  <e:Header xmlns:s="http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss-wssecurity-secext-1.0.xsd">
    <s:Security><s:UsernameToken a:Id="SecurityToken-${settings.soapTokenId}" xmlns:a="http://www.w3.org/2005/08/addressing">
      <s:Username>${inventory.name}</s:Username>
      <s:Password s:Type="http://docs.oasis-open.org/wss/2004/01/oasis-200401-wss-username-token-profile-1.0#PasswordText">${inventory.password}</s:Password>
    </s:UsernameToken></s:Security>
  </e:Header>
  <e:Body><o:appConfigService>
    <o:input><o:userId>x</o:userId><o:languageCode>101</o:languageCode><o:store><o:site>1234</o:site><o:country>US</o:country></o:store></o:input>
    <o:appInfo><o:appName>APP-ORU</o:appName><o:appVersion>1</o:appVersion></o:appInfo>
  </o:appConfigService></e:Body></e:Envelope>`

/**
 * The host has site 1234 as s01234, as inStoreServer builds it; with another host, answer would
 * return silence before any operation ran. Header names are in lower case, because checkHeaders
 * looks them up so.
 */
const request: SimulatedRequest = {
  method: 'POST',
  url: `https://isp.s01234.us.${settings.storeDomain}:60402/services/mobility/AppConfigService`,
  headers: {
    'content-type': 'text/xml',
    soapaction: `${base}/StoreSystems/StoreServices/wsdl/AppConfigService/1.0//soap11/AppConfigService/AppConfigService`,
  },
  body: envelope,
}

/**
 * A text replaces its first occurrence, a pattern with the g flag all of them. If nothing is
 * found, the envelope stays valid and the refusal test fails.
 */
const withBody = (found: string | RegExp, replacement: string) => ({
  body: envelope.replace(found, replacement),
})

test('a request written by another library is served', async () => {
  expect((await answer(request, newStore())).body).toContain('<AppLogLevel>INFO</AppLogLevel>')
})

// The pattern tells which check refused the request. With site 99 in the body, for example, the
// address still fits, and the error says "This is store 1234 in US, not 99 in US".
test.each<[string, Partial<SimulatedRequest>, RegExp]>([
  ['another action', { headers: { ...request.headers, soapaction: '' } }, /SOAPAction/],
  ['text that is no XML', withBody('</o:input>', ''), /no XML/],
  ['an undeclared prefix', withBody('xmlns:o=', 'xmlns:x='), /no XML/],
  ['another password', withBody(inventory.password, 'guess'), /account/],
  ['another namespace', withBody('AppConfigService/1.0/', 'AppConfig/1.0/'), /namespace/],
  ['an unqualified field', withBody(/<(\/?)o:appName>/g, '<$1appName>'), /namespace/],
  ['a missing field', withBody(/<o:appVersion>.*<\/o:appVersion>/, ''), /lacks appVersion/],
  ['an unknown field', withBody('<o:appName>', '<o:app/><o:appName>'), /lacks appName|may not hold/],
  ['another store', withBody('>1234<', '>99<'), /store 1234/],
])('%s is refused', async (_, change, reason) => {
  // A change replaces the headers as a whole, so the first case has to repeat the others.
  await expect(answer({ ...request, ...change }, newStore())).rejects.toThrow(reason)
})

test('a personal device does not reach the store’s server', async () => {
  // Silence is a reply with status 0 and not an error, so the promise resolves.
  expect((await answer(request, { ...newStore(), device: 'personal' })).status).toBe(0)
})
