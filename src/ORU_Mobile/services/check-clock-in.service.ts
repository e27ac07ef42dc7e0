import type { AppConfigResult } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { AssociateServicesPublic } from '@/ORU_SOAPClient/services/associate.service.public'
import { LoggingServices, type LoggingSession } from '@/ORU_SOAPClient/services/logging.service.public'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import { readXml } from '@/ORU_SOAPClient/transport/read-xml'
import { $kvModal, type Modal, type ModalOptions } from '@/ORU_Widgets_Components/components/modal/kv-modal'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { appScope } from '../core/app-scope'
import { markup } from '../core/markup'
import { text } from '../core/text'
import { exitHalyard } from '../landing-page/start-up.service'
import { $oruLoading } from './custom-loading.service'

type LoadData = (config: AppConfigResult) => void
type Side<Answer> = { answer: Answer } | { failure: unknown }

/** One start: the two answers it waits for, and who goes on with them. A newer start makes it void. */
interface Cycle {
  loadData: LoadData
  /** Hears that the associate did not want to wait. */
  cancelled: () => void
  clockStatus?: Side<string>
  config?: Side<AppConfigResult>
}

const RECHECK_MS = 300000
const CLOSES_BY_ITSELF_MS = 15000
const TOAST_MS = 5000
const CLOCKED_IN = '<HTML><BODY>1</BODY></HTML>'
const MOST_FAILURES = 3

let cycle: Cycle | undefined
let clockedInInterval: number | undefined
/** What the associate is told of the check. It may end by leaving the app. */
let message: Modal | undefined
/** Failed checks since the associate last left the app. */
let count = 0

/** Is the associate clocked in, and what is the store's configuration? */
export const CheckClockInService = {
  start(loadData: LoadData, cancelled = () => {}) {
    CheckClockInService.stop()
    const mine: Cycle = (cycle = { loadData, cancelled })
    $oruLoading.show()
    const session = LoggingServices.StartSession()
    if (mustBeClockedIn()) {
      void checkClockinStatus(mine, session, true)
      setupClockedInInterval(mine)
    } else {
      mine.clockStatus = { answer: CLOCKED_IN }
    }
    void fetchConfiguration(mine, session)
  },

  /** Ends the check of the associate who leaves: its answers and its messages are not for the next one. */
  stop() {
    stopRecheck()
    cycle = undefined
    message?.cleanup()
  },

  tellLoadFailure() {
    tell({
      title: text('errText'),
      content: text('errLoadApplication'),
      leftBtnAction: exitApplication,
    })
  },
}

function stopRecheck() {
  window.clearInterval(clockedInInterval)
  clockedInInterval = undefined
}

function tell(options: ModalOptions) {
  message = $kvModal.start(options)
}

const mustBeClockedIn = () =>
  !appScope.international && ['store', 'club'].includes(user.getUser().domain.toLowerCase())

async function checkClockinStatus(mine: Cycle, session: LoggingSession, isFirstTime = false) {
  mine.clockStatus = await settle(
    session.callService(AssociateServicesPublic.CheckClockinStatus, { user: user.getUser() }),
  )
  processResponses(mine, session, isFirstTime)
}

/** A store's own server answers on its devices only; whoever needs the gateway holds a personal device. */
async function fetchConfiguration(mine: Cycle, session: LoggingSession) {
  const ask = (internal: boolean) =>
    settle(
      session.callService(StoreServicesPublic.AppConfig, {
        user: user.getUser(),
        appVersion: appScope.appVersion,
        internal,
      }),
    )
  appScope.isBYOD = undefined
  let side = await ask(true)
  if (mine !== cycle) return
  if (hasFeatures(side)) {
    appScope.isBYOD = false
  } else {
    side = await ask(false)
    if (mine !== cycle) return
    if (hasFeatures(side)) appScope.isBYOD = true
    else if ('answer' in side) side = { failure: { desc: 'No features to display' } }
  }
  mine.config = side
  processResponses(mine, session, true)
}

const hasFeatures = (side: Side<AppConfigResult>) => 'answer' in side && Array.isArray(side.answer.features)

/** Goes on once both sides have answered, in whichever order. */
function processResponses(mine: Cycle, session: LoggingSession, isFirstTime: boolean) {
  const { clockStatus, config } = mine
  if (mine !== cycle || !clockStatus || !config) return
  // Only the start raised the overlay; a later check must not end the wait of another screen.
  if (isFirstTime) $oruLoading.hide()
  if ('failure' in config) {
    stopRecheck()
    if (wasCancelled(config.failure)) return mine.cancelled()
    CheckClockInService.tellLoadFailure()
    log(session, 'N/A', 'N/A')
    return
  }
  let isClockedIn: boolean | 'N/A' = 'N/A'
  if ('failure' in clockStatus) {
    stopRecheck()
    if (wasCancelled(clockStatus.failure)) return mine.cancelled()
    tellUnknownStatus(mine)
  } else {
    isClockedIn = readsAsClockedIn(clockStatus.answer)
    if (!isClockedIn) tellToClockIn()
    if (isFirstTime && appScope.isBYOD) $kvToastr.success(text('errBYODDevice'), TOAST_MS)
  }
  if (isFirstTime) mine.loadData(config.answer)
  log(session, isClockedIn, appScope.isBYOD)
}

/** The status is a page of markup. It is read, never shown. */
const readsAsClockedIn = (reply: string) => Number(readXml(reply)?.BODY) === 1

function tellToClockIn() {
  stopRecheck()
  tell({
    title: text('errNotClockedInTitle'),
    content: text('errNotClockedInDesc'),
    leftBtnAction: exitApplication,
    autoCloseTimeout: CLOSES_BY_ITSELF_MS,
    autoCloseAction: exitApplication,
  })
}

function tellUnknownStatus(mine: Cycle) {
  count++
  const content =
    count > MOST_FAILURES
      ? markup`${text('errRetryLimitReached')}<br><br>${text('errContactFieldSupport')}`
      : text('errUnableToVerifyClockIn')
  tell({
    title: text('errSystem'),
    content,
    hasTwoButtons: true,
    leftBtnText: text('exitText').toUpperCase(),
    leftBtnAction: exitApplication,
    rightBtnText: text('retry').toUpperCase(),
    rightBtnAction: () => tryAgain(mine),
    autoCloseTimeout: CLOSES_BY_ITSELF_MS,
    autoCloseAction: exitApplication,
  })
}

function tryAgain(mine: Cycle) {
  mine.clockStatus = undefined
  void checkClockinStatus(mine, LoggingServices.StartSession())
  setupClockedInInterval(mine)
}

function setupClockedInInterval(mine: Cycle) {
  stopRecheck()
  clockedInInterval = window.setInterval(
    () => void checkClockinStatus(mine, LoggingServices.StartSession()),
    RECHECK_MS,
  )
}

function exitApplication() {
  exitHalyard()
  count = 0
}

function log(session: LoggingSession, isClockedIn: boolean | 'N/A', isBYOD: boolean | undefined | 'N/A') {
  LoggingServices.LogEvent(
    { appSection: 'Landing Page', version: appScope.appVersion, isClockedIn, isBYOD },
    session,
  )
}

async function settle<Answer>(call: Promise<Answer>): Promise<Side<Answer>> {
  try {
    return { answer: await call }
  } catch (failure) {
    return { failure }
  }
}
