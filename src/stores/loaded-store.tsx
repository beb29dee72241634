/*
 * Fetches a merchant by id and passes the record to its child function, with a spinner until then
 * and a retry offer on failure. Loading happens on mounting and on retry only, so under an
 * unchanged key, another `merchantId` would still show the earlier store.
 */
import { Component, type ComponentChild } from 'preact'
import type { MerchantRecord } from '../client/records/merchant'
import { wordsFor } from '../client/words-for'
import { merchants } from '../models/merchants-service'
import { NotLoaded } from '../pieces/not-loaded'
import { Spinner } from '../pieces/spinner'

interface LoadedStoreProps {
  merchantId: string
  children(merchant: MerchantRecord): ComponentChild
}

/** Shows something of a store as soon as it has come. To be keyed by the store. */
export class LoadedStore extends Component<LoadedStoreProps> {
  private merchant?: MerchantRecord
  private failure?: string

  override componentDidMount() {
    void this.load()
  }

  /**
   * Clearing the failure first lets the spinner take the message's place during a retry.
   */
  private readonly load = async () => {
    this.failure = undefined
    try {
      this.merchant = await merchants().getMerchant(this.props.merchantId)
    } catch (failure) {
      this.failure = wordsFor(failure)
    }
  }

  render({ children }: LoadedStoreProps) {
    const { merchant, failure } = this
    if (failure)
      return <NotLoaded title="The store didn’t load" reason={failure} onRetry={this.load} />
    return merchant ? children(merchant) : <Spinner />
  }
}
