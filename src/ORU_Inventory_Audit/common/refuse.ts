import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

/** What a scan cannot do is heard and read. Some texts end with what was scanned. */
export function refuse(key: TextKey, scanned = '', duration = 3000): undefined {
  $audio.error()
  $kvToastr.error(text(key) + scanned, duration)
}

/** The same for what must be read before the associate goes on. */
export function refuseInPopup(key: TextKey) {
  $audio.error()
  return $kvBasicPopup.show({ msg: text(key) })
}
