/*
 * Lets the shopper change one profile value at a time in a popup: name, email, phone number or
 * birthday. Both exported functions build an input, a validation and a small mutable `inputState`,
 * and pass them to one shared dialog loop. Save first validates in the open popup; a valid value
 * closes it and goes to the backend, and a refusal opens the popup again with the reason below the
 * input. The state lives outside the components, so the typed text survives that reopening.
 */
import { Component, type ComponentChild, type ComponentChildren } from 'preact'
import { failureText } from '../../client/failure-text'
import { messages } from '../../common/message-service'
import type { Customer } from '../../models/customer'
import { FULL_NAME_PATTERN, phoneDigits } from '../../pieces/field-rules'
import { openPopup } from '../../pieces/popup'
import { toText } from '../../tools/to-text'
import type { CustomerService } from '../customer-service'
import { withSpinner } from '../with-spinner'
import { birthdayText } from './birthday-text'
import { InputBirthday } from './input-birthday'

interface ProfileField {
  title: string
  type: 'text' | 'tel' | 'email'
  autocomplete: 'name' | 'tel' | 'email'
  /** Returns the value to save, or why the typed text is invalid. */
  validate(text: string, currentValue: string): ValidationResult
}

/**
 * A result has exactly one of the two keys. Test for it with `'value' in result`, not by
 * truthiness.
 */
type ValidationResult = { value: string } | { fault: string }

/**
 * The keys are used both to read the current value from the customer and as the field name sent
 * with the update, so they must match the customer's properties. `satisfies` checks the entries
 * but keeps the exact keys, from which `ProfileFieldName` is made.
 */
const PROFILE_FIELDS = {
  phone_number: {
    title: 'Phone Number',
    type: 'tel',
    autocomplete: 'tel',
    // What is saved is the result of `phoneDigits`, not the text as typed. An empty result counts
    // as invalid.
    validate(text) {
      const value = phoneDigits(text)
      return value ? { value } : { fault: 'Please Enter Valid Phone Number' }
    },
  },
  name: {
    title: 'Name',
    type: 'text',
    autocomplete: 'name',
    // Without `^` and `$`, a text that merely contains a full name somewhere would pass.
    validate: text =>
      new RegExp(`^${FULL_NAME_PATTERN}$`).test(text)
        ? { value: text }
        : { fault: 'Please Enter First and Last Name' },
  },
  email: {
    title: 'Email',
    type: 'email',
    autocomplete: 'email',
    validate(text, currentValue) {
      if (text === currentValue)
        return { fault: 'You cannot use the same e-mail address. Please choose another one' }
      return /^\S+@\S+\.\S+$/.test(text) ? { value: text } : { fault: 'Please Enter a Valid Email' }
    },
  },
} satisfies Record<string, ProfileField>

type ProfileFieldName = keyof typeof PROFILE_FIELDS

/**
 * Opens a dialog to edit the name, email or phone number. The dialog opens again until the value is saved or
 * the shopper cancels.
 */
export function editProfileData(service: CustomerService, name: ProfileFieldName) {
  const field: ProfileField = PROFILE_FIELDS[name]
  const currentValue = toText(service.getCustomer()?.[name])
  const inputState = { text: currentValue, fault: '' }
  return openEditDialog(service, name, {
    title: field.title,
    inputState,
    input: () => <ProfileInput field={field} inputState={inputState} />,
    // Spaces at the ends are dropped for the check and the saved value, but stay in the input.
    validate: () => field.validate(inputState.text.trim(), currentValue),
  })
}

interface EditDialog {
  title: string
  /** `fault` shows below the input: it says why the value is invalid, or why the backend has refused it. */
  inputState: { fault: string }
  input(): ComponentChild
  validate(): ValidationResult
}

