import type { ComponentChildren } from 'preact'
import type { ProductOptionRecord } from '../../client/records/product'
import { optionParamsHandlerService as texts } from '../../models/option-texts'

interface OptionLabelProps {
  option?: ProductOptionRecord
  /** Hides the size, but not the vintage and the availability. For products with a single option. */
  hideSingleOption?: boolean
  /** More content, at the end of the line. */
  children?: ComponentChildren
}

/** An option of a product in one line: "750ml | 2016 | Bottle | Available". */
export function ProductOptionLabel({ option, hideSingleOption, children }: OptionLabelProps) {
  const size = !hideSingleOption && texts.isSizeAvailable(option) && texts.getHumanizedSize(option)
  const status = texts.getAvailabilityStatus(option)
  const parts = [size, texts.getVintage(option), texts.getUnit(option)].filter(Boolean)
  return (
    <p class="option-label">
      {parts.map((part, position) => (
        <span>
          {position > 0 && <i>|</i>}
          {part}
        </span>
      ))}
      {status && (
        <span class={status === 'Available' ? 'available' : ''}>
          {parts.length > 0 && <i>|</i>}
          {status}
        </span>
      )}
      {children}
    </p>
  )
}
