import { createSimulatedPhone } from '../../phone/simulated-phone'

/*
 * Makes a page in a browser work as if it were in the phone app. `window.phone` triggers what happens on a phone
 * outside the app, such as a notification.
 */

/** The phone's system, from the page's address: "/store_mobile/?native-shell=iOS". */
const platform = new URLSearchParams(location.search).get('native-shell') ?? 'Android'
Object.assign(window, createSimulatedPhone(platform))
