import { Component } from 'preact'
import { accepted } from '../../../client/accepted'
import { orvix } from '../../../client/orvix'
import type { ProductRecord } from '../../../client/records/product'
import { wordsFor } from '../../../client/words-for'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { Skeleton } from '../../../pieces/skeleton'
import { ProductTile } from '../../../products/product-tile'
import { customerService } from '../../../shopper/customer-service'
import { latest } from '../../../tools/latest'
import { unheard } from '../../../tools/unheard'
import { phoneStates } from '../states'
import { currentStore } from '../store-in-app'

/** The bottles to which she has given her heart at this store. */
export class FavoritesScreen extends Component {
  private products?: ProductRecord[]
  private failure?: string
  /** Whose they are. */
  private shopperId?: string
  private readonly requests = latest()

  override componentWillUnmount() {
    this.requests()
  }

  private readonly load = async () => {
    const isLatest = this.requests()
    this.products = undefined
    this.failure = undefined
    if (!this.shopperId) return
    let failure: string | undefined
    const { id } = currentStore().merchant
    const answer = await accepted(orvix().favorites.getFavorites(id)).catch(reason => {
      failure = wordsFor(reason)
    })
    if (isLatest()) Object.assign(this, { products: answer?.products ?? [], failure })
  }

  render() {
    const { id } = customerService().getCustomer() ?? {}
    if (id !== this.shopperId) {
      this.shopperId = id
      void this.load()
    }
    return <div class="pm-content app-products">{this.content()}</div>
  }

  private content() {
    const { products, failure } = this
    if (customerService().whoIsIt() === 'nobody')
      return (
        <PlaceholderPage
          icon="fa-frown"
          title="You Must Log In First"
          buttonText="Log In"
          onButtonClick={() => unheard(phoneStates().go('login'))}
        />
      )
    if (failure)
      return <NotLoaded title="Your favorites didn’t load" reason={failure} onRetry={this.load} />
    if (products?.length === 0)
      return (
        <PlaceholderPage
          icon="fa-heart"
          title="Mark Your Favorites!"
          subTitle="Click the <i class='fa fa-heart fa-small'></i> at the corner of any item."
        />
      )
    return (
      <div class="products-tile" aria-busy={!products}>
        {products?.map(product => <ProductTile key={product.id} product={product} />) ??
          Array.from({ length: 4 }, () => <Skeleton picture lines={['40%', '85%']} />)}
      </div>
    )
  }
}
