import { note as noteIn } from '@/kit/ask-back-end'

export const SECTION = 'Backroom Tool'

/** Tells the usage log what became of a scan. */
export const note = (fields: object) => noteIn(SECTION, fields)
