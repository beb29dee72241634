import { API_ERROR } from '../../../src/client/api-result'
import type { StoredPageData } from '../../../src/client/operations/general'
import { Refusal } from '../refusal'
import { events, type StoreEvent } from '../shop/events'
import { createExtraStores } from '../shop/extra-stores'
import { giftCards, giftCodes } from '../shop/gift-cards'
import { createProducts, type Product, type ProductOption } from '../shop/products'
import { recipes } from '../shop/recipes'
import { initialReviews, type Review } from '../shop/reviews'
import { STORE_FILTER_BY_SITE } from '../shop/site'
import { createDefaultStores } from '../shop/stores'
import type { Customer } from './customer'

/** All data of one backend: stores, products and shoppers. */
export class Database {
  /** Whether the backend also keeps the carts of guests. If not, it refuses their requests. */
  keepsGuestCarts = process.env.GUEST_CARTS !== 'refused'
  /** The stores of all merchants' sites. The default stores in Providence and Newport come first. */
  readonly stores = [...createDefaultStores(), ...createExtraStores()]
  readonly products = createProducts()
  readonly events = events()
  readonly recipes = recipes()
  readonly giftCards = [...giftCards]
  /** The codes of unused gift cards, with their worth in cents. */
  readonly giftCodes = giftCodes()
  readonly customers: Customer[] = []
  /** E-mails that shoppers wrote to a store in the chat's e-mail form. */
  readonly guestMessages: { storeId: string; name: string; email: string; text: string }[] = []
  /** Merchants' settings for single pages of their sites, such as the products in a widget. */
  readonly storedPageSettings: StoredPageData[] = []
  private readonly reviews = new Map<string, Review[]>()

  /** The stores of a merchant's site, by the key that the site sends with each request. */
  getStoresOfSite(siteKey: string) {
    return this.stores.filter(
      STORE_FILTER_BY_SITE[siteKey] ?? STORE_FILTER_BY_SITE['tarrow-finch']!,
    )
  }

  getStore(id: string) {
    return requireFound(
      this.stores.find(store => store.id === id),
      'store',
    )
  }

  getProduct(id: string): Product {
    return requireFound(
      this.products.find(product => product.id === id),
      'product',
    )
  }

  getOption(productId: string, optionId: string): ProductOption {
    return requireFound(
      this.getProduct(productId).options.find(option => option.id === optionId),
      'option',
    )
  }

  getEvent(id: string): StoreEvent {
    return requireFound(
      this.events.find(event => event.id === id),
      'event',
    )
  }

  /** A product's reviews, the newest first. */
  getReviews(productId: string): Review[] {
    const reviews = this.reviews.get(productId) ?? initialReviews(this.getProduct(productId))
    this.reviews.set(productId, reviews)
    return reviews
  }

  /** Other products of the same category that a store has in stock, those from the same country first. */
  getRelatedProducts(productId: string, storeId: string): Product[] {
    const { category, country } = this.getProduct(productId)
    return this.products
      .filter(({ id, ...other }) => id !== productId && other.category === category)
      .filter(({ options }) => options.some(option => option.storeId === storeId && option.stock))
      .sort((a, b) => Number(b.country === country) - Number(a.country === country))
  }
}

/** Returns a record that was searched by its id. If there is none, the request is refused. */
export function requireFound<Thing>(thing: Thing | undefined, kind: string): Thing {
  if (thing !== undefined) return thing
  throw new Refusal(API_ERROR.mongoDocumentNotFoundError, `We could not find this ${kind}.`)
}
