import type { ProductRecord } from '../client/records/product'
import { ElementHost } from '../view/element-host'

interface ProductQuantityProps {
  product: ProductRecord
  /** The chosen quantity. If it is missing or 0, the quantity in the product's record counts as chosen. */
  quantity?: number
  /** Called when a tap on the shown quantity opens or closes the list. */
  onCurrentOptionClick?(): void
  onOptionSelected?(product: ProductRecord, quantity: number): void
}

/** A list of quantities, up to the store's stock of the chosen option, but at most 30. */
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
