/**
 * Replaces the script of Facebook's analytics pixel in tests. It records the commands that the page gives
 * to `fbq`.
 */
declare global {
  interface Window {
    /** Each command with its arguments, the oldest first. */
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
