/*
 * Renders the sign-in one step at a time and leaves the logic to a SignInState, which holds the
 * step, what the shopper has typed and the error text. CustomerLogin looks up the form for the
 * current step in STEP_FORMS. That form writes its input back to the state and calls the state's
 * methods on submit. Next to the form, SignInStepsBack turns the chain in PREVIOUS_STEPS into one
 * StepBack for each earlier step.
 */
import { Component, type FunctionComponent } from 'preact'
import { Field } from '../../pieces/field'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { Form } from '../../pieces/form'
import { StepBack } from '../../pieces/step-back'
import { censoredPhone } from '../../tools/phone-format'
import { CurrentQuestion } from '../current-question'
import { PhoneField } from '../phone-field'
import { VerificationCodeField } from '../verification-code-field'
import { type SignInPage, SignInState, type SignInStep } from './sign-in-state'
import { SocialSignInButtons } from './social-sign-in-buttons'

/**
 * Includes the props of SignInPage, so that the component can hand its own props to a new
 * SignInState as the page.
 */
interface CustomerLoginProps extends SignInPage {
  logo?: string
  /** The store's text above the buttons of the social networks, as markup. */
  signupMessage?: string
  /** Offers "Sign in with Apple", in the phone app only. */
  allowAppleLogin?: boolean
  /** Keeps what the shopper has typed after this form has left the page. */
  signInState?: SignInState
}

/**
 * The intersection makes signInState required here, though it is optional in CustomerLoginProps.
 * The step forms can use it without a check.
 */
type StepFormProps = CustomerLoginProps & { signInState: SignInState }

/** The form for signing in, with a password, a code by text message, or a social network. */
export class CustomerLogin extends Component<CustomerLoginProps> {
  /**
   * Chosen once per mounted form: a different signInState in later props is ignored. The function
   * reads this.props at each call, so a state created here sees the current callbacks and
   * merchant, not those of the first render. A state passed in keeps the page that it was created
   * with.
   */
  private readonly signInState = this.props.signInState ?? new SignInState(() => this.props)

  render(props: CustomerLoginProps) {
    const { signInState } = this
    // Each step has its own component, so a change of step unmounts the old form and mounts a new
    // one. Whatever must outlive the step has to be kept in signInState.
    const StepForm = STEP_FORMS[signInState.step]
    // In the step form, signInState has to stand after the spread props. Before them, an undefined
    // signInState from the props would replace the one chosen above.
    return (
      <CurrentQuestion
        class="customer-login-main-container"
        step={signInState.step}
        logo={props.logo}
      >
        <StepForm {...props} signInState={signInState} />
        <SignInStepsBack signInState={signInState} />
      </CurrentQuestion>
    )
  }
}

/** Lets the browser's back button lead through the earlier steps of the sign-in. */
export function SignInStepsBack({ signInState }: { signInState: SignInState }) {
  // The first step gives an empty list, so nothing is rendered there. The keys keep the StepBack
  // of a shared earlier step mounted: from "phone" to "code", the one for "methods" stays and one
  // for "phone" is added after it.
  return stepsBefore(signInState.step).map(step => (
    <StepBack key={step} onBack={() => signInState.showStep(step)} />
  ))
}

/** The first step comes first. */
function stepsBefore(step: SignInStep): SignInStep[] {
  // Walks back to the first step and appends on the way out. For "code", the previous step is
  // "phone" and before that "methods", which has none, so the result is ["methods", "phone"].
  const previous = PREVIOUS_STEPS[step]
  return previous ? [...stepsBefore(previous), previous] : []
}

/**
 * A step without an entry is a first step. The entries must not form a circle, or stepsBefore
 * would never end.
 */
const PREVIOUS_STEPS: { [Step in SignInStep]?: SignInStep } = {
  email: 'methods',
  password: 'email',
  phone: 'methods',
  code: 'phone',
}

/**
 * The Record type demands a form for each SignInStep, so a new step doesn't compile until it has
 * one. The forms may use constants and BackLink from further down, because their bodies run only
 * on rendering.
 */
