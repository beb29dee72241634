import type { ProductRecord } from '../../../../src/client/records/product'
import { CATALOGUE } from '../../../../src/elements/catalogue/elements'
import { startElements } from '../../../../src/elements/start-elements'
import { nameWithOption } from '../../../../src/models/option-texts'
import { ProductQuantity } from '../../../../src/products/product-quantity'
import { Piece } from './piece'

startElements(CATALOGUE.filter(({ name }) => name === 'pm-elements.product-quantity'))

const option = {
  option_id: 'magnum',
  price: 42,
  quantity: 12,
  option_params: { size: { quantity: 1.5, measure: 'l', unit: 'bottle' } },
}
const BRUT: ProductRecord = { id: 'brut', name: 'Maison Delorvaux Brut', option }

let taken = 1

export function Bottles() {
  return (
    <Piece title="How many bottles">
      <p>
        {nameWithOption(BRUT, option)}{' '}
        <ProductQuantity
          product={BRUT}
          quantity={taken}
          onOptionSelected={(_, quantity) => {
            taken = quantity
          }}
        />
      </p>
    </Piece>
  )
}
