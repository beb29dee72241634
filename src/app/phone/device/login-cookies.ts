import { orvix } from '../../../client/orvix'
import { PM_COOKIES, storage } from '../../../common/storage-service'
import { shellPlugin } from '../../../outside/native-shell'
import { withTimeout } from '../../../tools/with-timeout'

/** The visitor, whoever she is: that outlives her sign-out. */
const VISITOR = '_Orvix_uuid'

/** A phone that takes longer has a fault, and the app begins without them. */
const RESTORED_WITHIN = 3000

/**
 * Phones forget cookies. Those of the shopper's login come back before the backend is asked anything,
 * which would give her others. What is still there is newer than what was kept, and may hold her cart.
 */
export async function loadCookies() {
  const cookies = shellPlugin('cookies')
  if (!cookies) return
  const host = orvix().getAPIHost()
  const left = cookies.read(host).catch(() => ({}) as Record<string, string>)
  const restore = async (name: string) => {
    if ((await left)[name]) return
    const value = await storage().fetch(name)
    if (!value) return
    await cookies.set(host, name, value)
    console.debug(`Restored the cookie ${name}`)
  }
  await withTimeout(RESTORED_WITHIN, Promise.allSettled(PM_COOKIES.map(restore)))
}

/** Keeps the login of whoever has just signed in. */
export async function saveCookies() {
  try {
    const found = await shellPlugin('cookies')?.read(orvix().getAPIHost())
    if (!found) return
    for (const name of PM_COOKIES) {
      const value = found[name]
      await (value ? storage().store(name, value) : storage().remove(name))
      console.debug(`Stored the cookie ${name}`)
    }
  } catch (failure) {
    console.error("Can't load cookies", failure)
  }
}

/** Nobody is signed in by them again, here or after the next start. */
export async function forgetCookies() {
  const gone = PM_COOKIES.filter(name => name !== VISITOR)
  await Promise.allSettled(gone.map(name => storage().remove(name)))
  const cookies = shellPlugin('cookies')
  if (!cookies) return
  const host = orvix().getAPIHost()
  const { [VISITOR]: visitor } = await cookies.read(host)
  await cookies.clear()
  if (visitor) await cookies.set(host, VISITOR, visitor)
}
