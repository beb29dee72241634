import { createSimulatedPhone } from '../../phone/simulated-phone'

/*
 * Makes a page in a browser work as if it were in the phone app. `window.phone` simulates what the phone
 * itself does, such as receiving a notification.
 */

/** The phone's system, from the page's address: "/store_mobile/?native-shell=iOS". */
const platform = new URLSearchParams(location.search).get('native-shell') ?? 'Android'
Object.assign(window, createSimulatedPhone(platform))
