/**
 * Makes `postMessage` work in unit tests as in a browser: the data arrives later, as a copy, with its source
 * and origin. A test of calls between windows imports this file first.
 */
window.postMessage = (data: unknown) => {
  const message = { data: structuredClone(data), source: window, origin: location.origin }
  setTimeout(() => window.dispatchEvent(new MessageEvent('message', message)))
}
