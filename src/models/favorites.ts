import type { ProductRecord } from '../client/records/product'
import { customerStore } from './customer-store'

type Product = Pick<ProductRecord, 'id' | 'customer_favorite'>

/** Hearts as this window's shopper has turned them: the lists that she comes back to are older. */
const turned = new Map<string, boolean>()
const keyOf = ({ id }: Product) => `${customerStore().getCustomer()?.id} ${id}`

/** Each heart asks when it is drawn, so the page knows its shopper by the time that she taps one. */
export function isFavorite(product: Product): boolean {
  return turned.get(keyOf(product)) ?? Boolean(product.customer_favorite)
}

export function setFavorite(product: Product, isFavorite: boolean) {
  product.customer_favorite = isFavorite
  turned.set(keyOf(product), isFavorite)
}
