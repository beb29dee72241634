/**
 * Some programs that fill in forms send only a "change" event, but many of our fields listen to "input". Browsers
 * send their own "change" events after an "input" event.
 */
export function sendMissingInputEvents(view: Element) {
  view.addEventListener(
    'change',
    ({ isTrusted, target }) => {
      if (!isTrusted) target!.dispatchEvent(new Event('input', { bubbles: true }))
    },
    true,
  )
}
