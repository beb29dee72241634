import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { ProductRecord } from '../../../client/records/product'
import type { SearchParams } from '../../../client/records/search'
import { messages } from '../../../common/message-service'
import { Search } from '../../../models/search'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { lazyService } from '../../../tools/lazy-service'
import type { PublicText } from '../../../tools/public-text'
import { SIGN_IN_SCREENS } from '../account/sign-in-redirect'
import { appRouter } from '../app-router'
import { currentStore } from '../current-store'

/**
 * Screens of the shop: for choosing products and paying for them. From most other screens, "back" leads to the
 * screen of the shop that the shopper saw last.
 */
const SHOP_SCREEN_PATTERN = /^(core|paymentForm|addressForm|creditCardForm|event|wineClub|recipes)/
/** From these screens, "back" leads to the previous screen, unless that was a sign-in. */
const ONE_SCREEN_BACK_PATTERN = /^(login|register|termsAndConditions|privacyPolicy|multistore)/

/** Opens lists of products and product pages, and decides where the header's back button leads. */
class ProductsNavigationService {
  goBackToHome() {
    return appRouter().go('core.views')
  }

  /** Opens a list of products. If the same list is already shown, it loads again. */
  openProducts(title?: string, queryParams?: SearchParams, sectionText?: string) {
    const list = { title, queryParams: { ...queryParams }, sectionText }
    return appRouter().go('core.products', list, { reload: true })
  }

  /** Opens the list of products that a search finds. */
  openSearch(title?: string, search?: SearchParams | string) {
    const params = typeof search === 'string' ? { text: search } : search
    return this.openProducts(title || 'Search', params)
  }

  /** Opens all products of a kind, like "red" for red wine. */
  openBasicCategory(name: string) {
    return this.openProducts(name, { basic_category: [name] })
  }

  openProduct(product: ProductRecord) {
    const { id } = product
    const name = (product.name ?? '') as PublicText
    tracker().trackView(`Product${name}` as PublicText, `product/${id}` as PublicText)
    tracker().trackEvent('engagement', 'view_item', name)
    tracker().trackEvent('Product', 'view', name)
    return appRouter().go('core.product', { product })
  }

  /** Loads a product by its id. If the store doesn't have the product, a message says so. */
  async searchProduct({ id }: Pick<ProductRecord, 'id'>): Promise<ProductRecord | undefined> {
    const search = new Search(currentStore().merchant.id)
    search.changeLimit(1)
    try {
      await withSpinner(() => search.getItems({ ids: [id] }))
    } catch (failure) {
      messages().failure(failure)
      return undefined
    }
    const [product] = search.getResults()
    if (!product) void messages().alert("Whoops! We can't find the product you are looking for :(")
    return product
  }

  /**
   * Opens the full page of a product, not a preview. Loads the product first, because the product of a search
   * suggestion or a notification can be incomplete or old.
   */
  async openProductPreview(product: Pick<ProductRecord, 'id'>) {
    const found = await this.searchProduct(product)
    if (found) await this.openProduct(found)
  }

  /**
   * Leads the shopper back, for the back buttons of the header and of Android phones:
   *
   * - From most screens, the shopper gets to the previous screen.
   * - From screens outside the shop, like the opening hours, they get to the last screen of the shop.
   * - They never get back to a sign-in.
   */
  goBack() {
    const { historyEntries, current } = appRouter()
    const currentIndex = historyEntries.indexOf(current!)
    const { name: from = '' } = current ?? {}
    const isOutsideShop = !SHOP_SCREEN_PATTERN.test(from) && !ONE_SCREEN_BACK_PATTERN.test(from)
    const canReturnTo = historyEntries
      .slice(0, currentIndex)
      .map(
        ({ name }) =>
          !SIGN_IN_SCREENS.includes(name) && (!isOutsideShop || SHOP_SCREEN_PATTERN.test(name)),
      )
    const targetIndex = canReturnTo.lastIndexOf(true)
    if (targetIndex < 0) inBackground(this.goBackToHome())
    else appRouter().back(currentIndex - targetIndex)
  }
}

export const productsNavigation = lazyService(() => new ProductsNavigationService())
