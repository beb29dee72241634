import { channel } from '../channel'
import { onStep } from '../page/on-step'
import { pellmoraWidget } from '../pellmora-widget'
import { findFrame } from './find-frame'
import { findLastAct } from './last-act'
import { hasOpenPopUp } from './mark-open-pop-up'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /**
     * Scrolls a merchant's page to the product in the shop, below the shop's search box. Undefined on desktops,
     * and while the shop shows another screen: the page then scrolls to the shop's start. Returns false if the page
     * is still too short for that.
     */
    scrollToProductStart?(): boolean
  }
}

/*
 * Finds out which part of a frame the shopper sees, and scrolls the merchant's page to show another part.
 *
 * A frame can do neither itself. It doesn't know what the site's own header and footer cover, it gets no event
 * when a phone's keyboard opens, and in WebKit it can't scroll the page around it. So the frame sends `showPart`.
 * The merchant's page scrolls, and answers with `visiblePart`. Both are in px from the frame's top:
 *
 *     showPart     { top: 900, height: 480 }     "The shopper must see this part of me." Or, without a part:
 *                                                "What does the shopper see?"
 *     visiblePart  { top: 890, bottom: 1440, hasKeyboard: false }
 */

export interface Part {
  /** If missing, any part of this height will do. */
  top?: number
  /** If the part is higher than what the shopper can see at once, the page scrolls to the part's top. */
  height: number
  /** Set for a new screen of the shop: whether it is a product that opens below the shop's own header. */
  isProduct?: boolean
}

export interface VisiblePart {
  top: number
  bottom: number
  /** Whether a phone's keyboard is open. */
  hasKeyboard: boolean
}

/** A part of the window, in px from its top. */
interface Span {
  top: number
  bottom: number
}

/** In px: a phone's keyboard is higher than this, and the browser's address bar isn't. */
const MIN_KEYBOARD_HEIGHT = 120
/** Where to look for a site's bars, as shares of a frame's width. A bar covers at least two of these places. */
const COLUMNS = [0.1, 0.5, 0.9]
/** In px: some bars, like the notices about cookies, have a gap between themselves and the window's edge. */
const MAX_GAP = 24
/** Our own buttons and notice at the window's edges don't count as bars: on phones they hide while a pop-up is open. */
const OWN_BARS_SELECTOR =
  '.pellmora-menu-buttons-container, #pellmora-cookie-warning-iframe-container'

/** In ms: how long after the last scroll event frames learn what is in view now. Safari 15 has no `scrollend`. */
const SCROLL_END_MS = 100

/** Answers a frame's message `showPart`. */
export function answerShowPart(data: unknown, page: Window) {
  const part = data as Part | undefined
  const frame = findFrame(page)
  if (!frame) return
  if (part?.isProduct !== undefined)
    pellmoraWidget.scrollToProductStart = part.isProduct ? () => showPart(frame, part) : undefined
  const isWanted = part?.top === undefined || !isRestoringPosition()
  // The merchant's page scrolls only for a shopper who uses this frame, or has followed a link to a product, and
  // never by itself.
  if (part && isWanted && (part.isProduct || isInUse(frame))) showPart(frame, part)
  reportVisiblePart(frame)
}

/**
 * Scrolls the merchant's page if a part of the element isn't in view. Returns false if the page is too short to show
 * this part.
 */
export function showPart(element: Element, { top, height }: Part): boolean {
  let view: Span = findVisibleWindow()
  // Whether a site's header covers the element is known only after the element has scrolled there. So this looks
  // again after scrolling.
  for (let attempt = 0; attempt < 4; attempt++) {
    view = withoutBars(view, element)
    const box = element.getBoundingClientRect()
    const needed = Math.min(height, view.bottom - view.top)
    const partTop =
      box.top + (top ?? Math.max(0, Math.min(view.top - box.top, box.height - height)))
    const isTooHigh = partTop < view.top || height > needed
    const distance = partTop - (isTooHigh ? view.top : Math.min(partTop, view.bottom - needed))
    if (Math.abs(distance) < 1) return true
    scrollAround(element, distance)
  }
  return false
}

/** Moves the element up by this many px: scrolls what is around it, from the inside to the outside. */
function scrollAround(element: Element, distance: number) {
  const { scrollingElement } = document
  let rest = distance
  for (let box = parentOf(element); box; box = parentOf(box)) {
    const { overflowY, position } = getComputedStyle(box)
    const isScroller =
      box === scrollingElement ? overflowY !== 'hidden' : /auto|scroll/.test(overflowY)
    if (isScroller) {
      const { top } = element.getBoundingClientRect()
      box.scrollBy({ top: rest, behavior: 'instant' })
      rest -= top - element.getBoundingClientRect().top
    }
    // The page behind a panel doesn't move the panel.
    if (position === 'fixed' || Math.abs(rest) < 1) return
  }
}

