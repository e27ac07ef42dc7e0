/*
 * Starts the work on a bin, from a scanned label or from a typed place. Both ways end in the same
 * bin search and differ only in the key they hand it, a barcode or the parts of a place. The
 * options of the side menu are offered here as well, and adding a bin sits behind the header's
 * menu.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import { appConfig } from '@/ORU_Mobile/landing-page/app-config'
import { menus } from '@/ORU_Mobile/layout/menus'
import { BinSearchService } from '@/ORU_Widgets_Components/components/bins/bin-search.service'
import { storeBin, typeBin } from '@/ORU_Widgets_Components/components/bins/find-bins'
import { $kvContextMenu } from '@/ORU_Widgets_Components/components/context-menu/kv-context-menu.service'
import { showAddBin } from './adding-a-bin/add-bin'

/** The tool's home: a scan of a bin's label leads to its content. */
export function BackroomToolStartController(screen: Screen<'backroomToolStart'>) {
  screen.header(() => ({
    title: text('backroomToolTxt'),
    back: false,
    actions: [
      { label: text('searchText'), icon: 'search', onTap: showSearch },
      { label: text('moreText'), icon: 'more', onTap: showContextMenu },
    ],
  }))
  screen.on('scanned', (binBarcode = '') => find({ binBarcode }))

  async function showSearch() {
    const typed = await typeBin()
    // Nothing typed means no search, so closing the prompt leaves the screen as it was.
    if (typed) find(storeBin(typed))
  }

  return {
    /** Those of the side menu, but for this screen. */
    brOptions: menus
      .getBackroomToolOptions(appConfig()?.features ?? [])
      .filter(({ state }) => state !== screen.state),
  }
}

/**
 * The caller does not wait for the search, so its failures have to be dealt with inside it.
 */
const find = (bin: Parameters<typeof BinSearchService.runSearch>[0]) =>
  void BinSearchService.runSearch(bin, text('capPicksText'))

const showContextMenu = () =>
  $kvContextMenu.showContextMenu({ menuOptions: [{ desc: text('addBinTitle'), onTap: showAddBin }] })
