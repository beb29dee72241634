/*
 * Shows a registration form and a row of button styles. The form's fields share one user object:
 * they read their values from it and write each change back, and submitting only shows a message.
 */
import { messages } from '../../../../src/common/message-service'
import { Field } from '../../../../src/pieces/field'
import { Form } from '../../../../src/pieces/form'
import { SampleSection } from './sample-section'

/**
 * The keys double as field names, since fieldProps() uses one name for both the input and the
 * property.
 */
const user = { name: '', email: '', password: '', password_confirmation: '' }

/**
 * Connects a field to the property of the same name. The value is read when this is called, so it
 * has to be called during each render, as the fields below do.
 */
const fieldProps = (name: keyof typeof user) => ({
  name,
  value: user[name],
  onValue(value: string) {
    user[name] = value
  },
})

/**
 * The pattern asks for at least two words: "Ada" fails and "Ada B" passes. In a JSX attribute the
 * backslashes stay as written and need no doubling. The confirmation field gets the password as it
 * was at this render, so it compares with the newest one only if the form is rendered again after
 * the password changes.
 */
export function FieldSamples() {
  return (
    <SampleSection title="Fields">
      <Form name="registration" onSubmit={() => messages().success('Welcome!')}>
        <Field
          {...fieldProps('name')}
          aria-label="Full name"
          placeholder="Full Name *"
          required
          pattern="\S+(\s+\S+)+"
          errorMessages={{ pattern: 'First and last name' }}
        />
        <Field
          {...fieldProps('email')}
          type="email"
          aria-label="Email"
          placeholder="Email *"
          required
        />
        <Field
          {...fieldProps('password')}
          type="password"
          aria-label="Password"
          placeholder="Password *"
          required
          minLength={6}
        />
        <Field
          {...fieldProps('password_confirmation')}
          type="password"
          aria-label="Password validation"
          placeholder="Password Confirmation *"
          required
          textToRepeat={user.password}
        />
        <button type="submit" class="pm-btn">
          Sign Up
        </button>
      </Form>
    </SampleSection>
  )
}

/**
 * These buttons show styles only and have no handlers. The explicit button type matters if they
 * are copied into a form, where a button without a type would submit it.
 */
export function ButtonSamples() {
  return (
    <SampleSection title="Buttons">
      <div class="gallery-row">
        <button type="button" class="button-pellmora">
          Check out
        </button>
        <button type="button" class="button-pellmora-alt">
          Add to cart
        </button>
        <button type="button" class="button-pellmora-outline">
          Find a store
        </button>
        <button type="button" class="button-stable">
          Cancel
        </button>
        <button type="button" class="pm-btn" disabled>
          Sold out
        </button>
        <button type="button" class="pm-toggle-button-alt active">
          Delivery
        </button>
        <button type="button" class="pm-toggle-button-alt">
          Pick-up
        </button>
        <button type="button" class="pm-clear-button">
          Forgot Password?
        </button>
      </div>
    </SampleSection>
  )
}
