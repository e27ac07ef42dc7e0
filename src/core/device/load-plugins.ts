import { kvBarcodeScanner, listenToScanner } from './kv-barcode-scanner'
import { kvSSO, watchForOtherUsers } from './kv-sso'
import { native } from './native'

/** Starts the plugins that this device has. Returns them under the names that they get on `window`. */
export function loadPlugins(): Pick<Window, 'kvBarcodeScanner' | 'kvSSO'> {
  const services = native()?.services ?? []
  const hasScanner = services.includes('KVBarcodeScanner')
  const hasSignOn = services.includes('KV-SSO')
  if (hasScanner) listenToScanner()
  if (hasSignOn) watchForOtherUsers()
  return { ...(hasScanner && { kvBarcodeScanner }), ...(hasSignOn && { kvSSO }) }
}
