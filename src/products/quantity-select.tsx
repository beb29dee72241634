import type { ProductRecord } from '../client/records/product'
import { ElementHost } from '../view/element-host'

interface QuantitySelectProps {
  product: ProductRecord
  /** The chosen quantity. If it is missing or 0, the quantity in the product's record counts as chosen. */
  quantity?: number
  /** Called when the list of quantities opens or closes. */
  onCurrentOptionClick?(): void
  /** Called with the quantity that the shopper has chosen. */
  onOptionSelected?(product: ProductRecord, quantity: number): void
}

/**
 * A list in which the shopper chooses how many bottles they want, up to the store's stock of the chosen size.
 */
export function QuantitySelect(props: QuantitySelectProps) {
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
