import { LoggingServices } from '@/ORU_SOAPClient/services/logging.service.public'
import { PrinterServicesPublic, type SignItem } from '@/ORU_SOAPClient/services/printer.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { log } from './outcome'

const LASER = '0'

/** Prints a club's signs, on its laser printer unless another is given. The caller says how it ended. */
export async function printSigns(items: SignItem[], printerMac = LASER): Promise<boolean> {
  const session = LoggingServices.StartSession()
  const signs = { items, printerMac }
  log(signs, session)
  try {
    await session.callService(PrinterServicesPublic.PrintLabelTallis, { user: user.getUser(), ...signs })
    return true
  } catch {
    return false
  }
}
