export interface StockStatusEntry {
  /** The back end's code for this result. */
  code: number
  color: string
  desc: string
  /** The position in lists and charts. */
  index: number
  css: string
  letter: string
}

/** The three results that an overstock audit can have for an item. */
export const StockStatus: Readonly<Record<'fit' | 'mod' | 'other', StockStatusEntry>> = {
  fit: {
    code: 4,
    color: '#3360AB',
    desc: 'Fit',
    index: 0,
    css: 'oa-fit-color oa-item-background-blocksize',
    letter: 'F',
  },
  mod: {
    code: 5,
    color: '#FDC933',
    desc: 'Modular Integrity',
    index: 1,
    css: 'oa-mod-color oa-item-background-blocksize',
    letter: 'M',
  },
  other: {
    code: 6,
    color: '#8ABAF1',
    desc: 'Other',
    index: 2,
    css: 'oa-other-color oa-item-background-blocksize',
    letter: 'O',
  },
}
