import type { ProductRecord } from '../client/records/product'
import { customerStore } from './customer-store'

type Product = Pick<ProductRecord, 'id' | 'customer_favorite' | 'merchants'>

/** Hearts as this window's shopper has turned them: the lists that she comes back to are older. */
const turned = new Map<string, boolean>()
const keyOf = ({ id }: Product) => `${customerStore().getCustomer()?.id} ${id}`

/** For whom a product's record came. Its copies share the list of its stores, by which they are known. */
const cameFor = new WeakMap<object, string>()

/** Each heart asks when it is drawn, so the page knows its shopper by the time that she taps one. */
export function isFavorite(product: Product): boolean {
  return turned.get(keyOf(product)) ?? (isForShopper(product) && Boolean(product.customer_favorite))
}

/** Lists outlast whoever signs out, and the next shopper has hearts of her own. */
function isForShopper({ merchants }: Product): boolean {
  const id = customerStore().getCustomer()?.id
  if (!merchants) return true
  if (id && !cameFor.has(merchants)) cameFor.set(merchants, id)
  return (cameFor.get(merchants) ?? id) === id
}

export function setFavorite(product: Product, isFavorite: boolean) {
  product.customer_favorite = isFavorite
  turned.set(keyOf(product), isFavorite)
}
