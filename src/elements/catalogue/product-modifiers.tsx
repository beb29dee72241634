import { Component } from 'preact'
import { generateUniqueId } from '../../bridge/unique-id'
import type { ProductModifier } from '../../client/records/product'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { formatMoney } from '../../tools/money'
import { sameId } from '../../tools/same-id'
import { type ProductInput, ProductModelCache } from './product-model-cache'

interface ModifierSelectsProps {
  /** Add-ons of a product, like an engraving. Of those with the same `selector_id`, the shopper chooses one. */
  modifiers?: ProductModifier[]
  selectedModifiers?: ProductModifier[]
  /** Called with the chosen add-on. In this name, "option" doesn't mean a size of the product. */
  optionSelectedCallback?(modifier: ProductModifier): void
}

const NO_MODIFIERS: ProductModifier[] = []

/**
 * Shows a select field for each group of add-ons. In the group "Gift box", for example, the shopper chooses
 * wood or paper. The page stores these choices, and sets `selectedModifiers` to them.
 */
export class ModifierSelects extends Component<ModifierSelectsProps> {
  private readonly id = `pm-selector-${generateUniqueId()}`
  /** The shopper's last choice. It shows until the page sets new `selectedModifiers`. */
  private lastChoice?: { modifier: ProductModifier; before?: ProductModifier[] }

  render({ modifiers = [], selectedModifiers = NO_MODIFIERS }: ModifierSelectsProps) {
    if (!modifiers.length) return null
    if (this.lastChoice?.before !== selectedModifiers) this.lastChoice = undefined
    const chosenModifiers = [this.lastChoice?.modifier, ...selectedModifiers]
    const selectors = new Map(
      modifiers.map(({ selector_id }) => [String(selector_id), selector_id]),
    )
    return (
      <>
        <h3>Select options *</h3>
        {[...selectors.keys()].sort().map((id, position) => {
          const offered = modifiers.filter(({ selector_id }) => sameId(selector_id, id))
          const selected = chosenModifiers.find(modifier => sameId(modifier?.selector_id, id))
          return (
            <ModifierSelect
              key={id}
              titleId={`${this.id}-${position}`}
              offered={offered}
              chosenIndex={offered.findIndex(modifier => sameId(modifier.id, selected?.id))}
              onChoose={modifier => {
                this.lastChoice = { modifier, before: selectedModifiers }
                this.props.optionSelectedCallback?.(modifier)
              }}
            />
          )
        })}
      </>
    )
  }
}

interface ModifierSelectProps {
  titleId: string
  offered: ProductModifier[]
  /** The position of the chosen modifier, or -1. */
  chosenIndex: number
  onChoose(modifier: ProductModifier): void
}

function ModifierSelect({ titleId, offered, chosenIndex, onChoose }: ModifierSelectProps) {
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
            const modifier = offered[Number(event.currentTarget.value)]
            if (modifier) onChoose(modifier)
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

interface ProductModifiersProps {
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
export class ProductModifiers extends Component<ProductModifiersProps> {
  private readonly modelCache = new ProductModelCache()
  private showsAll = false

  private choose(modifiers: ProductModifier[]) {
    this.props.modifierSelectedCallback?.(modifiers)
  }

  render({ product, selectedModifiers = NO_MODIFIERS }: ProductModifiersProps) {
    const model = this.modelCache.getModel(product)
    const addOns = model?.productModifiersWithoutSelectors ?? []
    const alternatives = model?.productModifiersWithSelectors ?? []
    if (!addOns.length && !alternatives.length) return null
    return (
      <div class="modifiers">
        <ModifierSelects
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
