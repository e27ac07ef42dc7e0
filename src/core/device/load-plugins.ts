import { kvBarcodeScanner, listenToScanner } from './kv-barcode-scanner'
import { kvSSO, watchForOtherUsers } from './kv-sso'
import { native } from './native'

/**
 * Starts the plugins that this device has. Returns them under the names that they get on `window`. A plugin that the
 * container has published there itself is taken as it is.
 */
export function loadPlugins(): Pick<Window, 'kvBarcodeScanner' | 'kvSSO'> {
  const listed = native()?.services
  const services = Array.isArray(listed) ? listed : []
  const hasScanner = !window.kvBarcodeScanner && services.includes('KVBarcodeScanner')
  const hasSignOn = !window.kvSSO && services.includes('KV-SSO')
  if (hasScanner) listenToScanner()
  if (hasSignOn) watchForOtherUsers()
  return { ...(hasScanner && { kvBarcodeScanner }), ...(hasSignOn && { kvSSO }) }
}
