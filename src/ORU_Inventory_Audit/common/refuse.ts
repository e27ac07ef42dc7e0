import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

/** What a scan cannot do is heard and read. Some texts end with what was scanned. */
export function refuse(key: TextKey, scanned = '', duration = 3000): undefined {
  $audio.error()
  $kvToastr.error(text(key) + scanned, duration)
}
