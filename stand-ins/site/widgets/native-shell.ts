import { createStandInShell } from '../../shell/shell'

/*
 * Lets a page in the browser run as if it were inside the phone app. The app's native part, the shell, is a
 * stand-in. `window.phone` triggers what happens on a phone outside the app, such as a notification.
 */

/** The phone's system, from the page's address: "/store_mobile/?native-shell=iOS". */
const platform = new URLSearchParams(location.search).get('native-shell') ?? 'Android'
const { shell, phone, calls } = createStandInShell(platform)
Object.assign(window, { nativeShell: shell, phone, shellCalls: calls })
