import type { ProductRecord } from '../client/records/product'
import { ElementHost } from '../view/element-host'

interface ProductQuantityProps {
  product: ProductRecord
  /** Without one, what the product itself says. */
  quantity?: number
  /** Told when the shopper opens the list of quantities, and when she closes it. */
  onCurrentOptionClick?(): void
  onOptionSelected?(product: ProductRecord, quantity: number): void
}

/** How many of a product to take, up to what the store has of its option. */
export function ProductQuantity(props: ProductQuantityProps) {
  const { product, quantity = 0, onCurrentOptionClick, onOptionSelected } = props
  return (
    <ElementHost
      name="pm-elements.product-quantity"
      inputs={{
        product,
        quantity,
        onCurrentOptionClicked: () => onCurrentOptionClick?.(),
        onOptionSelected: (chosen: ProductRecord, units: number) =>
          onOptionSelected?.(chosen, units),
      }}
    />
  )
}
