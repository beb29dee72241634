import { EARLY_FRAME_NAME } from '../bridge/early-frame-name'
import { type FrameHandle, Iframe } from '../bridge/frame-handle'
import { register } from '../bridge/remote-function'
import { delay } from '../tools/delay'

/** A page asks for its route before its frame's `load` event. The message may come this many ms later. */
const MESSAGE_DELAY_MS = 500

/** By the element around an early frame: a function that gives the frame's page its route. */
const earlyFrames = new Map<Element, (route: string) => FrameHandle>()

/**
 * Adds a widget's frame before the widget is made, because its route isn't known yet. Meanwhile the frame's
 * page loads its scripts, and asks for its route. It starts when it has the route.
 */
export function addEarlyFrame(element: Element, id: string, url: string) {
  const handle = Iframe(id)
  handle.name = EARLY_FRAME_NAME
  handle.inject(element, url, true)
  const frame = handle.frame!
  // Keeps the frame out of the tab order, and screen readers silent about it, until its widget is made.
  frame.style.visibility = 'hidden'
  let hasAsked = false
  const whenRouteKnown = new Promise<string>(resolve =>
    earlyFrames.set(element, route => {
      resolve(route)
      return handle
    }),
  )
  const getRoute = () => {
    hasAsked = true
    return whenRouteKnown
  }
  register('getEarlyRoute', getRoute, frame)
  frame.onload = async () => {
    await delay(MESSAGE_DELAY_MS)
    const route = await whenRouteKnown
    if (hasAsked) return
    // A page of an older build doesn't ask, and has started without a route. It starts again when its frame is
    // moved to where it is.
    hasAsked = true
    frame.src = url + route
    handle.container!.append(frame)
  }
}

/** Returns the early frame in an element, if there is one, and gives its page the route. */
export function takeEarlyFrame(element: Element, route: string) {
  const take = earlyFrames.get(element)
  earlyFrames.delete(element)
  return take?.(route)
}
