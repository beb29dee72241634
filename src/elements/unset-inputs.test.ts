// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test } from 'vitest'
import { CATALOGUE_ELEMENTS } from './catalogue/elements'
import { PURCHASE_ELEMENTS } from './checkout/elements'
import { defineElement } from './define-element'

// Merchants' scripts read fields of these inputs without looking whether the page has set them.
test.each([
  ['single-event-row', 'event', {}],
  ['events-container', 'events', []],
  ['club-container', 'club', {}],
  ['product-options-container', 'selectedOption', {}],
  ['product-option-label', 'option', {}],
  ['product-price-discount', 'option', {}],
])('a new <pm-elements.%s> has an empty `%s`', (name, input, empty) => {
  const spec = [...CATALOGUE_ELEMENTS, ...PURCHASE_ELEMENTS].find(
    element => element.name === `pm-elements.${name}`,
  )!
  defineElement(spec)
  expect(document.createElement(spec.name)).toHaveProperty(input, empty)
})
