import { CATALOGUE } from '../elements/catalogue/elements'
import { defineElement } from '../elements/define-element'

/** Custom elements for pages of ours, which have the shared modules, and the styles in their sheets. */
for (const spec of CATALOGUE) defineElement(spec)
