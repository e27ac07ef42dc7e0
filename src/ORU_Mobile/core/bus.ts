import mitt from 'mitt'

/**
 * The publish/subscribe bus: hand-offs between components of one task.
 * Every subscription ends when the associate navigates from the side menu,
 * so services that live for the whole run listen to events instead.
 */
export const bus = mitt<Record<string, unknown>>()

export const removeAllSubscriptions = () => bus.all.clear()
