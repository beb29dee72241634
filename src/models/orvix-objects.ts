import { Cart } from './cart'
import { Customer } from './customer'
import { lightObjects } from './light-objects'
import { Search } from './search'

/** The models by their outward names, for pages that take them from a global. */
export const orvixObjects = { ...lightObjects, Cart, Customer, Search }

declare global {
  var OrvixObjects: Partial<typeof orvixObjects> | undefined
}
