import { Component } from 'preact'
import { generateUniqueId } from '../../bridge/unique-id'
import type { ProductModifier } from '../../client/records/product'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { formatMoney } from '../../tools/money'
import { sameId } from '../../tools/same-id'
import { type ProductInput, ProductModelCache } from './product-model-cache'

interface AddOnSelectsProps {
  /** Add-ons of a product, like an engraving. Of those with the same `selector_id`, the shopper chooses one. */
  modifiers?: ProductModifier[]
  selectedModifiers?: ProductModifier[]
  /** Called with the chosen add-on. In this name, "option" means an add-on. */
  optionSelectedCallback?(addOn: ProductModifier): void
}

const NO_ADD_ONS: ProductModifier[] = []

/**
 * Shows a select field for each group of add-ons. In the group "Gift box", for example, the shopper chooses
 * wood or paper. The page stores these choices, and sets `selectedModifiers` to them.
 */
export class AddOnSelects extends Component<AddOnSelectsProps> {
  private readonly id = `pm-selector-${generateUniqueId()}`
  /** The shopper's last choice. It shows until the page sets new `selectedModifiers`. */
  private lastChoice?: { addOn: ProductModifier; before?: ProductModifier[] }

  render({ modifiers = [], selectedModifiers = NO_ADD_ONS }: AddOnSelectsProps) {
    if (!modifiers.length) return null
    if (this.lastChoice?.before !== selectedModifiers) this.lastChoice = undefined
    const chosenAddOns = [this.lastChoice?.addOn, ...selectedModifiers]
    const selectors = new Map(
      modifiers.map(({ selector_id }) => [String(selector_id), selector_id]),
    )
    return (
      <>
        <h3>Select options *</h3>
        {[...selectors.keys()].sort().map((id, position) => {
          const offered = modifiers.filter(({ selector_id }) => sameId(selector_id, id))
          const selected = chosenAddOns.find(addOn => sameId(addOn?.selector_id, id))
          return (
            <AddOnSelect
              key={id}
              titleId={`${this.id}-${position}`}
              offered={offered}
              chosenIndex={offered.findIndex(addOn => sameId(addOn.id, selected?.id))}
              onChoose={addOn => {
                this.lastChoice = { addOn, before: selectedModifiers }
                this.props.optionSelectedCallback?.(addOn)
              }}
            />
          )
        })}
      </>
    )
  }
}

interface AddOnSelectProps {
  titleId: string
  offered: ProductModifier[]
  /** The position of the chosen add-on, or -1. */
  chosenIndex: number
  onChoose(addOn: ProductModifier): void
}

function AddOnSelect({ titleId, offered, chosenIndex, onChoose }: AddOnSelectProps) {
  return (
    <label class="selector">
      <span id={titleId} data-hook="single-selector-title">
        {offered[0]?.selector_title}
      </span>
      <span class="pm-select">
        <select
          class="pm-input"
          data-hook="single-selector-select"
          aria-label="Select selector"
          aria-labelledby={titleId}
          value={String(chosenIndex)}
          onChange={event => {
            const addOn = offered[Number(event.currentTarget.value)]
            if (addOn) onChoose(addOn)
          }}
        >
          {chosenIndex < 0 && (
            <option value="-1" disabled>
              Select option
            </option>
          )}
          {offered.map(({ title, fee = 0 }, position) => (
            <option value={String(position)} data-hook="single-selector-option">
              {`${title} ${formatMoney(fee)}`}
            </option>
          ))}
        </select>
      </span>
    </label>
  )
}

interface ProductAddOnsProps {
  product?: ProductInput
  selectedModifiers?: ProductModifier[]
  /** Called with all chosen add-ons, not only the last one. The page sets `selectedModifiers` to them. */
  modifierSelectedCallback?(modifiers: ProductModifier[]): void
}

/** How many add-ons show before the shopper taps "Show All". */
const MAX_ADD_ONS_AT_FIRST = 3

/**
 * All add-ons of a product. If the shopper can choose only one add-on of a group, the group is a select field.
 * All other add-ons are buttons.
 */
export class ProductAddOns extends Component<ProductAddOnsProps> {
  private readonly modelCache = new ProductModelCache()
  private showsAll = false

  private choose(modifiers: ProductModifier[]) {
    this.props.modifierSelectedCallback?.(modifiers)
  }

  render({ product, selectedModifiers = NO_ADD_ONS }: ProductAddOnsProps) {
    const model = this.modelCache.getModel(product)
    const addOns = model?.productModifiersWithoutSelectors ?? []
    const alternatives = model?.productModifiersWithSelectors ?? []
    if (!addOns.length && !alternatives.length) return null
    return (
      <div class="modifiers">
        <AddOnSelects
          modifiers={alternatives}
          selectedModifiers={selectedModifiers}
          optionSelectedCallback={choice => {
            const others = selectedModifiers.filter(
              ({ selector_id }) => !sameId(selector_id, choice.selector_id),
            )
            this.choose([...others, choice])
          }}
        />
        {addOns.length > 0 && (
          <div class="add-ons-head">
            <h3>Choose additional options</h3>
            {addOns.length > MAX_ADD_ONS_AT_FIRST && (
              <button
                type="button"
                class="pm-clear-button"
                data-hook="show-hide-modifiers-selector"
                aria-expanded={this.showsAll}
                onClick={() => {
                  this.showsAll = !this.showsAll
                }}
              >
                {this.showsAll ? 'Hide All' : 'Show All'}
              </button>
            )}
          </div>
        )}
        {addOns.slice(0, this.showsAll ? undefined : MAX_ADD_ONS_AT_FIRST).map(addOn => {
          const others = selectedModifiers.filter(({ id }) => !sameId(id, addOn.id))
          const isChosen = others.length < selectedModifiers.length
          return (
            <FixedAriaLabelButton
              key={addOn.id}
              fixedAriaLabel="Product Modifier"
              icon={`${isChosen ? 'fa-check' : 'fa-plus'} fa-small`}
              class={`pm-choice ${isChosen ? 'chosen product-modifier-selected' : 'product-modifier-not-selected'}`}
              data-hook="pm-modifiers-options-selector"
              aria-pressed={isChosen}
              onClick={() => this.choose(isChosen ? others : [...selectedModifiers, addOn])}
            >
              {addOn.title} {formatMoney(addOn.fee ?? 0)}
            </FixedAriaLabelButton>
          )
        })}
      </div>
    )
  }
}
