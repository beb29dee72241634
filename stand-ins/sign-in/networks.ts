import { simulatedFaults } from '../simulated-faults'
import { openSignInDialog } from './sign-in-dialog'

/**
 * Defines `gapi` in this window, as Google's script does. A page has to load the `auth2` module before
 * the shopper can sign in.
 */
export function defineGoogleSignIn(): void {
  if (simulatedFaults.get('signIn') === 'silent') return
  const auth = {
    // biome-ignore lint/suspicious/noThenProperty: Google's object has this method, too, and is no promise
    then: (ready: () => void) => void setTimeout(ready),
    async signIn() {
      const access_token = await openSignInDialog('Google').catch(() =>
        Promise.reject(error('denied')),
      )
      if (!access_token) throw error('popup_closed_by_user')
      return { getAuthResponse: () => ({ access_token }) }
    },
  }
  let isReady = false
  window.gapi = {
    load(_module, callback) {
      this.auth2 = {
        init() {
          isReady = true
          return auth
        },
        getAuthInstance: () => (isReady ? auth : null),
      }
      setTimeout(callback)
    },
  }
}

const error = (code: string) => ({ error: code })

/** Defines `FB` in this window, as Facebook's script does. */
export function defineFacebookSignIn(): void {
  if (simulatedFaults.get('signIn') === 'silent') return
  let appId = ''
  window.FB = {
    init(options) {
      appId = options.appId
    },
    async login(callback) {
      if (!appId) throw new Error('FB.login() called before FB.init().')
      const accessToken = await openSignInDialog('Facebook').catch(() => undefined)
      callback({ authResponse: accessToken ? { accessToken } : null })
    },
  }
}
