import { appCache } from '@/core/app-cache'

const CHOSEN = 'lastRetailGroupSelected'

/** The retail group whose prices the associate works now. The menu sets up the printer for it. */
export const chosenRetailGroup = () => appCache().get<string>(CHOSEN)

export const chooseRetailGroup = (description: string) => appCache().add(CHOSEN, description)
