/**
 * Requests for the same thing at the same time share one reply, such as the checks of several changes in one section.
 */
export function readTogether<T>(read: (about: string) => Promise<T>) {
  const underWay = new Map<string, Promise<T>>()
  return (about: string): Promise<T> => {
    const reading = underWay.get(about) ?? read(about).finally(() => underWay.delete(about))
    underWay.set(about, reading)
    return reading
  }
}
