/* global System */
// The loader remembers a file that failed. Forgotten, it is fetched again at the next try.
;(function (loader) {
  var load = loader.import
  var failed = []
  loader.onload = function (error, id) {
    if (error) failed.push(id)
  }
  loader.import = function () {
    return load.apply(this, arguments).catch(function (error) {
      failed = failed.filter(function (id) {
        return System.has(id) && !System.delete(id)
      })
      throw error
    })
  }
})(System.constructor.prototype)
