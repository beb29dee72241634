/** Stands for the script of the pixel: takes over the page's queue and keeps every command. */
declare global {
  interface Window {
    /** Each command with its arguments, in order. */
    receivedByPixel?: unknown[][]
  }
}

const received: unknown[][] = []
window.receivedByPixel = received

const pixel = window.fbq
if (pixel) {
  received.push(...pixel.queue.splice(0))
  pixel.callMethod = (...command) => received.push(command)
}

export {}
