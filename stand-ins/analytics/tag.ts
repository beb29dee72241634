/**
 * Replaces the script of Google's analytics tag: records the commands in the page's `dataLayer`, old
 * and new. Like the real tag it ignores commands that aren't `arguments` objects.
 */
declare global {
  interface Window {
    /** Each command with its arguments, in order. */
    googleTagCommands?: unknown[][]
  }
}

const received: unknown[][] = []
window.googleTagCommands = received

const record = (command: unknown) => {
  if (String(command) === '[object Arguments]') received.push([...(command as unknown[])])
}
const dataLayer = window.dataLayer ?? []
window.dataLayer = dataLayer
for (const command of dataLayer) record(command)
dataLayer.push = (...commands) => {
  for (const command of commands) record(command)
  return Array.prototype.push.apply(dataLayer, commands)
}

export {}
