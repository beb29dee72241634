import { wordsFor } from '../../client/words-for'
import { settings } from '../../tools/settings'
import { inTime } from '../ask'
import { outsideScript } from '../outside-script'

/** The payment processor's web client, as far as we use it. */
export interface Braintree {
  client?: { create(options: { authorization: string }): Promise<CardClient> }
  hostedFields?: {
    create(options: {
      client: CardClient
      styles: object
      fields: Partial<Record<HostedField, { container: string | HTMLElement; placeholder: string }>>
    }): Promise<HostedFields>
  }
}

export interface CardClient {
  request(options: { endpoint: string; method: string; data: object }): Promise<{
    creditCards: { nonce: string }[]
  }>
}

export type HostedField = 'number' | 'cvv' | 'postalCode' | 'expirationDate'

export interface HostedFields {
  on(event: 'validityChange', listener: (change: ValidityChange) => void): void
  getState(): Pick<ValidityChange, 'fields'>
  tokenize(options: { cardholderName: string }): Promise<{ nonce: string }>
  teardown(): Promise<void>
}

export interface ValidityChange {
  emittedBy: HostedField
  fields: Partial<Record<HostedField, HostedFieldState>>
}

interface HostedFieldState {
  container: HTMLElement
  isValid: boolean
  /** Whether typing on can make the field valid. An empty field is one of these. */
  isPotentiallyValid: boolean
}

declare global {
  interface Window {
    braintree?: Braintree
  }
}

export const SILENCE =
  'The payment service cannot be reached. Please check your connection and try again.'

/** The shopper's own client token allows it. */
export async function cardClient(authorization: string): Promise<CardClient> {
  try {
    const { client } = await braintree('client', settings.cardClientScript)
    return await inTime(client.create({ authorization }), SILENCE)
  } catch (failure) {
    console.error("Can't create braintree client", wordsFor(failure))
    throw failure
  }
}

export async function braintree<Part extends keyof Braintree>(part: Part, address: string) {
  await outsideScript({
    id: `pellmora-braintree-${part}`,
    address,
    isThere: () => window.braintree?.[part] !== undefined,
    failure: SILENCE,
  })
  return window.braintree as Required<Pick<Braintree, Part>>
}
