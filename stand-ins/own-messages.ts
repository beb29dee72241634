/**
 * Makes `postMessage` work in unit tests as in a browser: the data arrives later, as a copy, with its source and
 * origin. Tests of calls between windows need this, and begin with
 *
 *     import '../../stand-ins/own-messages'
 */
window.postMessage = (data: unknown) => {
  const message = { data: structuredClone(data), source: window, origin: location.origin }
  setTimeout(() => window.dispatchEvent(new MessageEvent('message', message)))
}
