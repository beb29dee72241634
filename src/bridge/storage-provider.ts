import { hasNativeShell } from '../tools/native-shell'
import { isOurOutermostWindow } from './page/main-window'
import { isPhoneApp } from './page/phone-app'
import { call } from './remote-function'
import type { StorageAction } from './remote-functions'

/**
 * Stores values for the shopper, which all pages and frames on a merchant's site share. `fetch` returns a
 * value as text, or null if it is missing.
 */
export const storageProvider = {
  /**
   * Asks the merchant's page to store, fetch or remove a value. Does nothing in the installed phone app,
   * which has a storage of its own.
   */
  makeCall(action_name: StorageAction['action_name'], params: object = {}) {
    if (isPhoneApp() && hasNativeShell()) return undefined
    const action = { action_name, action_params: params } as StorageAction
    return call('Storage_dispatchAction', action, isOurOutermostWindow())
  },

  store(key: string, value: unknown) {
    return this.makeCall('store', { key, value })
  },

  fetch(key: string) {
    return this.makeCall('fetch', { key })
  },

  remove(key: string) {
    return this.makeCall('remove', { key })
  },
}
