/**
 * Whether `log` writes to the console of the merchant's page. Only errors are logged until the site's code,
 * or a developer at the console, calls `setLogger(true)`. Never log a shopper's data.
 */
let isLogging = false

/** Turns `log` on or off. */
export function setLogger(on: boolean) {
  isLogging = on
}

export function log(message: string, ...data: unknown[]) {
  if (isLogging) console.log(`pellmora-widget: ${message}`, ...data)
}

export function errorLog(message: string, ...data: unknown[]) {
  console.error(`pellmora-widget: ${message}`, ...data)
}
