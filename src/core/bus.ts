import mitt from 'mitt'

/** What the topics carry. Whoever owns a record merges the topics that carry it. */
export interface Topics extends Record<string | symbol, unknown> {
  /** The numbers of the departments that the associate chose; none stands for all. */
  SET_FILTER: { filteredDepts: string[] }
}

/**
 * The publish/subscribe bus: hand-offs between components of one task.
 * Every subscription ends when the associate navigates from the side menu,
 * so services that live for the whole run listen to events instead.
 */
export const bus = mitt<Topics>()

export const removeAllSubscriptions = () => bus.all.clear()
