/**
 * Makes `postMessage` of jsdom work as in a browser: a copy of the data arrives later, with its
 * source and origin. A test of anything that calls remote functions begins with
 *
 *     import '../../stand-ins/own-messages'
 */
window.postMessage = (data: unknown) => {
  const message = { data: structuredClone(data), source: window, origin: location.origin }
  setTimeout(() => window.dispatchEvent(new MessageEvent('message', message)))
}
