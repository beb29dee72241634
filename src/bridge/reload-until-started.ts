/**
 * Loads a frame again and again, after growing pauses, until its page has started. A phone's connection can
 * lose the page of a single frame, and not every browser reports that. Returns a function that the caller
 * must call when the page has started.
 */
export function reloadUntilStarted(frame: HTMLIFrameElement): () => void {
  let pause = 500
  let isHeard = false
  let timer: ReturnType<typeof setTimeout>
  const loadAgainIn = (time: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      // Browsers load a frame again when its element is appended again.
      frame.parentElement?.append(frame)
      waitForSlowPage()
    }, time)
  }
  const waitForSlowPage = () => {
    pause *= 2
    loadAgainIn(pause * 10)
  }
  // A message shows that the page has loaded, but not that it has started: so the page gets more time.
  const onMessage = ({ source }: MessageEvent) => {
    if (source !== frame.contentWindow) return
    isHeard = true
    loadAgainIn(pause * 10)
  }
  // Our pages send a message before or soon after the load event, a browser's error page never does.
  const onLoad = () => {
    if (!isHeard) loadAgainIn(pause)
    isHeard = false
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
