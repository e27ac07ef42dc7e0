import type { AppConfigResult } from '@/back-end/adapters/store'
import { AssociateServicesPublic } from '@/back-end/operations/associate'
import { LoggingServices, type LoggingSession } from '@/back-end/operations/logging'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { wasCancelled, wasOffline } from '@/back-end/service-error'
import { appConfig } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { markup } from '@/core/markup'
import { topLayer } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import { $kvModal, type Modal, type ModalOptions } from '@/kit/dialogs/modal'
import { readsAsClockedIn } from './clock-status'

/** Why the app can't start, as the key of the text that says so. */
export type Trouble = 'startCancelled' | 'errLoadApplication' | 'noConnection' | 'nobodySignedIn' | 'noSignOn'

/** The sign-in to which a clock-in check belongs. */
interface SignIn {
  isOver: () => boolean
  exit: Exit
}

/** Takes the associate out of the app. Resolves to true once they have left. */
type Exit = () => Promise<boolean>

type Side<Answer> = { answer: Answer; failure?: undefined } | { answer?: undefined; failure: unknown }

const RECHECK_MS = 300000
const CLOSES_BY_ITSELF_MS = 15000
const TOAST_MS = 5000
const CLOCKED_IN: Side<string> = { answer: '<HTML><BODY>1</BODY></HTML>' }
const MOST_FAILURES = 3

let clockedInInterval: number | undefined
/** The current message about the clock-in. It may close by itself, and then takes the associate out of the app. */
let message: Modal | undefined
/** Failed checks since the associate last left the app. */
let failedChecks = 0

/** Loads the store's configuration at sign-in, and checks that the associate is clocked in. */
export const CheckClockInService = {
  /**
   * Returns the configuration, or the reason why there is none. From then on it checks the clock-in every five
   * minutes until the associate leaves.
   */
  async start(signIn: SignIn): Promise<AppConfigResult | Trouble | undefined> {
    const { isOver } = signIn
    CheckClockInService.stop()
    $oruLoading.show()
    const session = LoggingServices.StartSession()
    const isChecked = mustBeClockedIn()
    if (isChecked) setupClockedInInterval(signIn)
    const [config, clockStatus] = await Promise.all([
      fetchConfiguration(session, isOver),
      isChecked ? checkClockinStatus(session) : CLOCKED_IN,
    ])
    if (isOver()) return
    $oruLoading.hide()

    if (wasCancelled(config.failure) || wasCancelled(clockStatus.failure)) {
      stopRecheck()
      return 'startCancelled'
    }
    if (!config.answer) {
      stopRecheck()
      log(session, 'N/A', 'N/A')
      return wasOffline(config.failure) ? 'noConnection' : 'errLoadApplication'
    }
    if (clockStatus.answer && appScope.isBYOD) $kvToastr.success(text('errBYODDevice'), TOAST_MS)
    processResponse(clockStatus, session, signIn)
    return config.answer
  },

  /** Ends the check when the associate leaves. The next associate must not see its messages. */
  stop() {
    stopRecheck()
    message?.cleanup()
  },

  tellLoadFailure(exit: Exit) {
    const options = { title: text('errText'), content: text('errLoadApplication') }
    tell(options, () => CheckClockInService.tellLoadFailure(exit), exit)
  },
}

const mustBeClockedIn = () =>
  !appScope.international && ['store', 'club'].includes(user.getUser().domain.toLowerCase())

const checkClockinStatus = (session: LoggingSession) =>
  settle(session.callService(AssociateServicesPublic.CheckClockinStatus, { user: user.getUser() }))

/**
 * The store's own server answers only on store devices. If the configuration comes from the gateway instead, this is
 * a personal device.
 */
