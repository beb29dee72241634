/**
 * Stands for the Google tag on a page. Like the real one it takes over the page's list of commands,
 * old ones first, and sees only commands in the form of an `arguments` object.
 */
declare global {
  interface Window {
    /** Each command with its arguments, in order. */
    receivedByTag?: unknown[][]
  }
}

const received: unknown[][] = []
window.receivedByTag = received

const take = (command: unknown) => {
  if (String(command) === '[object Arguments]') received.push([...(command as unknown[])])
}
const layer = window.dataLayer ?? []
window.dataLayer = layer
for (const command of layer) take(command)
layer.push = (...commands) => {
  for (const command of commands) take(command)
  return Array.prototype.push.apply(layer, commands)
}

export {}
