/*
 * Lets a signed-in customer change their name, email, phone number or birthday in a pop-up. Each
 * dialog keeps the input in a plain `entry` object, which the input writes and the dialog reads
 * back for saving. Once the pop-up has closed with a value, `save` sends it to the backend through
 * the customer and then hands the same customer to the service, which tells the other windows.
 * Without a signed-in customer, no dialog opens.
 */
import { Component } from 'preact'
import { messages } from '../common/message-service'
import type { Customer } from '../models/customer'
import { openPopup } from '../pieces/popup'
import type { CustomerService } from './customer-service'
import { FULL_NAME, phoneDigits } from './field-rules'
import { waiting } from './waiting'

interface ProfileField {
  title: string
  type: 'text' | 'tel' | 'email'
  autocomplete: 'name' | 'tel' | 'email'
  /** What is saved of a text, or why it will not do. */
  read(text: string, before: string): { value: string } | { fault: string }
}

/**
 * Each key is used twice: to read the present value from the customer, and as the field name in
 * the request to the backend. Renaming a key changes both.
 */
const FIELDS = {
  phone_number: {
    title: 'Phone Number',
    type: 'tel',
    autocomplete: 'tel',
    read(text) {
      // The result of `phoneDigits` is saved, not the text as typed. An empty result counts as
      // invalid.
      const value = phoneDigits(text)
      return value ? { value } : { fault: 'Please Enter Valid Phone Number' }
    },
  },
  name: {
    title: 'Name',
    type: 'text',
    autocomplete: 'name',
    read: text =>
      new RegExp(`^${FULL_NAME}$`).test(text)
        ? { value: text }
        : { fault: 'Please Enter First and Last Name' },
  },
  email: {
    title: 'Email',
    type: 'email',
    autocomplete: 'email',
    read(text, before) {
      // The comparison is exact, so a change of only upper or lower case passes as a new address.
      if (text === before)
        return { fault: 'You cannot use the same e-mail address. Please choose another one' }
      return /^\S+@\S+\.\S+$/.test(text) ? { value: text } : { fault: 'Please Enter a Valid Email' }
    },
  },
} satisfies Record<string, ProfileField>

export type ProfileFieldName = keyof typeof FIELDS

const CANCEL = { text: 'Cancel', type: 'button-stable' }

/** Asks for another name, e-mail or phone number. Settles when the pop-up closes, before it is saved. */
export async function editProfileData(service: CustomerService, name: ProfileFieldName) {
  const customer = service.getCustomer()
  if (!customer) return
  const field: ProfileField = FIELDS[name]
  const before = customer[name] ?? ''
  // Changing this object doesn't render anything by itself. It outlives single renders, so the
  // Save button finds the latest text in it.
  const entry = { text: before, fault: '' }
  const value = await openPopup<string>({
    title: `Edit ${field.title}`,
    css: 'profile-edit-popup',
    message: () => <ProfileInput field={field} entry={entry} />,
    buttons: [
      CANCEL,
      {
        text: '<b>Save</b>',
        type: 'button-pellmora-alt',
        onTap(event) {
          const read = field.read(entry.text.trim(), before)
          if ('value' in read) return read.value
          entry.fault = read.fault
          // Keeps the pop-up open, so that the shopper can correct the text.
          event.preventDefault()
        },
      },
    ],
  })
  // `save` handles its own failures, so nobody has to wait for it.
  if (value !== undefined) void save(service, customer, name, value)
}

async function save(service: CustomerService, customer: Customer, field: string, value: string) {
  try {
    await waiting(() => customer.updateCustomer(field, value))
    // Comes after the backend's answer, so a refused change isn't announced. The service ignores
    // the call if this customer has signed out meanwhile.
    service.updateCustomer(customer)
    if (field === 'email')
      messages().info("Your request has been recived and we will email you once it's done")
  } catch (failure) {
    messages().error(failure)
  }
}

interface ProfileInputProps {
  field: ProfileField
  entry: { text: string; fault: string }
}

class ProfileInput extends Component<ProfileInputProps> {
  render({ field, entry }: ProfileInputProps) {
    return (
      <>
        <input
          class="pm-input profile-edit-input"
          type={field.type as 'text'}
          autocomplete={field.autocomplete}
          aria-label={field.title}
          aria-invalid={Boolean(entry.fault)}
          autofocus
          value={entry.text}
          onInput={event => {
            entry.text = event.currentTarget.value
          }}
        />
        <p class="validation-errors" role="alert">
          {entry.fault}
        </p>
      </>
    )
  }
}

/** Asks for the birthday. Without a choice nothing is stored. */
export async function editDateOfBirth(service: CustomerService) {
  const customer = service.getCustomer()
  if (!customer) return
  // A date input accepts only year, month and day: "1990-05-17T00:00:00" becomes "1990-05-17".
  const entry: { birthdate?: string } = { birthdate: customer.date_of_birth?.slice(0, 10) }
  const isSaved = await openPopup<boolean>({
    title: 'Edit Birthday',
    css: 'profile-edit-popup',
    message: () => (
      <input
        class="pm-input"
        type="date"
        autocomplete="bday"
        aria-label="Birthday"
        autofocus
        value={entry.birthdate}
        onInput={event => {
          entry.birthdate = event.currentTarget.value
        }}
      />
    ),
    buttons: [CANCEL, { text: '<b>Save</b>', type: 'button-pellmora-alt', onTap: () => true }],
  })
  // A cleared date input gives an empty string, so Save then leaves the stored birthday as it was.
  if (isSaved && entry.birthdate) void save(service, customer, 'date_of_birth', entry.birthdate)
}
