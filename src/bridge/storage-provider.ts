import { hasNativeShell } from '../tools/native-shell'
import { isOurTopWindow } from './page/main-window'
import { isPhoneApp } from './page/phone-app'
import { call } from './remote-function'
import type { StorageAction } from './remote-functions'

/**
 * Stores a few values for the shopper. All windows on the merchant's site, or in the app, share them. Every
 * value is read as a text, and a missing value as null.
 */
export const storageProvider = {
  /**
   * Asks the window that has the storage to run one of the three actions below. In the phone app's native
   * shell this does nothing, because the app has a storage of its own there.
   */
  makeCall(action_name: StorageAction['action_name'], params: object = {}) {
    if (isPhoneApp() && hasNativeShell()) return undefined
    const action = { action_name, action_params: params } as StorageAction
    return call('Storage_dispatchAction', action, isOurTopWindow())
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
