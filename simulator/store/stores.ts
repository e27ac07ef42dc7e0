/*
 * Offers ready-made variations of the simulated store: other sites, countries, devices, clock
 * states and inventory stages. Each record holds only the fields that differ, so an empty one
 * stands for a new store as it is.
 */
import { associate } from '../store.ts'

/** The stores that the bench offers, each with its changes to a new store. */
export const stores: { name: string; record: Record<string, unknown> }[] = [
  { name: 'Korvo store 1234, US', record: {} },
  { name: 'Tallis club 6321, US', record: { site: '6321', division: '18', ...staff('club') } },
  { name: 'Korvo store 3055, Mexico', record: { site: '3055', country: 'MX', language: '102' } },
  { name: 'Korvo store 5722, UK', record: { site: '5722', country: 'UK', language: '114' } },
  { name: 'Personal device in store 1234', record: { device: 'personal' } },
  { name: 'Hourly associate, not clocked in', record: { clockStatus: 2 } },
  { name: 'Annual inventory, before its day', record: { audits: [{ id: '2027-1', status: 'INITIAL' }] } },
  { name: 'Annual inventory, on its day', record: { audits: [{ id: '2027-1', status: 'INPROGRESS' }] } },
]

/**
 * Runs once, when the list above is built, and gives both fields that must agree.
 */
function staff(domain: string) {
  const associates = [
    associate('rpatel3', 'Ravi', 'Patel', domain),
    associate('jsmith9', 'Joan', 'Smith', domain, ['TEAMLEAD']),
    associate('akhan22', 'Amir', 'Khan', domain, ['ASSOCIATE']),
  ]
  // The user is the very object that comes first in the list, not a copy of it.
  return { associates, user: associates[0] }
}
