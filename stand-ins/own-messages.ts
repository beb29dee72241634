/**
 * Lets a window of jsdom post to itself as one in a browser does: a copy arrives, later, and says
 * where it comes from. A test of anything that calls remote functions begins with
 *
 *     import '../../stand-ins/own-messages'
 */
window.postMessage = (data: unknown) => {
  const message = { data: structuredClone(data), source: window, origin: location.origin }
  setTimeout(() => window.dispatchEvent(new MessageEvent('message', message)))
}
