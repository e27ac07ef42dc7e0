/**
 * The publish/subscribe bus carries hand-offs within one task: the side menu ends every subscription, so whatever lives
 * longer than a task listens to the events of `events.ts`.
 */

import mitt from 'mitt'

/** What the topics carry. Whoever owns a record merges the topics that carry it. */
export interface Topics extends Record<string | symbol, unknown> {
  /** The numbers of the departments that the associate chose; none stands for all. */
  SET_FILTER: { filteredDepts: string[] }
}

export const bus = mitt<Topics>()

export const removeAllSubscriptions = () => bus.all.clear()
