import { dataOrThrow } from '../../client/data-or-throw'
import { orvix } from '../../client/orvix'
import type { ContainerRecord } from '../../client/records/container'
import type { MerchantRecord } from '../../client/records/merchant'
import { merchants } from '../../models/merchants-service'
import { latestOnly } from '../../tools/latest-only'
import { service } from '../../tools/service'

/** What a store has arranged for its home screen, and how far that is. */
type HomeOfStore =
  | { is: 'coming' }
  /** A store may have arranged nothing. */
  | { is: 'there'; container?: ContainerRecord }
  | { is: 'lost'; why: unknown }

type Listener = (store: MerchantRecord) => void

/** The store that the whole app is about. */
class StoreInApp {
  /** Its record; until that has come, only its id. */
  merchant: MerchantRecord = { id: '' }
  home: HomeOfStore = { is: 'coming' }
  private readonly listeners = new Set<Listener>()
  private readonly requests = latestOnly()

  /**
   * Makes a store the app's, and answers once its record is there. Whoever listens hears of it before
   * that, with the id alone, and again with the record. A store that was left meanwhile changes nothing.
   */
  async load(id: string): Promise<MerchantRecord> {
    const isLatest = this.requests()
    this.merchant = { id }
    this.home = { is: 'coming' }
    this.tell()
    void this.loadHome(id, isLatest)
    const merchant = await merchants().getMerchant(id)
    if (isLatest()) {
      this.merchant = merchant
      this.tell()
    }
    return merchant
  }

  /** For "Try again". */
  reload() {
    return this.load(this.merchant.id)
  }

  /** Returns what ends it. */
  onChange(listener: Listener): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  private async loadHome(id: string, isLatest: () => boolean) {
    let home: HomeOfStore
    try {
      const container = await dataOrThrow(orvix().merchants.getAppContainer(id))
      home = { is: 'there', container }
    } catch (why) {
      home = { is: 'lost', why }
    }
    if (isLatest()) this.home = home
  }

  private tell() {
    for (const listener of this.listeners) listener(this.merchant)
  }
}

export const currentStore = service(() => new StoreInApp())
