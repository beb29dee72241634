import { channel } from '../bridge/channel'
import type { Part, VisiblePart } from '../bridge/outer-page/show-part'
import { findScreenStart } from './find-screen-start'

/*
 * The frame's side of `bridge/outer-page/show-part.ts`. This asks the merchant's page which part of the frame the
 * shopper sees, and keeps pop-ups and the field in use there.
 *
 * The loader on a merchant's page can be older than this frame, and then doesn't answer. Until its first answer,
 * the frame measures itself, and scrolls as far as the browser lets it.
 */

/** In px: with less height, a pop-up can't show its text together with its buttons. */
const MIN_POPUP_HEIGHT = 480
/** In px: the least height of a modal. Its middle scrolls, so that its title and its buttons always show. */
const MIN_MODAL_HEIGHT = 280
/** In px: the space above and below a field, for its label and for an error. */
const FIELD_MARGIN = 24
/** In px: the space below a field that suggests texts. */
const SUGGESTIONS_HEIGHT = 200
const FIELD_SELECTOR = 'input:not([type="checkbox"], [type="radio"]), textarea'
const SUGGESTING_FIELD_SELECTOR = '[role="combobox"], [type="search"]'

/**
 * The pop-ups, modals and toasts over this frame. If one is higher than the visible part, the value is where it
 * begins, in px from the frame's top.
 */
const fittedViews = new Map<HTMLElement, number | undefined>()
let hasAnswer = false
let hasKeyboard = false
/** The field that the shopper has just tapped. When the keyboard is open, the field must be in sight. */
let tappedField: Element | undefined
let removeRoomBelowField = () => {}

channel().addListener('visiblePart', data => {
  const part = data as VisiblePart
  const isKeyboardMoving = part.hasKeyboard !== hasKeyboard
  hasAnswer = true
  hasKeyboard = part.hasKeyboard
  fitAllViews(part, isKeyboardMoving)
  // The keyboard can be open for a field that got the focus before this script has loaded.
  const field = isKeyboardMoving ? document.activeElement : tappedField
  if (!hasKeyboard) removeRoomBelowField()
  else if (field?.matches(FIELD_SELECTOR)) showField(field, part)
})
addEventListener('resize', () => {
  // All views have to be fitted again: their distance from the frame's end has changed.
  for (const view of fittedViews.keys()) fittedViews.set(view, undefined)
  findPartForViews()
})
addEventListener('focusin', ({ target }) => {
  tappedField = (target as Element).matches(FIELD_SELECTOR) ? (target as Element) : undefined
  if (tappedField) askOuterPage()
})
askOuterPage()

/**
 * Keeps a view within the part of this frame that the shopper sees. If a pop-up doesn't fit there, the merchant's
 * page scrolls to show more of the frame.
 */
export function fitView(view: HTMLElement) {
  fittedViews.set(view, undefined)
  findPartForViews()
}

function findPartForViews() {
  const views = [...fittedViews.keys()].filter(({ isConnected }) => isConnected)
  // Toasts are small, and no reason to scroll.
  const hasLayer = views.some(({ classList }) => classList.contains('pm-layer'))
  if (views.length) findVisiblePart(hasLayer ? { height: MIN_POPUP_HEIGHT } : undefined)
}

/** Scrolls to a new screen, if the shopper doesn't see its beginning. */
export function showScreen(screen: Element) {
  const { start, height } = findScreenStart(screen)
  // In a panel, this element scrolls, and keeps the position of the last screen.
  const scroller = screen.closest('.pm-content')
  const hidden = (scroller?.getBoundingClientRect().top ?? 0) - screen.getBoundingClientRect().top
  if (hidden > 0) scroller?.scrollBy({ top: -hidden, behavior: 'instant' })
  const { top } = start.getBoundingClientRect()
  // Only a frame with a fixed height scrolls itself. Other frames are as high as their content, but not yet while they
  // load. So before the shopper has used this frame, it doesn't scroll down.
  if (top < 0 || (start !== screen && document.hasFocus())) scrollBy({ top, behavior: 'instant' })
  findVisiblePart({
    top: start.getBoundingClientRect().top,
    height,
    isProduct: start !== screen,
  })
}

/** Scrolls the merchant's page if the shopper doesn't see all of this element. */
export function showElement(element: Element) {
  const { top, height } = element.getBoundingClientRect()
  askOuterPage({ top, height })
}

function askOuterPage(part?: Part) {
  channel().post('showPart', part)
}

