/* global System */
// Loads the app's files, and starts the app. The module loader alone would keep a wrong answer until the next start,
// such as a Wi-Fi's sign-in page in place of a file. Here each try fetches a failed file again.
{
  const loader = System.constructor.prototype
  const load = loader.import
  const refused = new Set()
  let failed = []
  let registered

  // Resolves to what `result` returns after the script has run.
  const loadScript = (url, result) =>
    new Promise((resolve, reject) => {
      const script = document.createElement('script')
      const refuse = (reason) => {
        refused.add(url)
        reject(new Error(`${url} ${reason}`))
      }
      script.onload = () => {
        const found = result()
        if (found) resolve(found)
        else refuse('is damaged')
      }
      script.onerror = () => refuse('could not be loaded')
      // The web view may have cached the wrong answer, but not for a new address.
      script.src = refused.has(url) ? `${url}?${Date.now()}` : url
      document.head.append(script)
    })

  loader.register = (...parts) => {
    registered = parts
  }
  loader.instantiate = (url) =>
    loadScript(url, () => {
      const parts = registered
      registered = undefined
      return parts
    })

  loader.onload = (error, id) => {
    if (error) failed.push(id)
  }
  loader.import = (...request) =>
    load.apply(System, request).catch((error) => {
      // Files that another load still needs can't be deleted yet. They stay in the list for the next time.
      failed = failed.filter((id) => System.has(id) && !System.delete(id))
      throw error
    })

  const startFile = (page) => {
    const link = page.querySelector('#start-file')
    return link && link.getAttribute('href')
  }
  const ownStartFile = startFile(document)

  // Finds out whether there is another build of the app by now, because this one's files may be gone. Resolves to
  // undefined if the server can't be reached.
  window.isOutdated = async () => {
    // A page that was opened from a file can't read itself, but it can load its start file again.
    if (location.protocol === 'file:') {
      return loader.instantiate(ownStartFile).then(
        () => false,
        () => true,
      )
    }
    try {
      const answer = await fetch(location.href, { cache: 'reload', credentials: 'same-origin' })
      const found = startFile(new DOMParser().parseFromString(await answer.text(), 'text/html'))
      // Any other page, such as a Wi-Fi's sign-in page, is not the server's answer.
      return found ? found !== ownStartFile : undefined
    } catch (error) {
      console.error('the server’s page could not be read', error)
    }
  }

  const loadAgain = () => {
    // The new page sees by this that the host container has already called.
    if (window.letsGetStarted) history.replaceState({}, '')
    location.reload()
  }

  const start = async () => {
    const { polyfills } = document.querySelector('#start-file').dataset
    // Web views that lack this function lack others, too. The polyfills add them all.
    if (!Promise.allSettled) await loadScript(polyfills, () => Promise.allSettled)
    await System.import(ownStartFile)
  }

  start().catch(async (error) => {
    const page = document.querySelector('.first')
    page.textContent = error
    page.insertAdjacentHTML('beforeend', '<button>Try Again</button>')
    page.onclick = loadAgain
    // The web view may have kept an old page. It is loaded anew only once.
    if (performance.navigation.type !== 1 && (await window.isOutdated())) loadAgain()
  })
}
