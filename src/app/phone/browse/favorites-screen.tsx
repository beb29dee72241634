/*
 * Shows the signed-in shopper's favorites and keeps them in step with who is signed in. Each
 * render compares the customer's id with the one that the list belongs to, and a difference
 * empties the list and starts `load`. Retries and reopenings start `load` as well, so requests can
 * overlap, and only the latest one may change the fields. Undefined `products` mean "not loaded
 * yet", while an empty array means "no favorites".
 */
import { Component, createRef } from 'preact'
import { dataOrThrow } from '../../../client/data-or-throw'
import { failureText } from '../../../client/failure-text'
import { orvix } from '../../../client/orvix'
import type { ProductRecord } from '../../../client/records/product'
import { NotLoaded } from '../../../pieces/not-loaded'
import { PlaceholderPage } from '../../../pieces/placeholder-page'
import { Skeleton } from '../../../pieces/skeleton'
import { ProductTile } from '../../../products/product-tile'
import { customerService } from '../../../shopper/customer-service'
import { ScrollMemory } from '../../../store-front/scroll-memory'
import { inBackground } from '../../../tools/in-background'
import { LatestOnly } from '../../../tools/latest-only'
import { reloadAfterReopening } from '../../../tools/reopenings'
import { appRouter } from '../app-router'
import { currentStore } from '../current-store'

/** The products that the shopper has marked with a heart at this store. */
export class FavoritesScreen extends Component {
  private products?: ProductRecord[]
  private failure?: string
  /** The customer whose favorites are shown. */
  private shopperId?: string
  private readonly latestRequest = new LatestOnly()
  private readonly element = createRef<HTMLDivElement>()
  private scrollMemory?: ScrollMemory
  /** The scroll position of the list, which `ScrollMemory` reads and sets. */
  scrollTop = 0

  override componentDidMount() {
    // The element exists only after mounting. `renderContent` draws inside it, so it stays the
    // same whichever content is shown.
    this.scrollMemory = new ScrollMemory(this.element.current!, () => this)
  }

  override componentDidUpdate() {
    this.reloadIfReopened()
  }

  override componentWillUnmount() {
    this.scrollMemory?.stop()
    // An answer that arrives after this no longer changes the component.
    this.latestRequest.ignorePending()
  }

  /** While the list loads again, the old list stays on the screen, unless it is empty. */
  private readonly load = async () => {
    // Has to come before the check of `shopperId`: after a sign-out, this makes the former
    // shopper's pending answer outdated, although no new request follows.
    const isLatest = this.latestRequest.start()
    this.failure = undefined
    // An empty list becomes undefined, so that placeholders replace the "Mark Your Favorites!"
    // page during the load.
    if (!this.products?.length) this.products = undefined
    if (!this.shopperId) return
    const { getFavorites } = orvix().favorites
    try {
      const answer = await dataOrThrow(getFavorites(currentStore().merchant.id))
      // An answer without products counts as an empty list. Undefined would leave the placeholders
      // on the screen forever.
      if (isLatest()) this.products = answer?.products ?? []
    } catch (failure) {
      if (isLatest()) this.failure = failureText(failure)
    }
  }

  /**
   * Has to stay below `load`: class fields get their values in order, so `this.load` would still
   * be undefined further up.
   */
  private readonly reloadIfReopened = reloadAfterReopening(this.load)

  render() {
    const { id } = customerService().getCustomer() ?? {}
    if (id !== this.shopperId) {
      // Set before `load`, which reads it, and before the next render, which would otherwise load
      // again. The old products go at once, so that nobody sees another shopper's favorites.
      this.shopperId = id
      this.products = undefined
      void this.load()
    }
    return (
      <div class="pm-content app-products">
        <div ref={this.element} class="app-favorites">
          {this.renderContent()}
        </div>
      </div>
    )
  }

  private renderContent() {
    const { products, failure } = this
    if (customerService().signInStatus() === 'guest')
      return (
        <PlaceholderPage
          icon="fa-frown"
          title="You Must Log In First"
          buttonText="Log In"
          onButtonClick={() => inBackground(appRouter().go('login'))}
        />
      )
    // A failed reload stays silent while there are products: the old list is still shown.
    if (failure && !products)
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