const STEP_FORMS: Record<SignInStep, FunctionComponent<StepFormProps>> = {
  // The start of the sign-in has no form to submit. Email and phone only change the step, while
  // the sign-up link calls goToSignUp with a reason of its own, "signup".
  methods: ({ signInState, signupMessage, allowAppleLogin }) => (
    <>
      <SocialSignInButtons
        signInState={signInState}
        signupMessage={signupMessage}
        allowAppleLogin={allowAppleLogin}
      />
      <FixedAriaLabelButton
        id="pm-login-btn"
        class="button-pellmora-alt"
        fixedAriaLabel="login-with-password"
        onClick={() => signInState.showStep('email')}
      >
        Continue with Email
      </FixedAriaLabelButton>
      <FixedAriaLabelButton
        class="button-pellmora-outline"
        fixedAriaLabel="login-with-sms"
        onClick={() => signInState.showStep('phone')}
      >
        Continue with Phone
      </FixedAriaLabelButton>
      <FixedAriaLabelButton
        class="sign-up"
        fixedAriaLabel="sign-up"
        onClick={() => signInState.goToSignUp('signup')}
      >
        Don't have an account yet? <span>Sign Up</span>
      </FixedAriaLabelButton>
    </>
  ),

  // The button submits the form, so the Enter key and a click both end in continueWithEmail. An
  // empty and a malformed address share one message.
  email: ({ signInState }) => (
    <Form name="passwordLogin" onSubmit={() => signInState.continueWithEmail()}>
      <h2>Please enter your email address.</h2>
      <Field
        name="username"
        type="email"
        placeholder="Email *"
        fixedAriaLabel="login-email"
        autocomplete="username"
        enterkeyhint="next"
        required
        errorMessages={{ required: EMAIL_NEEDED, type: EMAIL_NEEDED }}
        value={signInState.email}
        onValue={email => {
          // Written straight to the state, because the password form shows the same email again,
          // in its heading and in its hidden field.
          signInState.email = email
        }}
      />
      <FixedAriaLabelButton type="submit" class="button-pellmora-alt" fixedAriaLabel="sign-in">
        Next
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <BackLink signInState={signInState} fixedAriaLabel="go-back-from-password">
          Go Back
        </BackLink>
      </p>
    </Form>
  ),

  // Errors reach the password field in two ways: errorMessages for what the field checks itself,
  // and errorText for the backend's answer. A password of six characters, like "barolo", passes
  // minLength and is judged by the backend. Typing goes through setPassword, which also clears the
  // errorText of the last attempt.
  password: ({ signInState }) => (
    <Form name="passwordLogin" onSubmit={() => signInState.signInWithPassword()}>
      <h2>
        Welcome back! Please enter the password for <b>{signInState.email}</b>
      </h2>
      {/* Password managers store the email of this field with the password. */}
      <input
        type="email"
        name="username"
        autocomplete="username"
        value={signInState.email}
        readOnly
        hidden
      />
      <Field
        name="password"
        type="password"
        placeholder="Password *"
        fixedAriaLabel="login-password"
        autocomplete="current-password"
        enterkeyhint="go"
        required
        minLength={6}
        errorMessages={{ required: PASSWORD_NEEDED, minlength: PASSWORD_NEEDED }}
        backendError={signInState.errorText}
        value={signInState.password}
        onValue={password => signInState.setPassword(password)}
      />
      <FixedAriaLabelButton type="submit" class="button-pellmora-alt" fixedAriaLabel="sign-in">
        Login
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <BackLink signInState={signInState} fixedAriaLabel="go-back-from-password">
          Back
        </BackLink>
        <button
          type="button"
          class="pm-clear-button"
          // Keeps the focus in the password field. An empty field that loses the focus shows an error.
          onMouseDown={event => event.preventDefault()}
          onClick={() => signInState.forgotPassword()}
        >
          Forgot Password?
        </button>
      </p>
    </Form>
  ),

  // Submitting asks the state to go on with the number. The code form follows only once a code has
  // been sent, so a refused request leaves the shopper at the current step.
  phone: ({ signInState }) => (
    <Form name="tokenForm" onSubmit={() => signInState.continueWithPhone()}>
      <h2>
        Please enter your phone number and we’ll send you a one-time verification code via SMS.
      </h2>
      <PhoneField
        fixedAriaLabel="Phone number input"
        placeholder="Phone Number"
        phone={signInState.phone}
        onPhoneChange={phone => {
          // Kept in the state, since the next step shows the number in censored form and can send
          // another code to it.
          signInState.phone = phone
        }}
      />
      <FixedAriaLabelButton
        type="submit"
        class="button-pellmora-alt"
        fixedAriaLabel="Phone login next button"
      >
        Next
      </FixedAriaLabelButton>
      <p class="login-links pm-primary-color">
        <BackLink signInState={signInState} fixedAriaLabel="go-back-from-sms">
          Back
        </BackLink>
      </p>
    </Form>
  ),

  // "Close" gives up the phone sign-in and returns to the choice of methods, while "Wrong phone
  // number?" goes back a single step. The code stays in the state after a failure of the server,
  // so the shopper can submit it again.
  code: ({ signInState }) => (
    <Form name="tokenForm" onSubmit={() => signInState.signInWithCode()}>
      <h2>
        Welcome back! Please enter the verification code that was sent to{' '}
        <span class="sent-to">{censoredPhone(signInState.phone)}</span>
      </h2>
      <VerificationCodeField
        code={signInState.code}
        onCodeChange={code => signInState.setCode(code)}
        errorText={signInState.errorText}
        onResend={() => signInState.sendCode(true)}
      />
      <button type="submit" class="button-pellmora-alt">
        Login
      </button>
      <p class="login-links pm-primary-color">
        <button
          type="button"
          class="pm-clear-button"
          onClick={() => signInState.showStep('methods')}
        >
          Close
        </button>
        <button type="button" class="pm-clear-button" onClick={() => signInState.showStep('phone')}>
          Wrong phone number?
        </button>
      </p>
    </Form>
  ),
}

const EMAIL_NEEDED = 'Your email is required and must be a valid email.'
/**
 * The number in this text has to match minLength in the password form. The text serves for an
 * empty password as well as for a short one.
 */
const PASSWORD_NEEDED = 'Your password is required and must be at least 6 characters.'

/**
 * Leads to the choice of methods from whichever step it stands in, even where the step before was
 * another one, as with "password" after "email".
 */
function BackLink(props: { signInState: SignInState; fixedAriaLabel: string; children: string }) {
  // Takes signInState out, so that only the label and the children are passed on to the button.
  const { signInState, ...named } = props
  return (
    <FixedAriaLabelButton
      {...named}
      class="pm-clear-button"
      onClick={() => signInState.showStep('methods')}
    />
  )
}
