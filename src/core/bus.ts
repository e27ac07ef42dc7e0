import { channel } from './events'

/**
 * A publish/subscribe bus for the screens of one task. When the associate starts a task from the side menu, all
 * subscriptions end. Code that has to listen for longer uses the events of `events.ts`.
 */

/** The topics and their messages. A feature declares its own topics by merging them into this interface. */
export interface Topics {
  /** The numbers of the departments that the associate chose. An empty list stands for all departments. */
  SET_FILTER: { filteredDepts: string[] }
}

export const bus = channel<{ [Topic in keyof Topics]: [message: Topics[Topic]] }>()
