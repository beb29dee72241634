import { Component, createRef } from 'preact'
import { stopEvent } from '../../pieces/stop-event'
import { type ProductInput, ProductModelCache } from './product-model-cache'

interface ProductQuantityProps {
  product?: ProductInput
  quantity?: number
  /** Not a style guide, but additional CSS classes for the quantity. */
  styleGuide?: string
  /** Called when a tap on the shown quantity opens or closes the list of quantities. */
  onCurrentOptionClicked?(): void
  /** Called with the quantity that the shopper has chosen, not with an option of the product. */
  onOptionSelected?(product: ProductInput, quantity: number): void
  // Called together with the two functions above. On merchants' pages, these calls become DOM events.
  currentOptionClicked?(): void
  optionSelected?(quantity: number): void
}

/** The highest quantity in the list. */
const MAX_UNITS = 30

/**
 * A list to choose a quantity from, up to the store's stock. If the shopper leaves the list without a choice,
 * the old quantity counts as chosen.
 */
export class ProductQuantity extends Component<ProductQuantityProps> {
  private readonly modelCache = new ProductModelCache()
  private readonly openButton = createRef<HTMLButtonElement>()
  private isOpen = false

  private get productModel() {
    return this.modelCache.getModel(this.props.product)
  }

  private get stock() {
    return Number(this.productModel?.option?.quantity) || 0
  }

  private get chosenQuantity() {
    const { quantity = 1 } = this.props
    return Number(quantity) || this.productModel?.quantity || 1
  }

  private toggle() {
    if (this.stock <= 1) return
    this.isOpen = !this.isOpen
    this.props.onCurrentOptionClicked?.()
    this.props.currentOptionClicked?.()
  }

  private choose(quantity: number) {
    this.isOpen = false
    this.openButton.current?.focus()
    this.props.quantity = quantity
    this.props.onOptionSelected?.(this.props.product, quantity)
    this.props.optionSelected?.(quantity)
  }

  private onKey(event: KeyboardEvent) {
    const option = event.target as HTMLElement
    if (event.key === 'Escape' || event.key === 'Tab') this.choose(this.chosenQuantity)
    else if (event.key === 'ArrowDown') focus(option.nextElementSibling)
    else if (event.key === 'ArrowUp') focus(option.previousElementSibling)
    else return
    stopEvent(event)
  }

  render({ styleGuide = '' }: ProductQuantityProps) {
    const { stock, chosenQuantity, isOpen } = this
    return (
      <span id="pm-product-quantity" class={`pm-element quantity ${styleGuide}`} translate={false}>
        <button
          ref={this.openButton}
          type="button"
          role="combobox"
          class="quantity-picker"
          data-hook="touch-area"
          aria-label={`Select ${this.productModel?.name ?? ''} Quantity`}
          aria-haspopup="listbox"
          aria-expanded={isOpen}
          aria-disabled={stock <= 1}
          onClick={event => {
            stopEvent(event)
            this.toggle()
          }}
        >
          <span data-hook="select-product-option">{chosenQuantity}</span>
          {stock > 1 && <i class="fa fa-chevron-down" data-hook="expand-icon" />}
        </button>
        {isOpen && (
          <>
            <button
              type="button"
              class="quantity-beside"
              tabIndex={-1}
              aria-label="Close"
              onClick={() => this.choose(chosenQuantity)}
            />
            <span
              class="quantity-list pm-drop"
              role="listbox"
              aria-label="Quantity"
              data-hook="products-options-list"
              onKeyDown={event => this.onKey(event)}
            >
              {Array.from(
                { length: Math.min(stock, MAX_UNITS) },
                (_, position) => position + 1,
              ).map(units => (
                <button
                  key={units}
                  ref={units === Math.min(chosenQuantity, stock, MAX_UNITS) ? focus : undefined}
                  type="button"
                  role="option"
                  aria-selected={units === chosenQuantity}
                  data-hook="product-option-item"
                  onClick={() => this.choose(units)}
                >
                  {units}
                </button>
              ))}
            </span>
          </>
        )}
      </span>
    )
  }
}

function focus(element: Element | null) {
  ;(element as HTMLElement | null)?.focus()
}
