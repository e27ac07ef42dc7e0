import { appCache } from '@/core/app-cache'
import type { SectionWorkSection } from './section'

const IN_HAND = 'section'

/** The section of which the events tell. The steps get theirs as a parameter. */
export const sectionInHand = () => appCache().get<SectionWorkSection>(IN_HAND)
export const takeSection = (section: SectionWorkSection) => appCache().add(IN_HAND, section)
export const laySectionDown = () => appCache().remove(IN_HAND)
