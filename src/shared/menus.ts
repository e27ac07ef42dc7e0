/*
 * Builds the menu as a tree of entries, each with its options, from the feature flags, the app
 * scope and the settings. `getMenus` has `initMenus` rebuild the tree on each call, and that takes
 * the options of two entries from the methods below it. In all these tables a row carries its own
 * condition, and rows that fail it are dropped, so the order of the rows is the order in the menu.
 */
import { appConfig, hasFeature, type AppFeature } from '@/core/app-config'
import { appScope, type Banner } from '@/core/app-scope'
import type { PlaceName } from '@/core/screens/place'
import { settings } from '@/core/settings'
import { text, type TextKey } from '@/core/text'
import type { UserDetails } from '@/core/user'
import { annualInventory } from './annual-inventory'

/** Another app of the company on the same device. */
export interface AppSwapTarget {
  url: string
  target: '_system'
  packageName: string
}

export interface MenuEntryOption {
  name: string
  /**
   * A place opens a screen of this app, an object opens another app. Code that handles a chosen
   * option has to tell the two apart.
   */
  state: PlaceName | AppSwapTarget
}

export interface MenuEntry {
  name: string
  icon: string
  state: PlaceName
  expanded: boolean
  options: MenuEntryOption[]
}

/** The text of a menu entry, whether it shows, and what it opens. */
type OptionRow = [name: TextKey, shows: boolean, target: PlaceName | AppSwapTarget]

/**
 * Replaced as a whole and never changed in place here, so an array that was handed out earlier
 * doesn't follow later changes of the flags.
 */
let tree: MenuEntry[] = []

export const menus = {
  // Banner and user only have to be present; their content doesn't affect the entries. Without one
  // of them the old tree stays as it is. Each successful call returns new entries, which are all
  // collapsed again.
  getMenus(banner: Banner | undefined, user: UserDetails | undefined): MenuEntry[] | undefined {
    if (!banner || !user) return
    menus.initMenus()
    return tree
  },

  initMenus() {
    const features = appConfig()?.features ?? []
    const has = (flag: string) => hasFeature(flag, features)
    const isTallis = appScope.isKorvoOrTallis === 'Tallis'
    const salesFloor = menus.getSalesFloorToolOptions(features)
    const backroom = menus.getBackroomToolOptions(features)
    const binning = isTallis ? 'start-binning' : 'binningEnterBin'
    const rows: [
      shows: boolean,
      name: string,
      icon: string,
      state: PlaceName,
      options?: MenuEntryOption[],
    ][] = [
      [has('@UA-SF-TOOL'), text('salesFloorToolText'), 'itemLookup', 'main-sales-floor-tool', salesFloor],
      [has('@UA-BR-TOOL'), text('backroomToolTxt'), 'scanToPick', 'backroomToolStart', backroom],
      [has('@UA-AISLE-LOC') && isTallis, text('aisleLocTitle'), 'location_setup', 'aisleLocZone'],
      [has('@UA-BIN'), text('binningTxt'), 'binning', binning],
      [has('@UA-PICK'), text('pickingTxt'), 'scanToPick', 'pickingDepts'],
      [has('@UA-MNG-PAL'), text('managePalletTitle'), 'managePallet', 'managePalletSearch'],
      [has('@UA-AUDIT'), text('auditTxt'), 'auditing', 'auditingDepts'],
      [has('@UA-VIS-MER'), settings.visualMerchTitle, 'visualMerch', 'visualMerch'],
      [
        !!annualInventory()?.isStoreInAnnualInventory,
        text('annualInventoryTxt'),
        'annual_inventory',
        'startAnnualAudit',
      ],
    ]
    // Rows without options get an empty list, so readers of `options` needn't check for undefined.
    tree = rows
      .filter(([shows]) => shows)
      .map(([, name, icon, state, options = []]) => ({ name, icon, state, options, expanded: false }))
  },

  getSalesFloorToolOptions(features: readonly AppFeature[]): MenuEntryOption[] {
    const has = (flag: string) => hasFeature(flag, features)
    const { international } = appScope
    const isKorvo = appScope.isKorvoOrTallis === 'Korvo'
    const { featureSpace, claims } = settings.siblingApps
    return shown([
      ['homeScreenTxt', true, 'main-sales-floor-tool'],
      ['counts', has('@UA-SF-CNT'), 'sales-floor-tool.activities-dept-list'],
      ['managerApprovalTxt', has('@UA-MGR-APPR'), 'managerApprovalsDepts'],
      ['fssTitle', has('@UA-FSS'), siblingApp(featureSpace)],
      ['sectionWork', has('@UA-SEC-WRK'), 'sectionWorkDepts'],
      ['downstockTxt', has('@UA-DWN'), 'downstockMain'],
      ['priceChanges', has('@UA-PRICE-CHG'), 'price-changes-departments'],
      ['modularAisleMaint', has('@UA-AISLE-LOC') && isKorvo, 'aisleLocZone'],
      [
        international ? 'pelkText' : 'pelkClaimsText',
        has('@UA-VESK') || has('@UA-PELK-CLAIMS'),
        international ? 'vesk-item-scanner' : siblingApp(claims),
      ],
      ['wasteEntry', has('@UA-VESK-WASTE-ENTRY'), 'vesk-waste-entry-scan'],
      ['freshProduction', has('@UA-FRESH-PROD'), 'fresh-production-department-selection'],
      ['outScannerTitle', has('@UA-SHELF-AVAIL'), 'outScannerMain'],
    ])
  },

  getBackroomToolOptions(features: readonly AppFeature[]): MenuEntryOption[] {
    const has = (flag: string) => hasFeature(flag, features)
    const { receiving, claims } = settings.siblingApps
    return shown([
      ['homeScreenTxt', true, 'backroomToolStart'],
      ['capPicksText', true, 'backroomToolDepts'],
      ['receivingText', has('@UA-RECEIVING'), siblingApp(receiving)],
      ['pelkClaimsText', has('@UA-PELK-CLAIMS'), siblingApp(claims)],
    ])
  },
}

/**
 * Filters first, so texts are looked up only for rows that show.
 */
const shown = (rows: OptionRow[]): MenuEntryOption[] =>
  rows.filter(([, shows]) => shows).map(([name, , state]) => ({ name: text(name), state }))

const siblingApp = ({ url, packageName }: { url: string; packageName: string }): AppSwapTarget => ({
  url,
  packageName,
  target: '_system',
})

/**
 * Adds these events to the types of the event module. The menus may be undefined, as in the result
 * of `getMenus`.
 */
declare module '@/core/events' {
  interface NewsEvents {
    refreshMenus: [menus: MenuEntry[] | undefined]
  }
  interface ServiceEvents {
    sideMenuAppSwap: [target: AppSwapTarget, name: string]
    sideMenuAppSwapSuccess: [target: AppSwapTarget]
  }
}
