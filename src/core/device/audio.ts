import { isHalyard, triggerHalyard } from './host-container'
import { native } from './native'

/** The app's two sounds. */
export const $audio = {
  notify: () => play('beep_notify.mp3'),
  error: () => play('beep_error.mp3'),
}

function play(file: string) {
  const container = native()
  const name = container ? file : `audio/${file}`
  if (isHalyard()) {
    triggerHalyard('playSound', `/resources/ORU_Mobile/${name}`)
  } else if (container?.media) {
    // Android needs the whole path within the package, other platforms the path from the folder of the page.
    const root = container.device?.platform.toLowerCase() === 'android' ? 'file:///android_asset/www/' : ''
    container.media.play(
      `${root}ORU_Mobile/audio/${name}`,
      () => console.log('played', name),
      (error) => console.log('not played', name, error),
    )
  } else {
    console.log(`not running in halyard; ${name} not played`)
  }
}
