import { tracker } from '../../../bridge/analytics/analytics-dispatcher'
import type { ProductRecord } from '../../../client/records/product'
import type { SearchParams } from '../../../client/records/search'
import { messages } from '../../../common/message-service'
import { Search } from '../../../models/search'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { service } from '../../../tools/service'
import { SIGN_IN_SCREENS } from '../account/sign-in-redirect'
import { phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'

/** Where she looks for something or buys it. All else lies beside that. */
const IN_SHOP = /^(core|paymentForm|addressForm|creditCardForm|event|wineClub|recipes)/
/** Read or answered on the way somewhere: it leads back to the step before. */
const ON_THE_WAY = /^(login|register|termsAndConditions|privacyPolicy|multistore)/

/** Leads from one shelf to the next, to a bottle, and back to where the shopper was browsing. */
class ProductsNavigationService {
  goBackToHome() {
    return phoneStates().go('core.views')
  }

  /** The same search again is a new look at it. */
  openProducts(title?: string, queryParams?: SearchParams, sectionText?: string) {
    const list = { title, queryParams: { ...queryParams }, sectionText }
    return phoneStates().go('core.products', list, { reload: true })
  }

  openSearch(title?: string, search?: SearchParams | string) {
    const params = typeof search === 'string' ? { text: search } : search
    return this.openProducts(title || 'Search', params)
  }

  openBasicCategory(name: string) {
    return this.openProducts(name, { basic_category: [name] })
  }

  openProduct(product: ProductRecord) {
    const { id, name = '' } = product
    tracker().trackView(`Product${name}`, `product/${id}`)
    tracker().trackEvent('engagement', 'view_item', name)
    tracker().trackEvent('Product', 'view', name)
    return phoneStates().go('core.product', { product })
  }

  /** The store's own record of a product of which only the id counts. Without one, she is told. */
  async searchProduct({ id }: Pick<ProductRecord, 'id'>): Promise<ProductRecord | undefined> {
    const search = new Search(currentStore().merchant.id)
    search.changeLimit(1)
    try {
      await withSpinner(() => search.getItems({ ids: [id] }))
    } catch (failure) {
      messages().error(failure)
      return undefined
    }
    const [product] = search.getResults()
    if (!product) void messages().alert("Whoops! We can't find the product you are looking for :(")
    return product
  }

  /** Opens a product of which a suggestion or a notification says little. */
  async openProductPreview(product: Pick<ProductRecord, 'id'>) {
    const found = await this.searchProduct(product)
    if (found) await this.openProduct(found)
  }

  /**
   * From shelf to shelf it is one step. From a page beside the shop, like the store's hours, it leads
   * to where she was in it, and never into a sign-in.
   */
  goBack() {
    const { visits, current } = phoneStates()
    const here = visits.indexOf(current!)
    const { name: from = '' } = current ?? {}
    const isBeside = !IN_SHOP.test(from) && !ON_THE_WAY.test(from)
    const ways = visits
      .slice(0, here)
      .map(({ name }) => !SIGN_IN_SCREENS.includes(name) && (!isBeside || IN_SHOP.test(name)))
    const last = ways.lastIndexOf(true)
    if (last < 0) inBackground(this.goBackToHome())
    else phoneStates().back(here - last)
  }
}

export const productsNavigation = service(() => new ProductsNavigationService())
