import { pellmoraWidget } from './pellmora-widget'
import { register } from './remote-function'
import type { StorageAction } from './remote-functions'

declare module './pellmora-widget' {
  interface SdkGlobal {
    WebStorageProvider?: typeof WebStorageProvider
    webStorageProvider?: WebStorageProvider
  }
}

/**
 * Stores values for the shopper in the local storage of the merchant's site. Frames ask the merchant's page
 * to do that, because they can't use the site's storage themselves.
 */
export class WebStorageProvider {
  private static instance?: WebStorageProvider

  static getInstance(): WebStorageProvider {
    if (!WebStorageProvider.instance) {
      const provider = new WebStorageProvider()
      register('Storage_dispatchAction', action => provider.dispatchAction(action))
      WebStorageProvider.instance = provider
    }
    return WebStorageProvider.instance
  }

  async dispatchAction({ action_name, action_params }: StorageAction) {
    if (action_name === 'store') return this.store(action_params.key, action_params.value)
    if (action_name === 'fetch') return this.fetch(action_params.key)
    if (action_name === 'remove') return this.remove(action_params.key)
  }

  async store(key: string, value: unknown): Promise<undefined> {
    console.debug('store', key)
    localStorage.setItem(key, String(value))
  }

  async fetch(key: string) {
    console.debug('fetch', key)
    return localStorage.getItem(key)
  }

  async remove(key: string): Promise<undefined> {
    console.debug('remove', key)
    localStorage.removeItem(key)
  }
}

/** Lets the frames of this page store values, unless another script of the page already does that. */
export function provideWebStorage() {
  pellmoraWidget.WebStorageProvider ??= WebStorageProvider
  pellmoraWidget.webStorageProvider ??= pellmoraWidget.WebStorageProvider.getInstance()
}
