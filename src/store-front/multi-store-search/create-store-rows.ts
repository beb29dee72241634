/*
 * Turns one list of found products, each with the stores that sell it, into a list of rows, one
 * for each store. The products are first grouped in a map, each narrowed to a single store on the
 * way, and each group then becomes a horizontal container. The searched text only passes through,
 * to the action that opens the search.
 */
import type { ContainerRecord, NodeRecord } from '../../client/records/container'
import type { ProductMerchantEntry, ProductRecord } from '../../client/records/product'

interface StoreProducts {
  id: string
  name?: string
  products: ProductRecord[]
}

/**
 * Shared by a row and the products in it, so that their heights stay equal.
 */
const ROW_HEIGHT_PARAMS = { height: 50, desktop_height: 50 }

/** Creates a row for each store, with the found products that this store sells. */
export function createStoreRows(products: readonly ProductRecord[], text: string): ContainerRecord {
  // A Map keeps the order of insertion, so rows follow the first appearance of each store: barolo
  // at b and a, then rioja at a, gives b with barolo and a with barolo and rioja.
  const stores = new Map<string, StoreProducts>()
  for (const product of products)
    for (const entry of product.merchants ?? []) {
      const id = entry.merchant_id
      // Without an id there is no key to group by and no store for the row's actions.
      if (!id) continue
      // The row's name comes from the first entry with this id; later entries only add products.
      const store = stores.get(id) ?? { id, name: entry.merchant_name, products: [] }
      store.products.push(productAtStore(entry, product))
      stores.set(id, store)
    }
  return {
    type: 'vertical_list',
    params: { title: 'Root Container', show_container_title: false },
    containers: [...stores.values()].map(store => createRow(store, text)),
  }
}

/**
 * The product with only this store's options and prices. Because of its `merchant_id`, a tap opens the
 * product in this store.
 */
function productAtStore(entry: ProductMerchantEntry, product: ProductRecord): ProductRecord {
  // The single entry comes after the spread, so it replaces the product's full list of merchants.
  // The result is a new object, because the same product may go into several rows.
  return {
    merchant_id: entry.merchant_id,
    show_add_to_cart: false,
    ...product,
    merchants: [entry],
  }
}

function createRow({ id, name, products }: StoreProducts, text: string): ContainerRecord {
  return {
    type: 'horizontal_list',
    params: {
      id,
      title: name,
      show_container_title: true,
      width: 50,
      desktop_width: 50,
      ...ROW_HEIGHT_PARAMS,
      show_placeholder: true,
      right_space: 6,
      actions: [
        { type: 'changeMerchant', params: { merchant_id: id } },
        { type: 'openProductSearch', params: { text } },
      ],
    },
    nodes: products.map(
      (product): NodeRecord => ({
        type: 'product',
        params: { product, width: 40, desktop_width: 20, ...ROW_HEIGHT_PARAMS, right_space: 8 },
      }),
    ),
  }
}