/** Fits all views again when the visible part is known. With `part`, first scrolls to this part of the frame. */
function findVisiblePart(part?: Part) {
  askOuterPage(part)
  if (hasAnswer) return
  // Only an observer can tell how much of a frame is in view.
  const observer = new IntersectionObserver(([entry]) => {
    observer.disconnect()
    if (hasAnswer) return
    const { top, bottom } = entry!.intersectionRect
    fitAllViews({ top, bottom })
    if (!part || !document.hasFocus()) return
    const height = Math.min(part.height, MIN_POPUP_HEIGHT)
    const partTop = part.top ?? Math.max(0, Math.min(top, innerHeight - height))
    if (partTop >= top && partTop + height <= bottom) return
    scrollOuterPage(partTop, height, part.top === undefined ? 'nearest' : 'start')
    findVisiblePart()
  })
  observer.observe(document.documentElement)
}

/** Scrolls the merchant's page, which a frame can do only by scrolling to an element. WebKit ignores even that. */
function scrollOuterPage(top: number, height: number, block: ScrollLogicalPosition) {
  const marker = document.createElement('div')
  marker.style.cssText = `position: absolute; top: ${scrollY + top}px; height: ${height}px`
  document.body.append(marker)
  marker.scrollIntoView({ block, behavior: 'instant' })
  marker.remove()
}

function fitAllViews(part: Pick<VisiblePart, 'top' | 'bottom'>, isKeyboardMoving = false) {
  for (const [view, start = Number.POSITIVE_INFINITY] of fittedViews) {
    const minHeight = view.matches('.pm-modal-layer') ? MIN_MODAL_HEIGHT : MIN_POPUP_HEIGHT
    // A view that is too high stays where it is while the shopper scrolls to its end.
    const isScrolledTo =
      part.bottom - part.top < minHeight && part.top > start && part.top < start + minHeight
    if (!view.isConnected) fittedViews.delete(view)
    else if (isKeyboardMoving || !isScrolledTo) fittedViews.set(view, setStyles(view, part))
  }
}

/**
 * Sets the CSS properties that keep a view's content in the visible part. Returns where a view that is too high begins.
 */
function setStyles({ style }: HTMLElement, { top, bottom }: Pick<VisiblePart, 'top' | 'bottom'>) {
  const above = Math.max(0, Math.min(top, innerHeight - MIN_POPUP_HEIGHT))
  const below = Math.max(0, innerHeight - Math.max(bottom, above + MIN_POPUP_HEIGHT))
  // A pop-up that doesn't fit extends below the visible part. A modal is made lower instead, so that its
  // buttons stay in view.
  const belowModal = Math.max(0, innerHeight - Math.max(bottom, above + MIN_MODAL_HEIGHT))
  const isCut = above + below > 1
  // The page scrolls until this height is in view, with an error of a pixel.
  const isTooSmall = isCut && bottom - above < MIN_POPUP_HEIGHT - 1
  style.setProperty('--pm-above', `${above}px`)
  style.setProperty('--pm-below', `${below}px`)
  style.setProperty('--pm-below-modal', `${belowModal}px`)
  style.setProperty('--pm-stand', isTooSmall ? 'start' : 'center')
  style.setProperty('--pm-overscroll', isCut ? 'auto' : 'contain')
  // With `auto`, the shopper can scroll the merchant's page from within the modal, and so see all of it.
  style.setProperty('--pm-modal-overscroll', isTooSmall ? 'auto' : 'contain')
  style.touchAction = isCut ? 'pan-y pinch-zoom' : ''
  return isTooSmall ? above : undefined
}

/** Scrolls the list around a field until the keyboard covers neither the field nor its suggestions. */
function showField(field: Element, { top, bottom }: VisiblePart) {
  tappedField = undefined
  const box = field.getBoundingClientRect()
  const start = box.top - FIELD_MARGIN
  const end =
    box.bottom + (field.matches(SUGGESTING_FIELD_SELECTOR) ? SUGGESTIONS_HEIGHT : FIELD_MARGIN)
  const distance = Math.min(start - top, Math.max(0, end - bottom))
  const list = findScroller(field)
  if (!list) return askOuterPage({ top: start, height: end - start })
  const { scrollHeight, clientHeight, scrollTop, style } = list
  const missing = distance + scrollTop + clientHeight - scrollHeight
  if (missing > 0) {
    removeRoomBelowField()
    const { paddingBottom } = getComputedStyle(list)
    style.paddingBottom = `calc(${paddingBottom} + ${missing}px)`
    removeRoomBelowField = () => style.removeProperty('padding-bottom')
  }
  list.scrollBy({ top: distance, behavior: 'instant' })
}

function findScroller(element: Element): HTMLElement | undefined {
  let { parentElement: box } = element
  while (box && !/auto|scroll/.test(getComputedStyle(box).overflowY)) box = box.parentElement
  return box ?? undefined
}
