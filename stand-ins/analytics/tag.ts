/**
 * Replaces the script of Google's analytics tag in tests. It records the commands that the page puts into
 * `dataLayer`. Like the real tag, it ignores a command that isn't an `arguments` object.
 */
declare global {
  interface Window {
    /** Each command with its arguments, the oldest first. */
    googleTagCommands?: unknown[][]
  }
}

const received: unknown[][] = []
window.googleTagCommands = received

const recordCommand = (command: unknown) => {
  if (String(command) === '[object Arguments]') received.push([...(command as unknown[])])
}
const dataLayer = window.dataLayer ?? []
window.dataLayer = dataLayer
for (const command of dataLayer) recordCommand(command)
dataLayer.push = (...commands) => {
  for (const command of commands) recordCommand(command)
  return Array.prototype.push.apply(dataLayer, commands)
}

export {}
