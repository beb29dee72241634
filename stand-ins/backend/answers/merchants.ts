/*
 * Gathers the answers to calls about merchants: events, gift cards and stores come from their own
 * modules, while product search, discounts, offers and reviews are handled here. A new review
 * changes the product's rating and its list of reviews, and customerReviews reads both back.
 * Prices leave as dollars or as formatted text.
 */
import { API_ERROR } from '../../../src/client/api-result'
import type { CustomerReviews } from '../../../src/client/records/review'
import type { BackendCall, Handlers } from '../call'
import { priceText, toDollars } from '../money'
import { Refusal } from '../refusal'
import { headerMenu, phoneAppPageContent, webShopPageContent } from './containers'
import { storeEventCallHandlers } from './events'
import { giftCardHandlers } from './gift-cards'
import { productRecordAtStores, searchAnswer, searchProducts } from './search'
import { storeHandlers } from './stores'

export const merchantHandlers: Handlers['merchants'] = {
  ...storeEventCallHandlers,
  ...giftCardHandlers,
  ...storeHandlers,

  search: call => {
    // Makes sure that the store is looked up before the search; the result itself is not needed.
    call.database.getStore(call.requiredText('merchant_id'))
    return searchAnswer(call, [call.text('merchant_id')])
  },
  // Finds products, not merchants.
  merchantsSearch: call => {
    const ids = call.texts('merchant_ids')
    return {
      products: call
        .selectPage(searchProducts(call.database, ids, call.parameters))
        .map(product => productRecordAtStores(call.database, product, ids, call.session.customer))
        // The client hides the cart's button only if the answer has no `show_add_to_cart`.
        .map(product => ({ product: { ...product, show_add_to_cart: undefined } })),
    }
  },

  // The categories in the menu at the top of a store's site.
  getHeaderContainer: headerMenu,
  // Every type other than "app" gets the web shop's content.
  __getContainer: call =>
    call.pathValue('type') === 'app' ? phoneAppPageContent(call) : webShopPageContent(call),

  discountInfo: call => {
    const { id, options } = call.database.getProduct(call.pathValue('product_id'))
    // If this store has no option of the product, the answer is the product's id with an empty
    // object.
    const storeOptions = options.filter(({ storeId }) => storeId === call.pathValue('merchant_id'))
    // Pairs of option id and discount steps, which Object.fromEntries turns into an object keyed
    // by option id.
    const steps = storeOptions.map(option => [
      option.id,
      option.quantityDiscounts.map(({ quantity, totalSaving }) => ({
        quantity,
        discount_amount: toDollars(totalSaving),
      })),
    ])
    return { [id]: Object.fromEntries(steps) }
  },

  // The ways to get a product: pick-up and delivery.
  offers: call => {
    const store = call.database.getStore(call.pathValue('merchant_id'))
    const option = call.database.getOption(
      call.pathValue('product_id'),
      call.requiredText('option_id'),
    )
    // Pick-up and delivery show the same price, which is that of the option alone.
    const price = `<b>${priceText(option.price)}</b>`
    return [
      { type_html: 'Pick up', description_html: `At ${store.name}`, price_html: price },
      { type_html: 'Delivery', description_html: 'Within the hour', price_html: price },
    ]
  },

  externalReviews: call => {
    const { rating, description } = call.database.getProduct(call.pathValue('product_id'))
    // The rating is a pair of average and count. An unrated product, or one with an average below
    // 4.6, gets no outside review.
    if (!rating || rating[0] < 4.6) return { reviews: [], number_of_ratings: 0 }
    const review = { pretty_name: 'The Cork Ledger', acronym: 'CL', review: description }
    // An average of 4.7 rounds to 5 and gives 95.
    return { reviews: [{ ...review, rating: 90 + Math.round(rating[0]) }], number_of_ratings: 1 }
  },
  customerReviews: answerWithReviews,
  // Stores the review that the shopper has written.
  customerReview: call => {
    const { name } = call.customer
    const rating = call.number('rating')
    // Half stars such as 4.5 are refused too. This comes before the product is touched, because a
    // bad value would spoil the stored average.
    if (!Number.isInteger(rating) || rating < 1 || rating > 5) {
      throw new Refusal(API_ERROR.invalidParameter, 'Please give one to five stars.')
    }
    const product = call.database.getProduct(call.pathValue('product_id'))
    const [average, count] = product.rating ?? [0, 0]
    // The average is weighted by the count: three ratings with an average of 4 and a new 5 give (4
    // * 3 + 5) / 4 = 4.25 and a count of 4. It is stored unrounded, so that rounding errors do not
    // add up.
    product.rating = [(average * count + rating) / (count + 1), count + 1]
    // Puts the newest review first. This relies on getReviews handing out the stored list itself.
    call.database.getReviews(product.id).unshift({
      reviewer_name: name,
      rating,
      created_at: call.now.toISOString(),
      review: call.text('review'),
      is_empty_review: !call.text('review'),
    })
    return null
  },
}

function answerWithReviews(call: BackendCall): CustomerReviews {
  const product = call.database.getProduct(call.pathValue('product_id'))
  // A product without ratings is answered with zero for both numbers. Rounding happens only on the
  // way out, so 4.27 is shown as 4.3.
  const [average = 0, count = 0] = product.rating ?? []
  return {
    reviews: call.database.getReviews(product.id),
    // The real backend misspells this field, so clients expect the misspelled name.
    avarage_rating: Number(average.toFixed(1)),
    number_of_ratings: count,
  }
}
