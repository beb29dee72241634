import { register } from '../bridge/remote-function'
import type { StorageAction } from '../bridge/remote-functions'
import { storageProvider } from '../bridge/storage-provider'
import { service } from '../tools/service'

/** What a phone keeps for the app, beyond the reach of web pages. */
interface NativePreferences {
  store(key: string, value: unknown): PromiseLike<unknown>
  fetch(key: string): PromiseLike<unknown>
  remove(key: string): PromiseLike<unknown>
}

/** The backend's login. The phone app keeps copies, because phones forget cookies. */
export const PM_COOKIES: readonly string[] = [
  '_Orvix_session',
  '_Orvix_uuid',
  'user_id',
  'remember_token',
]

type Operation = keyof NativePreferences
type Value = string | null | undefined

/**
 * The few values that outlive a page, all of them texts. They belong to the merchant's page, or on a
 * phone to the app: every other page asks there.
 */
export class StorageService {
  private ownsValues = false
  private native?: NativePreferences

  store(key: string, value: unknown): Promise<Value> {
    return this.perform('store', key, value)
  }

  fetch(key: string): Promise<Value> {
    return this.perform('fetch', key)
  }

  remove(key: string): Promise<Value> {
    return this.perform('remove', key)
  }

  /** For the app in its shell, whose preferences have the last word. */
  initMobile(native: NativePreferences) {
    this.native = native
    this.initWebMobile()
  }

  /** For the app in a browser. */
  initWebMobile() {
    this.ownsValues = true
    register('Storage_dispatchAction', action => this.dispatchAction(action))
  }

  /** Other windows get at everything but the login. */
  async dispatchAction({ action_name, action_params }: StorageAction): Promise<Value> {
    const { key } = action_params
    if (PM_COOKIES.includes(key)) throw new Error(`No window may ask for ${key}`)
    if (action_name === 'store') return this.store(key, action_params.value)
    if (action_name === 'fetch') return this.fetch(key)
    if (action_name === 'remove') return this.remove(key)
    console.error(`Received an unknown storage action: ${action_name}`)
  }

  private async perform(operation: Operation, key: string, value?: unknown): Promise<Value> {
    // Scripts of every kind can read local storage, above all that of a merchant's page.
    const isLogin = PM_COOKIES.includes(key)
    if (!this.ownsValues) return isLogin ? undefined : storageProvider[operation](key, value)
    const isKeptHere = !isLogin || operation === 'remove'
    const kept = isKeptHere ? this.performHere(operation, key, value) : undefined
    const line = `StorageService called with: ${operation}, ${key}`
    if (!this.native) {
      console.debug(`${line}, native`)
      return kept
    }
    try {
      const answer = await this.native[operation](key, value)
      console.debug(`${line}, mobile`)
      // Some phones have this text for what was never stored.
      return answer == null || answer === 'null' ? undefined : String(answer)
    } catch (failure) {
      console.error(`${line}, mobile`, failure)
      throw failure
    }
  }

  /** Where a phone keeps the values, a browser that refuses them does no harm. */
  private performHere(operation: Operation, key: string, value?: unknown): Value {
    try {
      return local[operation](key, value)
    } catch (failure) {
      if (!this.native) throw failure
    }
  }
}

const local: Record<Operation, (key: string, value: unknown) => Value> = {
  store: (key, value) => void localStorage.setItem(key, String(value)),
  fetch: key => localStorage.getItem(key),
  remove: key => void localStorage.removeItem(key),
}

export const storage = service(() => new StorageService())
