/**
 * Makes `postMessage` of the unit tests' document work as in a browser: a copy of the data arrives
 * later, with its source and origin. Tests of code that calls remote functions begin with
 *
 *     import '../../stand-ins/own-messages'
 */
window.postMessage = (data: unknown) => {
  const message = { data: structuredClone(data), source: window, origin: location.origin }
  setTimeout(() => window.dispatchEvent(new MessageEvent('message', message)))
}
