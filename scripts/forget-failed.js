/* global System */
// The loader remembers a file that failed. Forgotten, it is fetched again at the next try.
{
  const loader = System.constructor.prototype
  const load = loader.import
  let failed = []
  loader.onload = (error, id) => {
    if (error) failed.push(id)
  }
  loader.import = (...request) =>
    load.apply(System, request).catch((error) => {
      // Those that an unfinished load still needs stay for the next time.
      failed = failed.filter((id) => System.has(id) && !System.delete(id))
      throw error
    })
}
