/**
 * The reply about an associate's clock-in is a small web page, written as XML. Its body is 1 if they are clocked in. The
 * app reads the page and never shows it.
 */
export function readsAsClockedIn(reply: string): boolean {
  const page = new DOMParser().parseFromString(reply, 'text/xml')
  const [status] = page.getElementsByTagName('BODY')
  return !page.querySelector('parsererror') && Number(status?.textContent) === 1
}
