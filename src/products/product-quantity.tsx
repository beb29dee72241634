import type { ProductRecord } from '../client/records/product'
import { ElementHost } from '../view/element-host'

interface ProductQuantityProps {
  product: ProductRecord
  /** Without it, the quantity in the product's record shows. */
  quantity?: number
  /** Called when the shopper opens the list of quantities, and when it closes. */
  onCurrentOptionClick?(): void
  onOptionSelected?(product: ProductRecord, quantity: number): void
}

/** List in which the shopper chooses how many to buy, up to what the store has of the option. */
export function ProductQuantity(props: ProductQuantityProps) {
  const { product, quantity = 0, onCurrentOptionClick, onOptionSelected } = props
  return (
    <ElementHost
      name="pm-elements.product-quantity"
      inputs={{
        product,
        quantity,
        onCurrentOptionClicked: () => onCurrentOptionClick?.(),
        onOptionSelected: (chosen: ProductRecord, chosenQuantity: number) =>
          onOptionSelected?.(chosen, chosenQuantity),
      }}
    />
  )
}
