/**
 * Stands for the Google tag: records the commands in the page's `dataLayer`, old and new. Like the
 * real tag it ignores commands that aren't `arguments` objects.
 */
declare global {
  interface Window {
    /** Each command with its arguments, in order. */
    receivedByTag?: unknown[][]
  }
}

const received: unknown[][] = []
window.receivedByTag = received

const record = (command: unknown) => {
  if (String(command) === '[object Arguments]') received.push([...(command as unknown[])])
}
const layer = window.dataLayer ?? []
window.dataLayer = layer
for (const command of layer) record(command)
layer.push = (...commands) => {
  for (const command of commands) record(command)
  return Array.prototype.push.apply(layer, commands)
}

export {}
