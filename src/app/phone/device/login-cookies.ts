import { orvix } from '../../../client/orvix'
import { PM_COOKIES, storage } from '../../../common/storage-service'
import { shellPlugin } from '../../../outside/native-shell'
import { waitAtMost } from '../../../tools/wait-at-most'

/** The cookie that identifies this phone's user, signed in or not. It stays after a sign-out. */
const VISITOR_COOKIE = '_Orvix_uuid'

/** After this time, the app starts without the saved cookies. */
const RESTORE_TIMEOUT_MS = 3000

/**
 * Puts the saved login cookies back into the phone, which can lose its cookies when the app is closed. Called
 * before the first request: without cookies, the backend would answer with new ones.
 */
export async function loadCookies() {
  const cookies = shellPlugin('cookies')
  if (!cookies) return
  const host = orvix().getAPIHost()
  const existing = cookies.read(host).catch(() => ({}) as Record<string, string>)
  const restore = async (name: string) => {
    // A cookie that the phone still has is newer than its saved copy.
    if ((await existing)[name]) return
    const value = await storage().fetch(name)
    if (!value) return
    await cookies.set(host, name, value)
    console.debug(`Restored the cookie ${name}`)
  }
  await waitAtMost(RESTORE_TIMEOUT_MS, Promise.allSettled(PM_COOKIES.map(restore)))
}

/** Saves the login cookies in the phone's storage, after a sign-in. */
export async function saveCookies() {
  try {
    const cookies = await shellPlugin('cookies')?.read(orvix().getAPIHost())
    if (!cookies) return
    for (const name of PM_COOKIES) {
      const value = cookies[name]
      await (value ? storage().store(name, value) : storage().remove(name))
      console.debug(`Stored the cookie ${name}`)
    }
  } catch (failure) {
    console.error("Can't load cookies", failure)
  }
}

/** After a sign-out: deletes the login cookies, and their copies in the phone's storage. */
export async function forgetCookies() {
  const loginCookies = PM_COOKIES.filter(name => name !== VISITOR_COOKIE)
  await Promise.allSettled(loginCookies.map(name => storage().remove(name)))
  const cookies = shellPlugin('cookies')
  if (!cookies) return
  const host = orvix().getAPIHost()
  const { [VISITOR_COOKIE]: visitor } = await cookies.read(host)
  await cookies.clear()
  if (visitor) await cookies.set(host, VISITOR_COOKIE, visitor)
}
