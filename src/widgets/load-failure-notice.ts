/** A frame's page counts as failed if it sends no message for this many ms while it loads. */
const MESSAGE_TIMEOUT_MS = 8000
/**
 * A page that works has usually sent a message before its frame's `load` event. If none has come this many ms
 * after that event, the page counts as failed.
 */
const TIMEOUT_AFTER_LOAD_MS = 500
/**
 * The pause in ms before a failed page loads again by itself for the first time. Each further pause is twice as long.
 */
const FIRST_PAUSE_MS = 1000
/**
 * If a timeout fires more than this many ms too late, the phone has slept, or was too busy to load the page.
 * So the page gets its whole time again.
 */
const MAX_TIMER_LATENESS_MS = 1000

/** Creates the message that a part of the shop didn't load, with a button to try again. */
export function createFailureNotice(tryAgain: () => void): HTMLElement {
  const notice = document.createElement('div')
  const button = document.createElement('button')
  notice.id = 'pellmora-absent'
  notice.setAttribute('role', 'alert')
  notice.textContent = 'This part of the shop has not come yet. Please check your connection.'
  button.type = 'button'
  button.textContent = 'Try again'
  button.addEventListener('click', () => {
    notice.remove()
    tryAgain()
  })
  notice.append(button)
  return notice
}

/**
 * Replaces a frame by a message with a button to try again if the frame's page doesn't start: a browser's own
 * error page may have no such button. The caller has to call the returned function once the page has started.
 *
 * The frame also loads again by itself: the shopper doesn't see that a closed cart is missing, and would tap "Add To
 * Cart" in vain. A page without a `load` event may only be slow, and gets ten times as long.
 */
export function watchFrameLoading(frame: HTMLIFrameElement): () => void {
  // The frame stays in the layout, only invisible: browsers delay the scripts of a frame that isn't
  // displayed, and its page may still load.
  const show = (isShown: boolean) =>
    Object.assign(frame.style, {
      position: isShown ? '' : 'absolute',
      visibility: isShown ? '' : 'hidden',
    })
  let hasMessage = false
  let timeout: ReturnType<typeof setTimeout>
  let pauseMs = FIRST_PAUSE_MS
  const loadAgain = () => {
    hasMessage = false
    restartTimeout()
    // Moves the frame to the end of its parent, which makes the browser load it again.
    frame.parentElement?.append(frame)
  }
  const notice = createFailureNotice(() => {
    show(true)
    loadAgain()
  })
  const loadAgainIn = (delayMs: number) => {
    clearTimeout(timeout)
    timeout = setTimeout(loadAgain, delayMs)
    pauseMs *= 2
  }
  const showNotice = () => {
    show(false)
    if (!notice.isConnected) frame.after(notice)
  }
  const restartTimeout = () => {
    clearTimeout(timeout)
    const end = Date.now() + MESSAGE_TIMEOUT_MS
    timeout = setTimeout(() => {
      if (Date.now() - end > MAX_TIMER_LATENESS_MS) return restartTimeout()
      showNotice()
      loadAgainIn(10 * pauseMs)
    }, MESSAGE_TIMEOUT_MS)
  }
  const onMessage = ({ source }: MessageEvent) => {
    if (source !== frame.contentWindow) return
    hasMessage = true
    restartTimeout()
  }
  const onLoad = () =>
    setTimeout(() => {
      if (hasMessage) return
      if (pauseMs > FIRST_PAUSE_MS) showNotice()
      loadAgainIn(pauseMs)
    }, TIMEOUT_AFTER_LOAD_MS)
  window.addEventListener('message', onMessage)
  frame.addEventListener('load', onLoad)
  restartTimeout()
  return () => {
    clearTimeout(timeout)
    window.removeEventListener('message', onMessage)
    frame.removeEventListener('load', onLoad)
    notice.remove()
    show(true)
  }
}
