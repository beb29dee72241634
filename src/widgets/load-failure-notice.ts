/** So long a page of ours may say nothing before it has started, in ms. */
const PATIENCE = 8000
/** One that is there has spoken before its frame is loaded, or so soon after that, in ms. */
const SILENCE = 500
/** A timer that comes later than this, in ms, tells of a phone that slept, or was too busy to load. */
const SLEPT = 1000

/**
 * In place of a part of the shop that does not come: what happened, and a way on. A browser says it in
 * words of its own, which in a frame lead nowhere.
 */
export function loadFailureNotice(tryAgain: () => void): HTMLElement {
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

/** Shows that notice for a frame, until its page has started: then the answered function is called. */
export function watchFrameLoading(frame: HTMLIFrameElement): () => void {
  // Not put away wholly: browsers let such a frame's page, which may still come, wait for everything.
  const show = (isShown: boolean) =>
    Object.assign(frame.style, {
      position: isShown ? '' : 'absolute',
      visibility: isShown ? '' : 'hidden',
    })
  let isHeard = false
  let patience: ReturnType<typeof setTimeout>
  const notice = loadFailureNotice(() => {
    show(true)
    isHeard = false
    wait()
    // The browser loads a frame anew that is put into the page again.
    frame.parentElement?.append(frame)
  })
  const explain = () => {
    clearTimeout(patience)
    show(false)
    frame.after(notice)
  }
  const wait = () => {
    clearTimeout(patience)
    const end = Date.now() + PATIENCE
    patience = setTimeout(() => (Date.now() - end > SLEPT ? wait() : explain()), PATIENCE)
  }
  const hear = ({ source }: MessageEvent) => {
    if (source !== frame.contentWindow) return
    isHeard = true
    if (!notice.isConnected) wait()
  }
  const check = () => setTimeout(() => isHeard || explain(), SILENCE)
  window.addEventListener('message', hear)
  frame.addEventListener('load', check)
  wait()
  return () => {
    clearTimeout(patience)
    window.removeEventListener('message', hear)
    frame.removeEventListener('load', check)
    notice.remove()
    show(true)
  }
}
