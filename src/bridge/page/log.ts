/** Whether `log` writes to the console. `pellmoraWidget.utils.setLogger(true)` turns this on. */
let isLogging = false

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
