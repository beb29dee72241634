/*
 * Runs the widget that shows a single product, with or without a chosen store. The router picks
 * the product and renders a ProductCard inside the frame that renderCard draws. Once its product
 * has loaded, that card writes merchantName, which the header here shows. Closing and going back
 * are left to the other side, through calls.
 */
import type { ProductRecord } from '../client/records/product'
import { actionsService } from '../common/actions-service'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { showMessage } from '../common/show-message'
import { WidgetHeader } from '../pieces/widget-header'
import { inBackground } from '../tools/in-background'
import { Outlet } from '../view/outlet'
import { Router } from '../view/router'
import { CartAnnouncer } from './cart-announcer'
import { ProductCard } from './product-card'
import { showCartErrors } from './show-cart-errors'

interface ProductCardScreens {
  widget: object
  'widget.product': { merchant_id: string; product_id: string }
  /** A product for which the shopper hasn't chosen a store. */
  'widget.offerProduct': { product_id: string }
}

/** One product, in a merchant's page or over it. */
export class ProductCardWidgetController extends BaseWidgetController<'ProductCard'> {
  override readonly router = new Router<ProductCardScreens>({
    widget: { url: '/widget', view: () => this.renderCard() },
    'widget.product': {
      url: '/:merchant_id/product/:product_id',
      view: params => <ProductCard controller={this} {...params} />,
    },
    'widget.offerProduct': {
      url: '/product/:product_id',
      // This route has no merchant_id, which makes the card look for the product in any store.
      view: params => <ProductCard controller={this} {...params} />,
    },
  })

  /** The name of the store that sells the product on the card. */
  merchantName?: string
  /**
   * Stays false until the enableGoBack call arrives; the header gets no back handler before that.
   */
  private canGoBack = false

  override start() {
    super.start()
    // The parameter is read at each press. Without a header the card has no close button either,
    // and Escape leaves it open.
    closeOnEscape(() => this.getWidgetParam('show_header') && this.close())
    this.registerCall('enableGoBack', async () => {
      this.canGoBack = true
    })
    actionsService().registerActions({
      // A tap on a related product opens it in this card.
      openProduct: ({ id, merchant_id, merchants }: ProductRecord) => {
        // The product's own store wins, then the first store that sells it, then the store on the
        // card. With no merchant_id and merchants 9 and 4, store 9 opens.
        const storeId = merchant_id ?? merchants?.[0]?.merchant_id
        const { merchant_id: shownStoreId } = this.router.current?.params ?? {}
        const product = { merchant_id: storeId ?? (shownStoreId as string), product_id: id }
        inBackground(this.router.go('widget.product', product))
      },
      showMessage,
    })
    showCartErrors()
    // Comes last, so that the calls and actions above are registered before the other side hears
    // that the widget is ready.
    this.notifyReady()
  }

  /**
   * An arrow function, because it is handed to the header as a callback and still needs this
   * controller.
   */
  private readonly close = () => {
    inBackground(this.makeCall('closeUs'))
  }

  private renderCard() {
    const hasHeader = this.getWidgetParam('show_header')
    return (
      <div class={`product-card ${hasHeader ? 'has-header' : ''}`}>
        {hasHeader && (
          <WidgetHeader
            merchantName={this.merchantName}
            onGoBack={this.canGoBack ? () => inBackground(this.makeCall('goBack')) : undefined}
            onClose={this.close}
          />
        )}
        <div class="pm-page">
          <Outlet />
        </div>
        <CartAnnouncer />
      </div>
    )
  }
}
