import type { AddressRecord } from '../client/records/address'

/** The maps service doesn't know these parts of an address. They stay when the shopper changes the street. */
export const FIELDS_UNKNOWN_TO_MAPS = ['title', 'apt', 'recipient_name'] as const

/** The required parts of an address, each with the error message that shows if it is missing. */
const MESSAGE_IF_MISSING = {
  street_address: 'Address is invalid',
  city: 'City is invalid',
  state: 'State is invalid',
  zipcode: 'Zip is invalid',
}

/** What browsers know of the shopper's address. The title and the recipient aren't a part of it. */
const KNOWN_TO_BROWSERS: Partial<Record<AddressPart, string>> = {
  street_address: 'address-line1',
  apt: 'address-line2',
  city: 'address-level2',
  state: 'address-level1',
  zipcode: 'postal-code',
}

type AddressPart = keyof typeof MESSAGE_IF_MISSING | (typeof FIELDS_UNKNOWN_TO_MAPS)[number]

/** Returns the props for the `Field` in which shoppers type one part of an address, the same in all forms. */
export function addressFieldProps(
  name: AddressPart,
  address: AddressRecord,
  onChange: (typed: AddressRecord) => void,
) {
  const missingMessage =
    name in MESSAGE_IF_MISSING
      ? MESSAGE_IF_MISSING[name as keyof typeof MESSAGE_IF_MISSING]
      : undefined
  return {
    autocomplete: KNOWN_TO_BROWSERS[name] ?? 'off',
    enterkeyhint: 'next' as const,
    // Phones then type capital letters, which the postal codes of other countries have.
    autocapitalize: name === 'zipcode' ? ('characters' as const) : undefined,
    required: missingMessage !== undefined,
    // Refuses a text that has only blanks.
    pattern: '.*\\S.*',
    errorMessages: { required: missingMessage, pattern: missingMessage },
    value: address[name] ?? '',
    onValue: (text: string) => onChange({ [name]: text }),
  }
}
