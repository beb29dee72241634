import { settings } from '../../tools/settings'
import { withAnswerTimeout } from '../ask-outside-service'
import { withRedraw } from '../with-redraw'
import {
  createCardClient,
  type HostedField,
  loadBraintree,
  NO_ANSWER_TEXT,
  type ValidityChange,
} from './braintree'

interface CardFieldsOptions {
  /** The container of each field, as an element or a selector. */
  fields: Partial<Record<HostedField, { container: string | HTMLElement; placeholder: string }>>
  /** Styles for the texts in the fields, by selector. The page's own styles don't apply in the fields. */
  styles?: Record<string, Record<string, string>>
  /** Called while the shopper types. `canBeValid` is true for an incomplete text, and false for a wrong one. */
  onValidity(container: HTMLElement, canBeValid: boolean): void
}

/** Card fields in frames of the payment processor. Our page never sees what the shopper types there. */
export interface CardFields {
  /** The containers of all fields that are empty or wrong. */
  incompleteFields(): HTMLElement[]
  /** Resolves to a nonce, a one-time code with which the backend can charge the card. */
  tokenize(cardholderName: string): Promise<string>
  remove(): Promise<void>
}

export async function openCardFields(
  clientToken: string,
  { fields, styles = {}, onValidity }: CardFieldsOptions,
): Promise<CardFields> {
  const client = await createCardClient(clientToken)
  const { hostedFields } = await loadBraintree('hostedFields', settings.cardFieldsScript)
  const hosted = await withAnswerTimeout(
    hostedFields.create({ client, styles, fields }),
    NO_ANSWER_TEXT,
  )
  const reportValidity = ({ emittedBy, fields }: ValidityChange) => {
    const field = fields[emittedBy]
    if (field) onValidity(field.container, field.isPotentiallyValid)
  }
  hosted.on('validityChange', withRedraw(reportValidity))
  return {
    incompleteFields: () =>
      Object.values(hosted.getState().fields)
        .filter(({ isValid }) => !isValid)
        .map(({ container }) => container),
    async tokenize(cardholderName) {
      const { nonce } = await withAnswerTimeout(hosted.tokenize({ cardholderName }), NO_ANSWER_TEXT)
      return nonce
    },
    remove: () => hosted.teardown(),
  }
}
