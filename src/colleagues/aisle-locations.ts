/*
 * Plays two runs in which a section gets a second modular while the associate assigns the milk's
 * modular to it. Both share the steps up to the first DONE, which brings up a notice instead of
 * removing the colleague's modular unseen. They differ in what follows: a plain second DONE
 * removes it, a scanned item of it keeps it.
 */
import { placeModular, placesOf } from '../../simulator/store/modulars'
import { answer, backEnd, open, opened, reads, tap } from '../test-kit'
import { itemNamed, scan } from '../test-steps'
import type { Colleagues } from './colleagues'

const MILK = '07001010241'

const place = () => backEnd.store.sections[0]!
const section = () => ({ sectionId: place().id, locationName: ['A', '92', '1'] })
const modularNamed = (name: string) => backEnd.store.modulars.find(({ description }) => description === name)!

/**
 * Keeps the order of the store's list, so the expected names must stand in that order, too. The
 * section is found by identity, not by its id.
 */
const modularsThere = () =>
  backEnd.store.modulars
    .filter((modular) => placesOf(backEnd.store, modular).includes(place()))
    .map(({ description }) => description)

/** The section is to follow the milk's modular, and a colleague has it follow another one. */
const otherModular = {
  async prepare() {
    await open('aisleLocSetup', { section: section(), tab: 'reserve' })
    await tap('Assign Modular')
    await opened('aisleLocScanMod')
    await scan(MILK)
    await reads('DAIRY 1')
  },
  colleague: () => placeModular(backEnd.store, modularNamed('BREAKFAST 1'), place()),
  send: () => tap('DONE'),
  reads: /Old Modulars will be removed.\s+BREAKFAST 1\s+Scan item to keep/,
  has: modularsThere,
}

export default [
  {
    job: 'Assign Modular: a modular that a colleague has added goes once the associate knows of it',
    ...otherModular,
    async goOn() {
      await answer('OK')
      await tap('DONE')
    },
    is: ['DAIRY 1'],
  },
  {
    job: 'Assign Modular: a modular that a colleague has added stays once an item of it is scanned',
    ...otherModular,
    async goOn() {
      await answer('OK')
      await scan(itemNamed('Strawberry Jam').upc)
      // The jam has been on another plan, too.
      await tap(/BREAKFAST 1/)
      await tap('DONE')
    },
    is: ['DAIRY 1', 'BREAKFAST 1'],
  },
] satisfies Colleagues[]
