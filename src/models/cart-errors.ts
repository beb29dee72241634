// Why the cart refuses a product. Other windows recognise these errors by `name`, because an error that
// crosses windows loses its class.

export class OutOfStockError extends Error {
  override name = 'OutOfStockError'
}

export class MultipleMerchantsError extends Error {
  override name = 'MultipleMerchantsError'

  constructor(message = 'The cart can only hold items from one merchant') {
    super(message)
  }
}
