import type { AddressRecord } from '../client/records/address'

/** What only the shopper knows of her address: no map has it, and it stays when the street changes. */
export const PERSONAL_ADDRESS_FIELDS = ['title', 'apt', 'recipient_name'] as const

/** What no address can do without, and what is said where it is missing. */
const NEEDED = {
  street_address: 'Address is invalid',
  city: 'City is invalid',
  state: 'State is invalid',
  zipcode: 'Zip is invalid',
}

type TypedField = keyof typeof NEEDED | (typeof PERSONAL_ADDRESS_FIELDS)[number]

/** How any form asks for a part of an address: what a `Field` needs for that. */
export function addressField(
  name: TypedField,
  address: AddressRecord,
  onChange: (typed: AddressRecord) => void,
) {
  const missing = name in NEEDED ? NEEDED[name as keyof typeof NEEDED] : undefined
  return {
    autocomplete: 'off',
    enterkeyhint: 'next' as const,
    // Other countries' codes have letters.
    autocapitalize: name === 'zipcode' ? ('characters' as const) : undefined,
    required: missing !== undefined,
    // Only blanks are no answer.
    pattern: '.*\\S.*',
    messages: { required: missing, pattern: missing },
    value: address[name] ?? '',
    onValue: (text: string) => onChange({ [name]: text }),
  }
}
