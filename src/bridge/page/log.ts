/**
 * What the SDK writes to the console of a merchant's page. Ordinary lines are off until somebody at
 * the console, or the site's own code, turns them on. Nothing that names a shopper goes here.
 */
let logging = false

export function setLogger(on: boolean) {
  logging = on
}

export function log(message: string, ...data: unknown[]) {
  if (logging) console.log(`pellmora-widget: ${message}`, ...data)
}

export function errorLog(message: string, ...data: unknown[]) {
  console.error(`pellmora-widget: ${message}`, ...data)
}
