/** Keeps a tap on a control from also tapping the element around it, like a tile that opens a product. */
export function stopEvent(event: Event) {
  event.stopPropagation()
  event.preventDefault()
}
