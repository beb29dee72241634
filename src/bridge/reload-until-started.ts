/**
 * Loads a frame again and again until its page has started, because a phone's connection can lose the page of
 * a single frame. The caller must call the returned function when the page has started.
 */
export function reloadUntilStarted(frame: HTMLIFrameElement): () => void {
  let pauseMs = 500
  let hasSentMessage = false
  let timer: ReturnType<typeof setTimeout>
  const loadAgainIn = (delayMs: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      // This moves the frame to the place where it already is, which makes the browser load it again.
      frame.parentElement?.append(frame)
      waitForSlowPage()
    }, delayMs)
  }
  const waitForSlowPage = () => {
    pauseMs *= 2
    loadAgainIn(pauseMs * 10)
  }
  // A page that has sent a message is loading well, and gets more time for the rest of its scripts.
  const onMessage = ({ source }: MessageEvent) => {
    if (source !== frame.contentWindow) return
    hasSentMessage = true
    loadAgainIn(pauseMs * 10)
  }
  // The load event also occurs for the browser's error page. So a frame that has sent no message loads again
  // soon after the event.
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
