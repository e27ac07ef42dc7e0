import { attempt } from './attempt'
import { isHalyard, triggerHalyard } from './host-container'
import { native, type NativeContainer } from './native'

/** The app's two sounds. */
export const $audio = {
  notify: () => play('beep_notify.mp3'),
  error: () => play('beep_error.mp3'),
}

function play(file: string) {
  const container = native()
  const name = container ? file : `audio/${file}`
  if (isHalyard()) triggerHalyard('playSound', `/resources/ORU_Mobile/${name}`)
  else if (container?.media) attempt(`play ${name}`, () => playFromPackage(container, name))
  else console.log(`not running in halyard; ${name} not played`)
}

function playFromPackage({ device, media }: NativeContainer, name: string) {
  // Android needs the whole path within the package, other platforms the path from the folder of the page.
  const root = device?.platform?.toLowerCase() === 'android' ? 'file:///android_asset/www/' : ''
  media!.play(
    `${root}ORU_Mobile/audio/${name}`,
    () => console.log('played', name),
    (error) => console.log('not played', name, error),
  )
}
