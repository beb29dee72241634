import { Component } from 'preact'
import { type ProductInput, ShownProduct } from './shown-product'

interface ProductQuantityProps {
  product?: ProductInput
  quantity?: number
  /** Classes of the host's own. */
  styleGuide?: string
  onCurrentOptionClicked?(): void
  onOptionSelected?(product: ProductInput, quantity: number): void
  currentOptionClicked?(): void
  optionSelected?(quantity: number): void
}

/** Nobody scrolls further: more are bought by the case. */
const MOST = 30

/** How many units, as far as the store has them. */
export class ProductQuantity extends Component<ProductQuantityProps> {
  private readonly shown = new ShownProduct()
  private given?: number
  private picked?: number

  private pick(quantity: number) {
    this.picked = quantity
    this.props.onOptionSelected?.(this.props.product, quantity)
    this.props.optionSelected?.(quantity)
  }

  private open(event: Event) {
    event.stopPropagation()
    this.props.onCurrentOptionClicked?.()
    this.props.currentOptionClicked?.()
  }

  render({ product, quantity = 1, styleGuide = '' }: ProductQuantityProps) {
    const model = this.shown.of(product)
    if (quantity !== this.given) {
      this.given = quantity
      this.picked = quantity
    }
    const chosen = this.picked || model?.quantity || 1
    const stock = Math.min(Number(model?.option?.quantity) || 0, MOST)
    const offered = Array.from({ length: stock }, (_, units) => units + 1)
    // A cart may hold more than can be picked, or than is left.
    if (!offered.includes(chosen)) offered.push(chosen)
    return (
      <span
        id="pm-product-quantity"
        class={`pm-element pm-select quantity ${styleGuide}`}
        data-hook="touch-area"
        translate={false}
      >
        <select
          class="pm-input"
          aria-label={`Select ${model?.name ?? ''} Quantity`}
          data-hook="select-product-option"
          value={String(chosen)}
          disabled={stock < 2}
          onClick={event => this.open(event)}
          onChange={event => this.pick(Number(event.currentTarget.value))}
        >
          {offered.map(units => (
            <option key={units} value={String(units)} data-hook="product-option-item">
              {units}
            </option>
          ))}
        </select>
      </span>
    )
  }
}
