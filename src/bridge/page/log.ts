/**
 * Whether `log` writes to the console. A developer turns it on with `pellmoraWidget.utils.setLogger(true)`.
 */
let isLogging = false

/** Turns `log` on or off. */
export function setLogger(on: boolean) {
  isLogging = on
}

/** Logs a message for developers. Never log a shopper's data. */
export function log(message: string, ...data: unknown[]) {
  if (isLogging) console.log(`pellmora-widget: ${message}`, ...data)
}

export function errorLog(message: string, ...data: unknown[]) {
  console.error(`pellmora-widget: ${message}`, ...data)
}
