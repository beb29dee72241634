/*
 * Saves and reads a shopper's cart at a store, and shows at checkout what the same cart would be
 * at several stores. Saved carts sit in a map keyed by store id and hold ids, quantities and
 * add-ons, while product records are looked up anew for each answer. Checkout leaves the saved
 * carts alone and works from the lines sent with the request.
 */
import type { CartSyncItem, RemoteCartItem } from '../../../src/client/records/cart'
import type { BackendCall, Handlers } from '../call'
import { listOf, numberOf, type ParameterValue, recordOf, textOf } from '../parameters'
import type { Product } from '../shop/products'
import { productRecordAtStores } from './search'

export const cartHandlers: Pick<Handlers, 'cartSync' | 'checkout'> = {
  cartSync: {
    update: call => {
      const store = call.database.getStore(call.pathValue('merchant_id'))
      // This has to run before the cart is stored, so that a refused guest leaves nothing behind.
      refuseGuestIfNeeded(call)
      // The sent lines replace the store's saved cart as a whole; a line missing from the request
      // is gone afterwards.
      getShoppersCarts(call).set(store.id, readCartLines(call.parameters.cart_content))
      return null
    },
    get: call => {
      const storeId = call.database.getStore(call.pathValue('merchant_id')).id
      refuseGuestIfNeeded(call)
      const lines = getShoppersCarts(call).get(storeId) ?? []
      return { cart: { items: lines.map(line => cartItemAtStore(call, storeId, line)) } }
    },
  },

  checkout: {
    // Returns the shopper's cart as each of several stores would sell it, with that store's prices and
    // stock.
    options: call => {
      const lines = readCartLines(call.parameters.cart_content)
      const cartAt = (id: string) => ({
        merchant: call.database.getStore(id),
        items: lines.map(line => cartItemAtOtherStore(call, id, line)),
      })
      return {
        current_cart: cartAt(call.requiredText('current_merchant_id')),
        carts: call.texts('other_merchant_ids').map(cartAt),
      }
    },
  },
}

function refuseGuestIfNeeded(call: BackendCall) {
  // Reading the customer refuses the request of a guest.
  if (!call.database.keepsGuestCarts) void call.customer
}

/** The carts of the signed-in shopper's account, or of a guest's session: one for each store. */
export function getShoppersCarts({ session }: BackendCall) {
  return (session.customer ?? session).carts
}

function readCartLines(content: ParameterValue | undefined): CartSyncItem[] {
  return listOf(content)
    .map(recordOf)
    .map(line => ({
      product_id: textOf(line.product_id),
      option_id: textOf(line.option_id),
      quantity: numberOf(line.quantity),
      product_modifiers: readAddOns(line.product_modifiers),
    }))
}

export function readAddOns(choices: ParameterValue | undefined) {
  return listOf(choices)
    .map(recordOf)
    .map(({ key, title, fee }) => ({
      key: textOf(key),
      title: textOf(title),
      fee: numberOf(fee),
    }))
}

function cartItemAtStore(call: BackendCall, storeId: string, line: CartSyncItem): RemoteCartItem {
  const product = call.database.getProduct(line.product_id)
  return {
    product: productRecordAtStores(
      call.database,
      product,
      [storeId],
      call.session.customer,
      line.option_id,
    ),
    option_id: line.option_id,
    quantity: line.quantity,
    product_modifiers: line.product_modifiers,
  }
}

/** The cart line for the same option of the product at another store. */
function cartItemAtOtherStore(
  call: BackendCall,
  storeId: string,
  line: CartSyncItem,
): RemoteCartItem {
  const product: Product = call.database.getProduct(line.product_id)
  const { size, vintage } = call.database.getOption(line.product_id, line.option_id)
  // Each option belongs to one store, so the other store's counterpart is matched by size and
  // vintage instead of by id.
  const sameOption = product.options.find(
    option => option.storeId === storeId && option.size === size && option.vintage === vintage,
  )
  // Without a counterpart, the line keeps its original option id and is marked as out of stock.
  if (!sameOption) return { ...cartItemAtStore(call, storeId, line), out_of_stock: true }
  // The flags depend on the wanted quantity: for 5 bottles, a stock of 0 is out of stock, 3 is
  // partially in stock, and 5 sets neither flag.
  return {
    ...cartItemAtStore(call, storeId, { ...line, option_id: sameOption.id }),
    out_of_stock: sameOption.stock <= 0,
    partially_in_stock: sameOption.stock > 0 && sameOption.stock < line.quantity,
  }
}
