import { Cart } from './cart'
import { Customer } from './customer'
import { modelsWithoutBackend } from './models-without-backend'
import { Search } from './search'

/** The models by their public names, for pages that use the global `OrvixObjects`. */
export const orvixObjects = { ...modelsWithoutBackend, Cart, Customer, Search }

declare global {
  var OrvixObjects: Partial<typeof orvixObjects> | undefined
}
