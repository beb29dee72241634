import { Cart } from './cart'
import { Customer } from './customer'
import { lightObjects } from './light-objects'
import { Search } from './search'

/** The models by their public names, for pages that use the global `OrvixObjects`. */
export const orvixObjects = { ...lightObjects, Cart, Customer, Search }

declare global {
  var OrvixObjects: Partial<typeof orvixObjects> | undefined
}