function parentOf(element: Element): Element | null {
  return element.parentElement ?? (element.getRootNode() as ShadowRoot).host ?? null
}

function reportVisiblePart(frame: HTMLIFrameElement) {
  const visibleWindow = findVisibleWindow()
  const view = withoutBars(visibleWindow, frame)
  const { top, height } = frame.getBoundingClientRect()
  const visiblePart: VisiblePart = {
    top: Math.max(0, view.top - top),
    bottom: Math.min(height, view.bottom - top),
    hasKeyboard: visibleWindow.hasKeyboard,
  }
  channel().post('visiblePart', visiblePart, frame)
}

/** The part of the window that a phone's keyboard leaves free. */
function findVisibleWindow() {
  const { offsetTop, height, scale } = visualViewport!
  // A zoom makes `height` smaller, too. Multiplied by `scale`, `height` is smaller than the window only if a
  // keyboard is open.
  const hasKeyboard = innerHeight - height * scale > MIN_KEYBOARD_HEIGHT
  return hasKeyboard
    ? { top: offsetTop, bottom: offsetTop + height, hasKeyboard }
    : { top: 0, bottom: innerHeight, hasKeyboard }
}

/** Leaves out of `view` what bars of the site cover of the element, like a header that stays. */
function withoutBars(view: Span, element: Element): Span {
  const box = element.getBoundingClientRect()
  const left = Math.max(0, box.left)
  const width = Math.min(innerWidth, box.right) - left
  const top = Math.max(view.top, box.top)
  const bottom = Math.min(view.bottom, box.bottom)
  if (top >= bottom || width <= 0) return view
  const middle = (top + bottom) / 2
  const findEdge = (edge: number) =>
    median(COLUMNS.map(share => findBarEnd(element, left + share * width, edge, middle)))
  const [barEnd, barStart] = [findEdge(top + 1), findEdge(bottom - 1)]
  return {
    top: barEnd > top + 1 ? barEnd : view.top,
    bottom: barStart < bottom - 1 ? barStart : view.bottom,
  }
}

/** Finds where a bar ends that begins at `edge`. What covers even the element's `middle` is no bar. */
function findBarEnd(element: Element, x: number, edge: number, middle: number) {
  const start = [edge, edge + Math.sign(middle - edge) * MAX_GAP].find(y =>
    isCovered(element, x, y),
  )
  if (start === undefined || isCovered(element, x, middle)) return edge
  let [covered, free] = [start, middle]
  while (Math.abs(free - covered) > 0.25) {
    const between = (covered + free) / 2
    if (isCovered(element, x, between)) covered = between
    else free = between
  }
  return Math.round(free)
}

function isCovered(element: Element, x: number, y: number) {
  const hit = (element.getRootNode() as Document | ShadowRoot)
    .elementsFromPoint(x, y)
    .find(found => !found.closest(OWN_BARS_SELECTOR))
  return hit !== undefined && !element.contains(hit)
}

const median = (three: number[]) => three.sort((a, b) => a - b)[1]!

/**
 * Whether the shopper has gone back to a screen, whose old scroll position `page-history.ts` restores, and has done
 * nothing since. In WebKit, a frame takes this screen for a new one, and asks to be shown from its top.
 */
export function isRestoringPosition() {
  return 'pm_top' in Object(history.state) && findLastAct() !== 'input'
}

/** Whether the shopper has last used this frame, and not the page around it or another frame. */
function isInUse(frame: HTMLIFrameElement) {
  return (frame.getRootNode() as Document | ShadowRoot).activeElement === frame
}

function reportToFramesInUse() {
  for (const frame of pellmoraWidget.frameElements)
    if (isInUse(frame) || hasOpenPopUp(frame)) reportVisiblePart(frame)
}

// A phone's keyboard opens and closes without an event in the frame.
visualViewport!.addEventListener('resize', reportToFramesInUse)

let scrollEndTimer = 0
// With `capture`, this also gets the events of an element in which the site scrolls its content.
addEventListener(
  'scroll',
  () => {
    clearTimeout(scrollEndTimer)
    scrollEndTimer = window.setTimeout(reportToFramesInUse, SCROLL_END_MS)
  },
  { capture: true, passive: true },
)

onStep(() => {
  pellmoraWidget.scrollToProductStart = undefined
})
