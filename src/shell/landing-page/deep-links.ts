import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import { isScreen } from '@/core/screens/features'
import type { PlaceName } from '@/core/screens/place'
import { $oruLoading } from '@/core/overlays/loading'
import { $stateLoader } from '@/core/screens/state-loader'
import { untilHandedOver, user } from '@/core/user'
import type { LayoutInfo } from '../layout/layout.controller'

/** The screen that a parent app wants to open, and the way back to that app. */
export interface ParentAppData {
  navToState: PlaceName
  itemNbr?: string | number
  departmentNumber?: string | number
  parentAppCustomUrlScheme?: string
}

interface ParentAppStartData {
  dataFromParentApp: {
    siteId?: string
    parentAppName: string
    parentAppData: ParentAppData
    onResumeGoTo?: string
  }
}

/**
 * Handles links from other apps while this app runs. The link is kept in the cache in case the start-up isn't
 * finished.
 */
export function navigateToState(url: string) {
  const link = readLink(url)
  if (!link) return
  appCache().add('parentAppData', link)
  broadcast('swappedFromParentApp', link)
}

export const keptLink = () => appCache().get<ParentAppStartData>('parentAppData')

/** Opens the screen that a parent app named, and offers the way back to that app. Each link is followed once. */
export function followLink({ dataFromParentApp }: ParentAppStartData, layout: LayoutInfo) {
  const { siteId, parentAppName, parentAppData, onResumeGoTo } = dataFromParentApp
  const backText = `Back to ${parentAppName}`
  user.getUser().siteId = siteId
  Object.assign(layout, {
    parentAppName: backText,
    parentAppData,
    siteId,
    onResumeState: onResumeGoTo,
    showBackToPreviousApp: true,
  })
  void open(parentAppData)
  broadcast('showBackToPreviousApp', parentAppName, backText, parentAppData)
}

async function open({ navToState, itemNbr, departmentNumber }: ParentAppData) {
  await untilHandedOver($oruLoading.whenChanged())
  // The link stays in the cache for the next associate, whose start-up follows it.
  if (user.isLeaving()) return
  appCache().remove('parentAppData')
  const params = {
    'price-changes-aisles': { deptNum: departmentNumber },
    'item-lookup': { upc: itemNbr },
  }[navToState as string]
  await $stateLoader.go(navToState, params, { startsTask: true })
}

/** Drops links that can't be read, or that name no screen. A way back that leads to no app isn't offered. */
function readLink(url: string): ParentAppStartData | undefined {
  try {
    const link = readQuery(url) as unknown as ParentAppStartData
    const target = link.dataFromParentApp.parentAppData
    if (!isScreen(target.navToState)) throw new Error(`no such screen: ${target.navToState}`)
    if (!isSchemeOfApp(target.parentAppCustomUrlScheme)) delete target.parentAppCustomUrlScheme
    return link
  } catch (error) {
    console.error('the link of the parent app was dropped', error)
  }
}

/**
 * The parts of this expression must not match the same character. Otherwise a link of some thousand characters would
 * block the app.
 */
function readQuery(url: string) {
  const query: Record<string, unknown> = {}
  for (const [, name, value] of url.matchAll(/[?&]([^?=&]+)=([^&]*)/g)) {
    query[name!] = JSON.parse(decodeURIComponent(value!))
  }
  return query
}

const isSchemeOfApp = (scheme: unknown) =>
  typeof scheme === 'string' &&
  /^[a-z][a-z0-9+.-]*$/i.test(scheme) &&
  !/^(javascript|data|file|blob|vbscript|about)$/i.test(scheme)

declare module '@/core/events' {
  interface ServiceEvents {
    swappedFromParentApp: [link: ParentAppStartData]
    showBackToPreviousApp: [parentName: string, backText: string, parentAppData: ParentAppData]
  }
}
