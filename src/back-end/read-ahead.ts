/** For what may not be needed, but would take time later. Its failure counts only for those who wait for it. */
export function readAhead<T>(reading: Promise<T>): Promise<T> {
  reading.catch(() => {})
  return reading
}