async function openEditDialog(
  service: CustomerService,
  field: string,
  { title, inputState, input, validate }: EditDialog,
) {
  // The customer is taken once, before the popup opens. All saving goes to this object, and
  // `CloseOnSignOut` compares the current shopper with it.
  const customer = service.getCustomer()
  if (!service.loggedIn() || !customer) return
  let value: string | undefined
  // An undefined value means that the dialog was closed without saving. It leaves the fault empty
  // and so ends the loop, as a successful save does.
  do {
    value = await openPopup<string>({
      title: `Edit ${title}`,
      cssClass: 'profile-edit-popup',
      message: answer => (
        <CloseOnSignOut customer={customer} service={service} close={answer}>
          {input()}
        </CloseOnSignOut>
      ),
      buttons: [
        { text: 'Cancel', type: 'button-stable' },
        {
          text: '<b>Save</b>',
          type: 'button-pellmora-alt',
          // The returned value becomes the popup's answer. For an invalid text, preventing the
          // default keeps the popup open so that the fault can be read and corrected.
          onTap(event) {
            const result = validate()
            if ('value' in result) return result.value
            inputState.fault = result.fault
            event.preventDefault()
          },
        },
      ],
    })
    inputState.fault = value === undefined ? '' : await saveValue(service, customer, field, value)
  } while (inputState.fault)
}

interface CloseOnSignOutProps {
  customer: Customer
  service: CustomerService
  close(): void
  children: ComponentChildren
}

/**
 * Closes the dialog when the shopper signs out in another tab. Otherwise the typed text could be saved for
 * the next shopper who signs in.
 */
class CloseOnSignOut extends Component<CloseOnSignOutProps> {
  /**
   * Compares ids, not objects, so a reloaded copy of the same shopper doesn't close the dialog.
   * The check runs only after a redraw.
   */
  override componentDidUpdate({ customer, service, close }: CloseOnSignOutProps) {
    if (service.getCustomer()?.id !== customer.id) close()
  }

  render({ children }: CloseOnSignOutProps) {
    return <>{children}</>
  }
}

/** Returns why the value couldn't be saved, or an empty text if it was saved. */
async function saveValue(
  service: CustomerService,
  customer: Customer,
  field: string,
  value: string,
) {
  // The failure is both shown as a message and returned, since the returned text is what makes the
  // caller open the dialog again. The service hears of the change only after the backend has
  // accepted it.
  try {
    await withSpinner(() => customer.updateCustomer(field, value))
  } catch (failure) {
    messages().failure(failure)
    return failureText(failure)
  }
  service.updateCustomer(customer)
  if (field === 'email')
    void messages().info("Your request has been recived and we will email you once it's done")
  return ''
}

interface ProfileInputProps {
  field: ProfileField
  inputState: { text: string; fault: string }
}

class ProfileInput extends Component<ProfileInputProps> {
  render({ field, inputState }: ProfileInputProps) {
    return (
      <>
        <input
          class="pm-input profile-edit-input"
          type={field.type as 'text'}
          autocomplete={field.autocomplete}
          aria-label={field.title}
          aria-invalid={Boolean(inputState.fault)}
          data-autofocus
          value={inputState.text}
          onInput={event => {
            // A redraw sets the input to the stored text, so each keystroke must be kept here or
            // it would be lost. The old fault stays visible until the next Save.
            inputState.text = event.currentTarget.value
          }}
        />
        <p class="validation-errors" role="alert">
          {inputState.fault}
        </p>
      </>
    )
  }
}

/**
 * Cuts a time off the stored date: "1988-05-04T00:00:00Z" becomes "1988-05-04".
 */
export function editDateOfBirth(service: CustomerService) {
  const inputState: { date?: string; fault: string } = {
    date: toText(service.getCustomer()?.date_of_birth).slice(0, 10),
    fault: '',
  }
  return openEditDialog(service, 'date_of_birth', {
    title: 'Birthday',
    inputState,
    input: () => (
      <>
        <InputBirthday
          date={inputState.date}
          onDate={date => {
            // The date is undefined while the choice is incomplete or no real day, such as
            // February 31. Storing that too keeps Save from sending the date chosen before.
            inputState.date = date
            inputState.fault = ''
          }}
        />
        <output>{birthdayText(inputState.date)}</output>
        <p class="validation-errors" role="alert">
          {inputState.fault}
        </p>
      </>
    ),
    // A birthday can be changed here but not emptied, because a missing date is a fault.
    validate: () =>
      inputState.date
        ? { value: inputState.date }
        : { fault: 'Please choose the day, the month and the year' },
  })
}
