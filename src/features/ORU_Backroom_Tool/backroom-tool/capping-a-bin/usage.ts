import { note as noteIn } from '@/kit/ask-back-end'

export const SECTION = 'Backroom Tool'

/** Writes the result of a scan to the usage log. */
export const note = (fields: object) => noteIn(SECTION, fields)
