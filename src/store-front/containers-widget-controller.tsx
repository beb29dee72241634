/*
 * Shows one container in a widget, and connects it with the merchant's page around it. The router
 * takes the store and the container from the URL and draws `LoadedContainer`, which fetches the
 * container. Taps go the other way: `start` registers handlers with `actionsService`, and those
 * for shop actions call the merchant's page. `LoadedContainer` also uses the controller to report
 * its height and to get the store's URL.
 */
import { Component, createRef } from 'preact'
import type { ActionParams, ActionsOf } from '../bridge/action-table'
import type { Argument, Operation } from '../bridge/widget-endpoint'
import { dataOrThrow } from '../client/data-or-throw'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { ContainerRecord } from '../client/records/container'
import { actionsService } from '../common/actions-service'
import { BaseWidgetController } from '../common/base-widget-controller'
import { watchHeight } from '../common/watch-height'
import { NotLoaded } from '../pieces/not-loaded'
import { Skeleton } from '../pieces/skeleton'
import { ContainerView } from '../products/containers/container-view'
import { isBackendRefusal } from '../shopper/refusal'
import { inBackground } from '../tools/in-background'
import { absoluteStoreUrl } from '../tools/store-page-url'
import { Router } from '../view/router'
import { CartAnnouncer } from './cart-announcer'
import { parseSearchJson } from './navigation'
import { showCartErrors } from './show-cart-errors'
import { tappedPageActions } from './tapped-page-actions'

interface ContainersScreens {
  /**
   * `query_params` is JSON text. It serves twice: as the query for the container, and as the
   * filters that `limitToContainer` adds to a button's search.
   */
  widget: { merchant_id: string; container_id: string; query_params?: string }
}

/**
 * Shows products or banners that a store has arranged, on any page of a merchant's site. When the shopper
 * taps a product, the merchant's page opens it.
 */
export class ContainersWidgetController extends BaseWidgetController<'Containers'> {
  override readonly router = new Router<ContainersScreens>({
    widget: {
      url: '/widget/:merchant_id/containers/:container_id?query_params',
      // The parts of the URL become props: `/widget/m1/containers/c1` gives the `merchant_id` "m1"
      // and the `container_id` "c1".
      view: params => <LoadedContainer controller={this} {...params} />,
    },
  })

  override start() {
    super.start()
    const openProduct = this.createMerchantPageCall('openProduct')
    const openProducts = this.createMerchantPageCall('openProducts')
    const shopActions: ActionsOf<'shop'> = {
      // Only the product's `id` is taken from the action. The store is the one in the widget's
      // URL.
      openProduct: ({ id }) =>
        openProduct({ merchant_id: this.params.merchant_id, product_id: id }),
      openProducts: params => openProducts(this.limitToContainer(params)),
      openProductSearch: this.createMerchantPageCall('openProductSearch'),
      openProductsQuery: this.createMerchantPageCall('openProductsQuery'),
      openCategory: this.createMerchantPageCall('openCategory'),
      openBasicCategory: this.createMerchantPageCall('openBasicCategory'),
      openEvent: this.createMerchantPageCall('openEvent'),
    }
    // `tappedPageActions` is spread last, so its handler wins if both objects have one of the same
    // name.
    actionsService().registerActions({ ...shopActions, ...tappedPageActions })
    showCartErrors()
    // This comes last, so that the handlers are registered before the widget says that it is
    // ready.
    this.notifyReady()
  }

  /** Returns a handler that passes the shopper's action on to the merchant's page. */
  private createMerchantPageCall<Message extends Operation<'Containers'>>(message: Message) {
    return (params: Argument<'Containers', Message>) => {
      // For a generic `Message`, the compiler can't work out that `[params]` fits the arguments of
      // the call, hence the cast. The handler returns nothing, so a tap doesn't wait for the
      // merchant's page.
      inBackground(this.makeCall(message, ...([params] as never)))
    }
  }

  get storeUrl(): string | undefined {
    // Worked out at each read, so every draw of `LoadedContainer` uses the widget's current
    // parameters.
    return absoluteStoreUrl(this.getWidgetParam('store_front_url'), this.getWidgetParam('host_url'))
  }

  /**
   * The cast hides that this is undefined while the router has no current page. Read it only once
   * a page shows, as the handlers do when the shopper taps.
   */
  private get params() {
    return this.router.current?.params as ContainersScreens['widget']
  }

  /** Adds this widget's filters to a button's search: the button then lists only products that match them. */
  private limitToContainer(params: ActionParams['openProducts']) {
    // These filters are spread over the button's, so they win where both have the same key. A
    // button's `{ country: 'Italy', type: 'red' }` in a widget with `{ country: 'France' }`
    // searches for `{ country: 'France', type: 'red' }`.
    const containerQuery = parseSearchJson(this.params.query_params)
    const { query_params } = params
    return query_params
      ? { ...params, query_params: { ...query_params, ...containerQuery } }
      : { ...params }
  }
}

interface LoadedContainerProps {
  controller: ContainersWidgetController
  merchant_id?: string
  container_id?: string
  query_params?: string
}

/** Loads the products or banners that the page's URL names, and shows them. */
class LoadedContainer extends Component<LoadedContainerProps> {
  private readonly element = createRef<HTMLDivElement>()
  /**
   * Does nothing until the height is being watched, so `componentWillUnmount` can call it without
   * a check.
   */
  private stopWatchingHeight = () => {}
  private container?: ContainerRecord
  private isLoading = true
  private failure?: string

  override componentWillMount() {
    void this.load()
  }

  override componentDidMount() {
    const reportHeight = (height: number) =>
      inBackground(this.props.controller.makeCall('innerHeightChanged', height))
    // `render` draws this element in every state, so the ref is set once the component has
    // mounted.
    this.stopWatchingHeight = watchHeight(this.element.current!, reportHeight)
  }

  override componentWillUnmount() {
    this.stopWatchingHeight()
  }

  private readonly load = async () => {
    const { merchant_id, container_id, query_params } = this.props
    // The ids are optional in the props, and no request goes out unless both are there.
    if (!merchant_id || !container_id) return
    const query = query_params ? parseSearchJson(query_params) : undefined
    this.isLoading = true
    // A retry starts without the old message, so the skeleton shows alone until the answer comes.
    this.failure = undefined
    try {
      const { getWebContainer } = orvix().merchants
      this.container = await dataOrThrow(getWebContainer(merchant_id, container_id, query))
    } catch (failure) {
      // The backend refuses this request if the store has removed the products or banners. The shopper then
      // sees no error.
      if (!isBackendRefusal(failure)) this.failure = failureText(failure)
    }
    // Reached after success and failure alike, because the `catch` block doesn't throw the failure
    // again.
    this.isLoading = false
  }

  render({ controller }: LoadedContainerProps) {
    // The three states are drawn independently. After a refusal by the backend none of them
    // applies, and the element stays with just the `CartAnnouncer`, which is there in every state.
    const { container, failure, isLoading } = this
    return (
      <div ref={this.element} class="pm-page placed-container pm-secondary-background">
        {container && <ContainerView container={container} storeUrl={controller.storeUrl} />}
        {isLoading && <Skeleton picture="wide" lines={['35%', '60%']} />}
        {failure && (
          <NotLoaded title="The shelves didn’t load" reason={failure} onRetry={this.load} />
        )}
        <CartAnnouncer />
      </div>
    )
  }
}
