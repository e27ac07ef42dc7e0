import { appCache } from '@/core/app-cache'
import type { SectionWorkSection } from './section'

const IN_HAND = 'section'

/** The section that the associate works, for events and printing. The screens get it as a parameter. */
export const sectionInHand = () => appCache().get<SectionWorkSection>(IN_HAND)
export const takeSection = (section: SectionWorkSection) => appCache().add(IN_HAND, section)
export const laySectionDown = () => appCache().remove(IN_HAND)
