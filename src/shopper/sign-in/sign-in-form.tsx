/*
 * Renders the sign-in as a series of forms around one SignIn object, which the component creates
 * and keeps for as long as it is mounted. On rendering, the object's step picks a form from
 * STEP_FORMS. The form shows the values and the refusal held by the object, writes typed text back
 * to it and calls its methods on submit. The forms keep no state of their own, so steps share an
 * email or a phone number through that object.
 */
import { Component, type FunctionComponent } from 'preact'
import { Field } from '../../pieces/field'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { Form } from '../../pieces/form'
import { censoredPhone } from '../../tools/phone-format'
import { CurrentQuestion } from '../current-question'
import { PhoneField } from '../phone-field'
import { VerificationCodeField } from '../verification-code-field'
import { SignIn, type SignInHostPage, type SignInStep } from './sign-in'
import { SocialSignInButtons } from './social-sign-in-buttons'

/**
 * Extends the host page's props, because the SignIn object gets these same props as its page.
 */
interface SignInFormProps extends SignInHostPage {
  logo?: string
  /** Markup, shown above the buttons of the social networks. */
  signupMessage?: string
  /** Offers "Sign in with Apple", in the phone app only. */
  allowAppleLogin?: boolean
}

/**
 * Adds the SignIn object to the form's own props, so that each step form gets both and can pick
 * what it needs.
 */
type StepFormProps = SignInFormProps & { signIn: SignIn }

/**
 * The forms with which a shopper signs in: with email and password, a code by text message, or a social
 * network.
 */
export class SignInForm extends Component<SignInFormProps> {
  /**
   * The props are wrapped in a function, so that SignIn reads the current ones whenever it asks.
   * Passing this.props itself would tie it to the callbacks of the first render. What the shopper
   * has typed is lost with this object when the form is unmounted.
   */
  private readonly signIn = new SignIn(() => this.props)

  render(props: SignInFormProps) {
    const { signIn } = this
    // The forms are different components, so Preact replaces the whole form when the step changes,
    // instead of reusing the fields of the old one.
    const StepForm = STEP_FORMS[signIn.step]
    return (
      <CurrentQuestion class="customer-login-main-container" step={signIn.step} logo={props.logo}>
        <StepForm {...props} signIn={signIn} />
      </CurrentQuestion>
    )
  }
}

