/**
 * Loads a frame again and again, after growing pauses, until its page has started. A phone's connection can
 * lose the page of a single frame, and not every browser reports that. Returns a function that the caller
 * must call when the page has started.
 */
export function reloadUntilStarted(frame: HTMLIFrameElement): () => void {
  let pauseMs = 500
  let hasSentMessage = false
  let timer: ReturnType<typeof setTimeout>
  const loadAgainIn = (delayMs: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      // Browsers load a frame again when its element is appended again.
      frame.parentElement?.append(frame)
      waitForSlowPage()
    }, delayMs)
  }
  const waitForSlowPage = () => {
    pauseMs *= 2
    loadAgainIn(pauseMs * 10)
  }
  // The page's first message comes before all of its scripts have run. So the page now gets more time to
  // start, before it is loaded again.
  const onMessage = ({ source }: MessageEvent) => {
    if (source !== frame.contentWindow) return
    hasSentMessage = true
    loadAgainIn(pauseMs * 10)
  }
  // The load event also comes for a browser's error page. That page never sends a message, but our pages do
  // so before the load event or soon after it.
  const onLoad = () => {
    if (!hasSentMessage) loadAgainIn(pauseMs)
    hasSentMessage = false
  }
  window.addEventListener('message', onMessage)
  frame.addEventListener('load', onLoad)
  waitForSlowPage()
  return () => {
    clearTimeout(timer)
    window.removeEventListener('message', onMessage)
    frame.removeEventListener('load', onLoad)
  }
}
