/* global System */
// The module loader never fetches a file again once that failed. This makes it forget failed files, so that the next
// try fetches them.
{
  const loader = System.constructor.prototype
  const load = loader.import
  let failed = []
  loader.onload = (error, id) => {
    if (error) failed.push(id)
  }
  loader.import = (...request) =>
    load.apply(System, request).catch((error) => {
      // Files that another load still needs can't be deleted yet. They stay in the list for the next time.
      failed = failed.filter((id) => System.has(id) && !System.delete(id))
      throw error
    })
}
