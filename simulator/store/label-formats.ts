/** A label type that the store can print. */
export interface LabelFormat {
  code: string
  description: string
  /** The kind of printer: "1" portable, "2" in the backroom, "3" a club's laser printer. */
  printer: string
}

export const newLabelFormats = (): LabelFormat[] => [
  { code: '1', description: 'SHELF LABEL', printer: '1' },
  { code: 'N', description: 'SHELF LABEL NARROW', printer: '1' },
  { code: 'E', description: 'PEG LABEL', printer: '1' },
  { code: 's', description: 'ITEM LABEL', printer: '1' },
  { code: 'm', description: 'USE BY LABEL', printer: '1' },
  { code: 'k', description: '1x1LABEL', printer: '1' },
  { code: 'i', description: 'WEIGHED LABEL', printer: '1' },
  { code: 'w', description: 'CASE LABEL', printer: '2' },
  { code: 'A', description: '7x11 SIGN', printer: '3' },
  { code: 'B', description: '5x7 SIGN', printer: '3' },
  { code: 'C', description: '3x5 SIGN', printer: '3' },
]
