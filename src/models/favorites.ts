import type { ProductRecord } from '../client/records/product'
import { customerStore } from './customer-store'

type Product = Pick<ProductRecord, 'id' | 'customer_favorite'>

/** Hearts as this window's shopper has turned them: the lists that she comes back to are older. */
const turned = new Map<string, boolean>()
const keyOf = ({ id }: Product) => `${customerStore().getCustomer()?.id} ${id}`

export function isFavorite(product: Product): boolean {
  const isTurned = turned.size ? turned.get(keyOf(product)) : undefined
  return isTurned ?? Boolean(product.customer_favorite)
}

export function setFavorite(product: Product, isFavorite: boolean) {
  product.customer_favorite = isFavorite
  turned.set(keyOf(product), isFavorite)
}
