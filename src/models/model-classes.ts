import { Cart } from './cart'
import { Customer } from './customer'
import { modelsWithoutBackend } from './models-without-backend'
import { Search } from './search'

/**
 * The model classes, like `Cart` and `Customer`, under their public names. Other code on a page finds them in
 * the global `OrvixObjects`, beside `Orvix`, the backend client.
 */
export const modelClasses = { ...modelsWithoutBackend, Cart, Customer, Search }

declare global {
  var OrvixObjects: Partial<typeof modelClasses> | undefined
}
