import { list } from './base'

/** A kind of label. A print request sends back both texts. */
export interface LabelFormatEntry {
  description: string
  code: string
}

/** A club prints labels on portable printers, and signs on its laser printer, too. */
export interface TallisLabelFormats {
  portable: LabelFormatEntry[]
  laser: LabelFormatEntry[]
}

interface SentFormat extends LabelFormatEntry {
  Printer?: { id: string }
}

interface SentFormats {
  LabelFormats?: { LabelFormat?: SentFormat | SentFormat[] }
}

export const PrinterAdapterPublic = {
  adaptGetLabelFormats: (reply: SentFormats) => formatsOf(reply, '1'),

  adaptGetLabelFormatsForTallis: (reply: SentFormats): TallisLabelFormats => ({
    portable: formatsOf(reply, '1'),
    laser: formatsOf(reply, '3'),
  }),
}

/** The formats for item labels, in a store or a club. */
export const labelsIn = (formats: LabelFormatEntry[] | TallisLabelFormats): LabelFormatEntry[] =>
  'portable' in formats ? formats.portable : formats

const formatsOf = ({ LabelFormats }: SentFormats, printer: string): LabelFormatEntry[] =>
  list<SentFormat>(LabelFormats?.LabelFormat)
    .filter(({ Printer }) => Printer?.id === printer)
    .map(({ description, code }) => ({ description, code }))
