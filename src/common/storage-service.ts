import { register } from '../bridge/remote-function'
import type { StorageAction } from '../bridge/remote-functions'
import { storageProvider } from '../bridge/storage-provider'
import { lazyService } from '../tools/lazy-service'

/** The storage that the phone gives to the app. Web pages can't read it. */
interface PhoneStorage {
  store(key: string, value: unknown): PromiseLike<unknown>
  fetch(key: string): PromiseLike<unknown>
  remove(key: string): PromiseLike<unknown>
}

/**
 * Names of the cookies that keep the shopper signed in. The phone app stores copies, because phones lose
 * cookies.
 */
export const PM_COOKIES: readonly string[] = [
  '_Orvix_session',
  '_Orvix_uuid',
  'user_id',
  'remember_token',
]

type Operation = keyof PhoneStorage
type StoredValue = string | null | undefined

/**
 * Stores a few texts that are still needed after the page is closed. The phone app stores them itself. Our
 * frames on a merchant's site ask the merchant's page to store them.
 */
export class StorageService {
  private isPhoneApp = false
  private phoneStorage?: PhoneStorage

  store(key: string, value: unknown): Promise<StoredValue> {
    return this.perform('store', key, value)
  }

  fetch(key: string): Promise<StoredValue> {
    return this.perform('fetch', key)
  }

  remove(key: string): Promise<StoredValue> {
    return this.perform('remove', key)
  }

  /** Called when the installed phone app starts. Values are then read from the phone's storage. */
  initMobile(phoneStorage: PhoneStorage) {
    this.phoneStorage = phoneStorage
    this.initWebMobile()
  }

  /**
   * Called when the phone app starts as a page in a browser, or the cart's page in a tab of its own. Values are
   * then in the browser's storage.
   */
  initWebMobile() {
    this.isPhoneApp = true
    register('Storage_dispatchAction', action => this.dispatchAction(action))
  }

  /** Reads or changes a value for another window, but never the cookies of the shopper's login. */
  async dispatchAction({ action_name, action_params }: StorageAction): Promise<StoredValue> {
    const { key } = action_params
    if (PM_COOKIES.includes(key)) throw new Error(`No window may ask for ${key}`)
    if (action_name === 'store') return this.store(key, action_params.value)
    if (action_name === 'fetch') return this.fetch(key)
    if (action_name === 'remove') return this.remove(key)
    console.error(`Received an unknown storage action: ${action_name}`)
  }

  private async perform(operation: Operation, key: string, value?: unknown): Promise<StoredValue> {
    // Any script on a page can read its local storage, so the login is never stored there.
    const isLogin = PM_COOKIES.includes(key)
    if (!this.isPhoneApp) return isLogin ? undefined : storageProvider[operation](key, value)
    const isAllowed = !isLogin || operation === 'remove'
    const localValue = isAllowed ? this.performLocally(operation, key, value) : undefined
    const logLine = `StorageService called with: ${operation}, ${key}`
    if (!this.phoneStorage) {
      console.debug(`${logLine}, native`)
      return localValue
    }
    try {
      const answer = await this.phoneStorage[operation](key, value)
      console.debug(`${logLine}, mobile`)
      // For a value that was never stored, some phones answer the text "null".
      return answer == null || answer === 'null' ? undefined : String(answer)
    } catch (failure) {
      console.error(`${logLine}, mobile`, failure)
      throw failure
    }
  }

  /** Uses the browser's local storage. If the phone stores the values, too, errors here don't matter. */
  private performLocally(operation: Operation, key: string, value?: unknown): StoredValue {
    try {
      return localOperations[operation](key, value)
    } catch (failure) {
      if (!this.phoneStorage) throw failure
    }
  }
}

const localOperations: Record<Operation, (key: string, value: unknown) => StoredValue> = {
  store: (key, value) => void localStorage.setItem(key, String(value)),
  fetch: key => localStorage.getItem(key),
  remove: key => void localStorage.removeItem(key),
}

export const storage = lazyService(() => new StorageService())
