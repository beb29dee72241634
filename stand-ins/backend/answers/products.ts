/*
 * Answers the product requests: lists, searches, suggestions while typing, filter values, related
 * products and barcode scans. Handlers that return lists of product records first choose store
 * ids, then find shop products, cut the list down, and only then convert what is left with
 * `productRecordAtStores`. The chosen ids also decide which merchant entries a record contains.
 * The customer comes from the session and may be absent, which affects only the favorite mark.
 */
import type { OfferType } from '../../../src/client/records/search'
import type { Handlers } from '../call'
import type { Product } from '../shop/products'
import { contentBelowProduct } from './containers'
import {
  brandRecord,
  countForFilterMenu,
  filterValuesAmong,
  productRecordAtStores,
  searchAnswer,
  searchProducts,
} from './search'

export const productHandlers: Handlers['products'] = {
  list: call => {
    // The same ids serve twice: they limit the search and then select the merchant entries of each
    // record. An `option_id` in the request makes that option the default at its store; other
    // stores use their first option.
    const all = call.stores.map(({ id }) => id)
    return call.selectPage(searchProducts(call.database, all, call.parameters)).map(product => ({
      product: productRecordAtStores(
        call.database,
        product,
        all,
        call.session.customer,
        call.text('option_id'),
      ),
    }))
  },

  search: call => {
    const offerTypes = call.texts('offer_type')
    // Positions are passed with the longitude first.
    const nearbyStores = call
      .storesNear([call.number('lng'), call.number('lat')], call.number('radius', 100_000))
      .filter(({ pickup: pick_up, delivery, shipping, integrated }) => {
        // This comes before the offer types are checked, so a store that isn't integrated is left
        // out even if the request names no offer type.
        if (!integrated) return false
        // The keys have to equal the values of `offer_type` in the request, which is why `pickup`
        // is renamed.
        const offers = { pick_up, delivery, shipping }
        // One shared offer is enough: a request for `pick_up` and `shipping` keeps a store that
        // only ships. An empty list keeps every integrated store.
        return !offerTypes.length || offerTypes.some(type => offers[type as OfferType])
      })
    const answer = searchAnswer(
      call,
      nearbyStores.map(({ id }) => id),
    )
    // Replaces the merchant entries instead of extending them: the new ones hold the store's own
    // fields, and only the id is taken from the old entry.
    if (call.flag('full_merchant_data')) {
      for (const product of answer.products) {
        const stores = product.merchants?.map(entry => call.database.getStore(entry.merchant_id!))
        product.merchants = stores?.map(store => ({ ...store, merchant_id: store.id }))
      }
    }
    return answer
  },

  searchPreview: call => {
    const stores = call.texts('merchant_ids').concat(call.texts('merchant_id'))
    // A function, so that the position is read only if the request names no stores.
    const storesNearby = () => call.storesNear([call.number('lng'), call.number('lat')], 100_000)
    const searched = stores.length ? stores : storesNearby().map(({ id }) => id)
    // The whole result is kept because the keywords are drawn from all found products, while only
    // the first six become records.
    const found = searchProducts(call.database, searched, call.parameters)
    // `keywordsFor` lowercases only the names it compares, so the typed text must arrive in lower
    // case.
    const words = call.text('text').toLowerCase()
    return {
      products: found
        .slice(0, 6)
        .map(product =>
          productRecordAtStores(call.database, product, searched, call.session.customer),
        ),
      keywords: keywordsFor(words, found),
    }
  },

  searchAutocomplete: call => {
    const term = call.text('term')
    const names = call.database.products.flatMap(({ name, varietal = '', maker }) => [
      varietal,
      maker,
      name,
    ])
    // Returns only the rest of the name: "pin" with "Pinot Noir" suggests "ot Noir". The first
    // match wins, in the order of the products and, within one product, grape, maker, name. An
    // empty term would be the start of any name, so it is ruled out first.
    const match = names.find(name => term && name.toLowerCase().startsWith(term.toLowerCase()))
    return { input: term, suggestion: match?.slice(term.length) ?? '' }
  },

  // The values by which shoppers can filter a search, such as the country "Italy".
  getAdditionalProperties: call => ({
    additional_properties: filterValuesAmong(
      searchProducts(call.database, call.texts('merchant_id'), call.parameters),
    ),
  }),

  // For each value in the filter, such as "Italy", the number of products that have this value.
  getAdditionalPropertiesStats: call => ({
    additional_properties: countForFilterMenu(
      call.database,
      call.texts('merchant_id'),
      call.parameters,
      call.flag('include_price_range'),
    ),
  }),

  related: call => {
    const storeId = call.text('merchant')
    const related = call.database.getRelatedProducts(call.pathValue('product_id'), storeId)
    return {
      products: call
        .selectPage(related)
        .map(product =>
          productRecordAtStores(call.database, product, [storeId], call.session.customer),
        ),
    }
  },

  getProductContainer: contentBelowProduct,

  // Only the text is passed on, so filters and sort orders in the request have no effect on the
  // suggested names.
  nameSuggestion: call =>
    searchProducts(
      call.database,
      call.stores.map(({ id }) => id),
      { text: call.text('text') },
    )
      .slice(0, 8)
      .map(({ name }) => name),

  by_barcode: call => {
    const storeId = call.text('merchant')
    // Looks through the whole database, so a product can be recognized even if this store doesn't
    // sell it.
    const scanned = call.database.products.find(({ barcode }) => barcode === call.text('barcode'))
    if (!scanned) return { products: [] }
    const product = productRecordAtStores(call.database, scanned, [storeId], call.session.customer)
    // Only one store is passed above, so there is at most one merchant entry. If the store has no
    // option of this product, the list is empty and the result is undefined, which counts as not
    // in stock.
    const inStock = product.merchants?.[0]?.product_options?.some(({ quantity }) => quantity)
    return {
      products: call
        .selectPage(call.database.getRelatedProducts(scanned.id, storeId))
        .map(similar =>
          productRecordAtStores(call.database, similar, [storeId], call.session.customer),
        ),
      [inStock ? 'in_stock_product' : 'product']: product,
    }
  },
}

/** Suggests searches for categories, makers, grapes and regions that begin with the typed text. */
function keywordsFor(words: string, found: Product[]) {
  // Each product proposes four searches. The maker's record counts only products among those
  // found.
  const suggestions = found.flatMap(({ category, maker, varietal, region }) => [
    { name: category, params: { basic_category: [category] } },
    { name: maker, params: { brand: brandRecord(maker, found) } },
    { name: varietal, params: { additional_properties: { varietal: [varietal] } } },
    { name: region, params: { additional_properties: { region: [region] } } },
  ])
  // The map removes duplicates by name. If ten products share a region, it appears once, at the
  // position where it was first found, with the parameters set last.
  const keywords = new Map<string, (typeof suggestions)[number]['params']>()
  for (const { name, params } of suggestions) {
    // Without typed text there are no keywords at all.
    if (words && name?.toLowerCase().startsWith(words)) keywords.set(name, params)
  }
  return [...keywords].slice(0, 4).map(([name, params]) => ({ name, params }))
}