/** What the screen shows in each step. */
const STEP_FORMS: Record<SignInStep, FunctionComponent<StepFormProps>> = {
  // Offers the ways to sign in. Email and phone lead to another step of this form, while "Sign Up"
  // goes through goToSignUp. The social buttons get the SignIn object itself, since their sign-in
  // needs no further step here.
  methods: ({ signIn, signupMessage, allowAppleLogin }) => (
    <>
      <SocialSignInButtons
        signIn={signIn}
        signupMessage={signupMessage}
        allowAppleLogin={allowAppleLogin}
      />
      <FixedAriaLabelButton
        id="pm-login-btn"
        class="button-pellmora-alt"
        fixedLabel="login-with-password"
        onClick={() => signIn.showStep('email')}
      >
        Continue with Email
      </FixedAriaLabelButton>
      <FixedAriaLabelButton
        class="button-pellmora-outline"
        fixedLabel="login-with-sms"
        onClick={() => signIn.showStep('phone')}
      >
        Continue with Phone
      </FixedAriaLabelButton>
      <FixedAriaLabelButton
        class="sign-up"
        fixedLabel="sign-up"
        onClick={() => signIn.goToSignUp('signup')}
      >
        Don't have an account yet? <span>Sign Up</span>
      </FixedAriaLabelButton>
    </>
  ),

  // Submitting hands over to continueWithEmail without arguments: the address is read from signIn,
  // where onValue has put it.
  email: ({ signIn }) => (
    <Form name="passwordLogin" onSubmit={() => signIn.continueWithEmail()}>
      <h2>Please enter your email address.</h2>
      <Field
        name="username"
        type="email"
        placeholder="Email *"
        fixedLabel="login-email"
        autocomplete="username"
        enterkeyhint="next"
        required
        errorMessages={{ required: EMAIL_NEEDED, type: EMAIL_NEEDED }}
        value={signIn.email}
        onValue={email => {
          // No setter is needed here, unlike for the password and the code. This form shows no
          // refusal that typing would have to clear.
          signIn.email = email
        }}
      />
      <FixedAriaLabelButton type="submit" class="button-pellmora-alt" fixedLabel="sign-in">
        Next
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <BackLink signIn={signIn} fixedLabel="go-back-from-password">
          Go Back
        </BackLink>
      </p>
    </Form>
  ),

  // The heading and the hidden input repeat the email from the step before. The hidden input is
  // read-only, so a shopper with a wrong address has to go back to change it. A refusal from the
  // backend appears at the password field, next to the field's own messages for an empty or short
  // password.
  password: ({ signIn }) => (
    <Form name="passwordLogin" onSubmit={() => signIn.signInWithPassword()}>
      <h2>
        Welcome back! Please enter the password for <b>{signIn.email}</b>
      </h2>
      {/* Password managers store the email of this field with the password. */}
      <input
        type="email"
        name="username"
        autocomplete="username"
        value={signIn.email}
        readOnly
        hidden
      />
      <Field
        name="password"
        type="password"
        placeholder="Password *"
        fixedLabel="login-password"
        autocomplete="current-password"
        enterkeyhint="go"
        required
        minLength={6}
        errorMessages={{ required: PASSWORD_NEEDED, minlength: PASSWORD_NEEDED }}
        backendError={signIn.refusal}
        value={signIn.password}
        onValue={password => signIn.setPassword(password)}
      />
      <FixedAriaLabelButton type="submit" class="button-pellmora-alt" fixedLabel="sign-in">
        Login
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <BackLink signIn={signIn} fixedLabel="go-back-from-password">
          Back
        </BackLink>
        <button
          type="button"
          class="pm-clear-button"
          // Keeps the focus in the password field. An empty field that loses the focus shows an error.
          onMouseDown={event => event.preventDefault()}
          onClick={() => signIn.forgotPassword()}
        >
          Forgot Password?
        </button>
      </p>
    </Form>
  ),

  // Shares the form name "tokenForm" with the code step, as the email and password steps share
  // "passwordLogin". The two steps of a pair together make up one way to sign in.
  phone: ({ signIn }) => (
    <Form name="tokenForm" onSubmit={() => signIn.continueWithPhone()}>
      <h2>
        Please enter your phone number and we’ll send you a one-time verification code via SMS.
      </h2>
      <PhoneField
        fixedLabel="Phone number input"
        placeholder="Phone Number"
        phone={signIn.phone}
        onPhoneChange={phone => {
          // The number has to outlast this form: the code step reads it for its heading.
          signIn.phone = phone
        }}
      />
      <FixedAriaLabelButton
        type="submit"
        class="button-pellmora-alt"
        fixedLabel="Phone login next button"
      >
        Next
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <BackLink signIn={signIn} fixedLabel="go-back-from-sms">
          Back
        </BackLink>
      </p>
    </Form>
  ),

  // The code and its refusal both come from signIn. Asking for another code calls sendCode(true)
  // and needs no submit. The two links differ in how far they go back: "Close" to the choice of
  // methods, the other to the phone number only.
  code: ({ signIn }) => (
    <Form name="tokenForm" onSubmit={() => signIn.signInWithCode()}>
      <h2>
        Welcome back! Please enter the verification code that was sent to{' '}
        <span class="sent-to">{censoredPhone(signIn.phone)}</span>
      </h2>
      <VerificationCodeField
        code={signIn.code}
        onCodeChange={code => signIn.setCode(code)}
        refusal={signIn.refusal}
        onResend={() => signIn.sendCode(true)}
      />
      <button type="submit" class="button-pellmora-alt">
        Login
      </button>
      <p class="login-links pm-primary-color">
        <button type="button" class="pm-clear-button" onClick={() => signIn.showStep('methods')}>
          Close
        </button>
        <button type="button" class="pm-clear-button" onClick={() => signIn.showStep('phone')}>
          Wrong phone number?
        </button>
      </p>
    </Form>
  ),
}

/**
 * Used for both "required" and "type", so the text has to fit an empty field and a malformed
 * address.
 */
const EMAIL_NEEDED = 'Your email is required and must be a valid email.'
/**
 * Names the same minimum as minLength={6} in the password step. Change both together.
 */
const PASSWORD_NEEDED = 'Your password is required and must be at least 6 characters.'

/**
 * Skips any steps in between: from "password" it leads to "methods", not to "email".
 */
function BackLink(props: { signIn: SignIn; fixedLabel: string; children: string }) {
  // The button doesn't get signIn. The rest, the label and the children, is spread onto it.
  const { signIn, ...named } = props
  return (
    <FixedAriaLabelButton
      {...named}
      class="pm-clear-button"
      onClick={() => signIn.showStep('methods')}
    />
  )
}
