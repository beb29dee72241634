/** For a control inside another one: a tap on it doesn't count as a tap on the outer one as well. */
export function stopEvent(event: Event) {
  event.stopPropagation()
  event.preventDefault()
}
