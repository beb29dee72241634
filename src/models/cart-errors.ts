/** Why a cart refuses a product. Other windows get to know it by the error's name. */
export class OutOfStockError extends Error {
  override name = 'OutOfStockError'
}

export class MultipleMerchantsError extends Error {
  override name = 'MultipleMerchantsError'

  constructor(message = 'The cart can only hold items from one merchant') {
    super(message)
  }
}
