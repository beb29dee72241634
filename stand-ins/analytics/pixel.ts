/**
 * Replaces the script of Facebook's analytics pixel: records the commands that the page has queued in
 * `fbq`, and all later ones.
 */
declare global {
  interface Window {
    /** Each command with its arguments, in order. */
    facebookPixelCommands?: unknown[][]
  }
}

const received: unknown[][] = []
window.facebookPixelCommands = received

const pixel = window.fbq
if (pixel) {
  received.push(...pixel.queue.splice(0))
  pixel.callMethod = (...command) => received.push(command)
}

export {}
