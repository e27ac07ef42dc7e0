import { formatName } from '@/core/formats/helpers'
import { text, textOrWords, type TextKey } from '@/core/text'
import type { SubHeaderOptions } from '@/kit/sub-header-info.vue'
import type { CountTaskLocation } from '../../../common/count-task'
import type { ItemRows } from '../../widgets/inv-audit-list/item-row'

const titles: Record<string, TextKey> = {
  count: 'countTxt',
  audit: 'auditpreCountTxt',
  recount: 'recountTxt',
}

export const titleOf = (view: string) => text(titles[view] ?? 'annualInventoryTxt')

/** The texts under the header: the place that is counted, and how much was counted so far. */
export function headOf(task: CountTaskLocation, view: string, { shown, total }: ItemRows): SubHeaderOptions {
  const items = `${text('skuTxt')} ${shown.length}`
  const eaches = `${text('eachesTxt')} ${total}`
  const { locationType, locationName, location, fixtureType, zone } = task
  const department = task.deptDesc || text('departmentTxt')
  const isBackroom = locationType === 'BR'

  if (view === 'recount' && (isBackroom || task.taskName !== 'KRECOUNT'))
    return {
      titleLft: text('tagTxt') + (location ?? ''),
      titleRgt: items,
      itemDsc1: `${text('zoneTxt')} ${zone ?? ''}`,
      itemDsc2: eaches,
    }
  if (view === 'recount') return precountHead(task, items)
  if (isBackroom)
    return { titleLft: text('backroom'), titleRgt: items, itemDsc1: text('unbinnedTxt'), itemDsc2: eaches }
  return {
    titleLft: department,
    titleRgt: textOrWords(fixtureType.toLowerCase()),
    itemDsc1: locationName ?? '',
    itemDsc2: items,
  }
}

/** The texts under the header of a screen that settles which of two counts holds. */
export function headOfDifferences(task: CountTaskLocation, view: string, count: number): SubHeaderOptions {
  const items = `${text('skuTxt')} ${count}`
  const { deptDesc, fixtureType, location, locationName, zone } = task
  if (view === 'recountDesc' && task.isKRecount) return precountHead(task, items)
  if (view === 'recountDesc')
    return { titleLft: deptDesc ?? '', titleRgt: zone, itemDsc1: text('tagTxt') + location, itemDsc2: items }
  const isBackroom = fixtureType === 'BIN' || fixtureType === 'UNBINNED'
  return {
    titleLft: isBackroom ? text('backroom') : (deptDesc ?? ''),
    titleRgt: textOrWords(fixtureType.toLowerCase()),
    itemDsc1: locationName ?? '',
    itemDsc2: items,
  }
}

/** The texts for the recount of a precount. */
const precountHead = (
  { deptDesc, fixtureType, barcodeId = '' }: CountTaskLocation,
  items: string,
): SubHeaderOptions => ({
  titleLft: deptDesc || text('departmentTxt'),
  titleRgt: `${formatName(fixtureType)} ${text('precountTxt')}`,
  itemDsc1: barcodeId && `${text('idTxt')} ...${barcodeId.slice(-4)}`,
  itemDsc2: items,
})

/**
 * The instruction for the associate, followed by the manager's note. A long note is cut, and a tap shows all of it.
 */
export function instructionOf(
  { locationType, comment = '' }: CountTaskLocation,
  view: string,
  isListed: boolean,
) {
  if (locationType === 'BR') return
  if (view === 'recount') return { words: text('recountInst'), note: '', isCut: false }
  const words = text(isListed ? 'precountFollowingItems' : 'scanEachItemEaches')
  const [most, cut] = isListed ? [68, 40] : [78, 48]
  const isCut = words.length + comment.length >= most
  return { words, note: isCut ? `${comment.slice(0, cut)}...` : comment, isCut }
}
