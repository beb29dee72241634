import { EARLY_FRAME_NAME } from '../bridge/early-frame-name'
import { type FrameHandle, Iframe } from '../bridge/frame-handle'
import { register } from '../bridge/remote-function'
import { delay } from '../tools/delay'

/** In ms: how long after a frame's `load` event its page's question for the route can still arrive. */
const MESSAGE_DELAY_MS = 500

/** The frames that still wait for their widget, by the element around them. The function gives the page its route. */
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
    // A page of an older build doesn't ask, and has started without a route. It has to load again, with the route:
    // browsers do that when a frame is added to the page once more.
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
