/*
 * Shows a quantity input for one made-up product, and keeps the chosen number outside the
 * component so that the next render starts from it.
 */
import type { ProductRecord } from '../../../../src/client/records/product'
import { CATALOGUE_ELEMENTS } from '../../../../src/elements/catalogue/elements'
import { defineElementsWhenLoaded } from '../../../../src/elements/define-elements-when-loaded'
import { nameWithOption } from '../../../../src/models/option-texts'
import { ProductQuantity } from '../../../../src/products/product-quantity'
import { SampleSection } from './sample-section'

// Defines just the one catalogue element with this name and leaves the others out.
defineElementsWhenLoaded(
  CATALOGUE_ELEMENTS.filter(({ name }) => name === 'pm-elements.product-quantity'),
)

const MAGNUM = {
  option_id: 'magnum',
  price: 42,
  quantity: 12,
  option_params: { size: { quantity: 1.5, measure: 'l', unit: 'bottle' } },
}
/**
 * Carries the same option object that the sample passes to nameWithOption(), so the label and the
 * input agree.
 */
const BRUT: ProductRecord = { id: 'brut', name: 'Maison Delorvaux Brut', option: MAGNUM }

let chosenQuantity = 1

export function QuantityInputSample() {
  return (
    <SampleSection title="How many bottles">
      <p>
        {nameWithOption(BRUT, MAGNUM)}{' '}
        <ProductQuantity
          product={BRUT}
          quantity={chosenQuantity}
          onOptionSelected={(_, quantity) => {
            // The option in the first argument is ignored, because this product has only one.
            chosenQuantity = quantity
          }}
        />
      </p>
    </SampleSection>
  )
}
