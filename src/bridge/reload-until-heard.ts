/**
 * A phone's connection may drop just one frame's page, and not every browser tells. One that says nothing
 * is loaded again, ever more seldom, until it has started: then the answered function is called.
 */
export function reloadUntilHeard(frame: HTMLIFrameElement): () => void {
  let pause = 500
  let isHeard = false
  let timer: ReturnType<typeof setTimeout>
  const loadAgainIn = (time: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      // The browser loads a frame anew that is put into the page again.
      frame.parentElement?.append(frame)
      wait()
    }, time)
  }
  const wait = () => {
    pause *= 2
    // A slow page has its time.
    loadAgainIn(pause * 10)
  }
  const hear = ({ source }: MessageEvent) => {
    if (source !== frame.contentWindow) return
    isHeard = true
    loadAgainIn(pause * 10)
  }
  // What is there has spoken by then, or soon will; a browser's own words in its place never do.
  const check = () => {
    if (!isHeard) loadAgainIn(pause)
    isHeard = false
  }
  window.addEventListener('message', hear)
  frame.addEventListener('load', check)
  wait()
  return () => {
    clearTimeout(timer)
    window.removeEventListener('message', hear)
    frame.removeEventListener('load', check)
  }
}
