import { kvBarcodeScanner, listenToScanner } from './kv-barcode-scanner'
import { kvSSO, watchForOtherUsers } from './kv-sso'
import { native } from './native'

/** Starts the bridges of the plugins that this device has, and hands them over under their page-wide names. */
export function loadPlugins(): Pick<Window, 'kvBarcodeScanner' | 'kvSSO'> {
  const services = native()?.services ?? []
  const hasScanner = services.includes('KVBarcodeScanner')
  const hasSignOn = services.includes('KV-SSO')
  if (hasScanner) listenToScanner()
  if (hasSignOn) watchForOtherUsers()
  return { ...(hasScanner && { kvBarcodeScanner }), ...(hasSignOn && { kvSSO }) }
}
