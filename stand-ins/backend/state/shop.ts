import { API_ERROR } from '../../../src/client/api-result'
import type { WidgetInput } from '../../../src/client/operations/site'
import { Refusal } from '../refusal'
import { events, type ShopEvent } from '../shop/events'
import { giftCards, giftCodes } from '../shop/gift-cards'
import { moreStores } from '../shop/more-stores'
import { type Product, type ProductOption, stockedProducts } from '../shop/products'
import { recipes } from '../shop/recipes'
import { firstReviewsOf, type Review } from '../shop/reviews'
import { STORES_OF_SITE } from '../shop/site'
import { stores } from '../shop/stores'
import type { Customer } from './customer'

/** Everything one backend knows and remembers. */
export class Shop {
  /** The two of Tarrow & Finch first; a site sees those that its key leads to. */
  readonly stores = [...stores(), ...moreStores()]
  readonly products = stockedProducts()
  readonly events = events()
  readonly recipes = recipes()
  readonly giftCards = [...giftCards]
  readonly giftCodes = giftCodes()
  readonly customers: Customer[] = []
  /** Messages that shoppers left without an account. */
  readonly emails: { store: string; name: string; email: string; text: string }[] = []
  /** Data that merchants attached to their pages, by address. */
  readonly pageInputs: WidgetInput[] = []
  private readonly reviews = new Map<string, Review[]>()

  /** Under the web id of a site, which is its key as well. */
  storesOf(site: string) {
    return this.stores.filter(STORES_OF_SITE[site] ?? STORES_OF_SITE['tarrow-finch']!)
  }

  store(id: string) {
    return requireFound(
      this.stores.find(store => store.id === id),
      'store',
    )
  }

  product(id: string): Product {
    return requireFound(
      this.products.find(product => product.id === id),
      'product',
    )
  }

  option(productId: string, optionId: string): ProductOption {
    return requireFound(
      this.product(productId).options.find(option => option.id === optionId),
      'option',
    )
  }

  event(id: string): ShopEvent {
    return requireFound(
      this.events.find(event => event.id === id),
      'event',
    )
  }

  /** The newest first. */
  reviewsOf(productId: string): Review[] {
    const known = this.reviews.get(productId) ?? firstReviewsOf(this.product(productId))
    this.reviews.set(productId, known)
    return known
  }

  /** What else to try at a store: the same kind, the same country first. */
  relatedTo(productId: string, store: string): Product[] {
    const { kind, country } = this.product(productId)
    return this.products
      .filter(({ id, ...other }) => id !== productId && other.kind === kind)
      .filter(({ options }) => options.some(option => option.store === store && option.stock))
      .sort((a, b) => Number(b.country === country) - Number(a.country === country))
  }
}

/** For what is asked for by an id: without it there is nothing more to do. */
export function requireFound<Thing>(thing: Thing | undefined, kind: string): Thing {
  if (thing !== undefined) return thing
  throw new Refusal(API_ERROR.mongoDocumentNotFoundError, `We could not find this ${kind}.`)
}
