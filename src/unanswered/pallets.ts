/*
 * Picks one pallet of a club section and expects it to leave the list although the reply is lost.
 */
import { takeInHand } from '@/shared/bins/bin-selection'
import { backEnd, open, reads } from '../test-kit'
import { scan } from '../test-steps'
import type { Unanswered } from './unanswered'

async function openClubSection() {
  // Counted from the end, so sections appended later would change which one is opened.
  const { sgln } = backEnd.store.sections.at(-6)!
  takeInHand({ bin: 'A75-2', sgln })
  await open('pickingDepts')
  await open('pickingMainTallis', { sgln, sensitivityLevel: 3 })
  await reads('ID 870002')
}

/**
 * Taken from the rows on the screen, not from the store.
 */
const pallets = () => [...document.querySelectorAll('.swipe-row b')].map((id) => id.textContent)

export default [
  {
    job: 'Club pick: a pallet is scanned',
    store: { division: '18' },
    async send() {
      await openClubSection()
      await scan('870002')
    },
    screen: 'pickingMainTallis',
    operation: 'finalizePick_AL',
    reads: 'ID 870001',
    has: pallets,
    is: ['ID 870001', 'ID 870003'],
  },
] satisfies Unanswered[]
