import { hasNativeShell } from '../tools/native-shell'
import { isOutermost } from './page/main-window'
import { isPhoneApp } from './page/phone-app'
import { call } from './remote-function'
import type { StorageAction } from './remote-functions'

/**
 * The few texts that a site or the app keeps for a shopper, reached from any of its windows. Every
 * value comes back as a text; a missing one as null.
 */
export const storageProvider = {
  /** Does nothing in the phone app's shell, where the app's own storage keeps the values. */
  makeCall(action_name: StorageAction['action_name'], params: object = {}) {
    if (isPhoneApp() && hasNativeShell()) return undefined
    const action = { action_name, action_params: params } as StorageAction
    return call('Storage_dispatchAction', action, isOutermost())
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