async function fetchConfiguration(
  session: LoggingSession,
  isOver: () => boolean,
): Promise<Side<AppConfigResult>> {
  const ask = (internal: boolean) => {
    const { appVersion } = appScope
    return settle(
      session.callService(StoreServicesPublic.AppConfig, { user: user.getUser(), appVersion, internal }),
    )
  }
  const former = appScope.isBYOD
  // An associate who is already at work keeps the former kind of device until the answer comes.
  if (!appConfig()) appScope.isBYOD = undefined
  let side = await ask(true)
  let hasFeatures = Array.isArray(side.answer?.features)
  let isBYOD = false
  const isUnanswered = wasCancelled(side.failure) || wasOffline(side.failure)
  if (!hasFeatures && !isUnanswered && !isOver()) {
    side = await ask(false)
    isBYOD = true
    // A store device also gets here if its first request was lost. The gateway's answer then has no features for
    // personal devices, and the landing page would be empty.
    hasFeatures = !!side.answer?.features?.some(({ configName }) => configName.includes('BYOD'))
  }
  if (isOver()) return side
  appScope.isBYOD = hasFeatures ? isBYOD : former
  return hasFeatures || side.failure ? side : { failure: { desc: 'No features to display' } }
}

function processResponse(clockStatus: Side<string>, session: LoggingSession, signIn: SignIn) {
  let isClockedIn: boolean | 'N/A' = 'N/A'
  if (clockStatus.answer === undefined) {
    if (wasCancelled(clockStatus.failure)) return
    failedChecks++
    tellUnknownStatus(clockStatus.failure, signIn)
  } else {
    isClockedIn = readsAsClockedIn(clockStatus.answer)
    if (!isClockedIn) tellToClockIn(signIn)
  }
  log(session, isClockedIn, appScope.isBYOD)
}

function tellToClockIn(signIn: SignIn) {
  tell(
    {
      title: text('errNotClockedInTitle'),
      content: text('errNotClockedInDesc'),
      autoCloseTimeout: CLOSES_BY_ITSELF_MS,
    },
    // The associate may have clocked in while a question about unsaved work was open.
    () => void recheck(signIn),
    signIn.exit,
  )
}

function tellUnknownStatus(failure: unknown, signIn: SignIn) {
  const content =
    failedChecks > MOST_FAILURES
      ? markup`${text('errRetryLimitReached')}<br><br>${text('errContactFieldSupport')}`
      : text('errUnableToVerifyClockIn')
  const options = {
    title: text('errSystem'),
    content,
    hasTwoButtons: true,
    leftBtnText: text('exitText').toUpperCase(),
    rightBtnText: text('retry').toUpperCase(),
    rightBtnAction: () => tryAgain(signIn),
    autoCloseTimeout: CLOSES_BY_ITSELF_MS,
  }
  report(failure, () => tell(options, () => tellUnknownStatus(failure, signIn), signIn.exit))
}

/**
 * Shows a message that takes the associate out of the app when they tap its left button, or when it closes by itself.
 * If the associate stays, the message comes again, but not over a dialog that they have to answer before they can
 * leave.
 */
function tell(options: ModalOptions, tellAgain: () => void, exit: Exit) {
  const leave = async () => {
    if (await exit()) failedChecks = 0
    else if (!topLayer()) tellAgain()
  }
  message?.cleanup()
  message = $kvModal.start({
    ...options,
    leftBtnAction: () => void leave(),
    autoCloseAction: () => void leave(),
  })
}

function tryAgain(signIn: SignIn) {
  void recheck(signIn)
  setupClockedInInterval(signIn)
}

/**
 * The check repeats until the associate signs out, because they can close its message without an answer, or cancel a
 * check.
 */
function setupClockedInInterval(signIn: SignIn) {
  stopRecheck()
  clockedInInterval = window.setInterval(() => void recheck(signIn), RECHECK_MS)
}

async function recheck(signIn: SignIn) {
  const session = LoggingServices.StartSession()
  const clockStatus = await checkClockinStatus(session)
  if (!signIn.isOver()) processResponse(clockStatus, session, signIn)
}

function stopRecheck() {
  window.clearInterval(clockedInInterval)
  clockedInInterval = undefined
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
