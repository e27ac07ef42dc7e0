import { userAgent } from './web-view'

const isIPhone = onceFound('iPhone')
const isIPad = onceFound('iPad')
export const isIOS = () => isIPhone() || isIPad()
/** Whether the app runs on a store scanner. */
export const isMC40 = onceFound('MC40')

function onceFound(name: string) {
  let found: boolean | undefined
  return () => (found ??= userAgent().includes(name))
}
