/** Keeps a tap on an inner control from being one on what lies around it as well. */
export function stopEvent(event: Event) {
  event.stopPropagation()
  event.preventDefault()
}
