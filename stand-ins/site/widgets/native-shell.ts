import { createSimulatedPhone } from '../../phone/simulated-phone'

/*
 * Simulates a phone around a page in the browser, with the plug-ins of the app's native part (its shell).
 * `window.phone` triggers what happens on a phone outside the app, such as a notification.
 */

/** The phone's system, from the page's address: "/store_mobile/?native-shell=iOS". */
const platform = new URLSearchParams(location.search).get('native-shell') ?? 'Android'
Object.assign(window, createSimulatedPhone(platform))
