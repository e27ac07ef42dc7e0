/** Whoever asks for the same while it is being read gets the same answer, such as all changes of one section. */
export function readTogether<T>(read: (about: string) => Promise<T>) {
  const underWay = new Map<string, Promise<T>>()
  return (about: string): Promise<T> => {
    const reading = underWay.get(about) ?? read(about).finally(() => underWay.delete(about))
    underWay.set(about, reading)
    return reading
  }
}
