import { API_ERROR } from '../../../src/client/api-result'
import type { BackendCall, Handler, Handlers } from '../call'
import { Refusal } from '../refusal'
import { Customer } from '../state/customer'
import { createCustomerAnswer } from './customer-record'

/** The code with which every shopper signs in by text message. */
const SMS_CODE = '123456'

type AccountOperation =
  | 'signUp'
  | 'signUpWithToken'
  | 'sendLoginToken'
  | 'signUpAvailability'
  | 'sendPassword'
  | 'currentUser'
  | 'userDetails'
  | 'signOut'
  | 'signIn'

export const accountHandlers: Pick<Handlers, AccountOperation> = {
  signUp: call => {
    const password = call.requiredText('password')
    if (password.length < 6) refuse('The password needs at least 6 characters.')
    if (password !== call.text('password_confirmation')) refuse('The two passwords differ.')
    return createAccountAndSignIn(call, { password })
  },

  // The token is the code from a text message.
  signUpWithToken: call => {
    checkCode(call)
    return createAccountAndSignIn(call, {})
  },

  sendLoginToken: call => `We sent a code to ${call.requiredText('phone_number')}.`,

  // Whether the e-mail address and the phone number have no account yet.
  signUpAvailability: call => ({
    sign_up_availability: !call.database.customers.some(
      ({ email, phone }) =>
        (call.text('email') && sameEmail(email, call.text('email'))) ||
        (call.text('phone_number') && samePhone(phone, call.text('phone_number'))),
    ),
  }),

  // Sends no e-mail. The answer doesn't reveal whether the address has an account.
  sendPassword: call =>
    `If ${call.requiredText('email')} has an account, a link to a new password is on its way.`,

  currentUser: call => createCustomerAnswer(call.customer),

  // Returns what `currentUser` returns, and a token that the payment processor's card fields need.
  userDetails: call => ({
    ...createCustomerAnswer(call.customer),
    Token: `client-${call.customer.id}`,
  }),

  signOut: call => {
    call.session.customer = undefined
    return null
  },

  signIn: {
    with: {
      emailPass: call => {
        const email = call.requiredText('email')
        const customer = call.database.customers.find(customer => sameEmail(customer.email, email))
        if (!customer?.password || customer.password !== call.text('password')) {
          throw new Refusal(API_ERROR.authenticationError, 'Wrong e-mail address or password.')
        }
        return signInAs(call, customer)
      },

      token: call => {
        const phone = call.requiredText('phone_number')
        checkCode(call)
        const customer = call.database.customers.find(customer => samePhone(customer.phone, phone))
        if (customer) return signInAs(call, customer)
        throw new Refusal(API_ERROR.authenticationError, 'There is no account with this number.')
      },

      facebook: socialSignIn('accessToken'),
      google: socialSignIn('access_token'),
      apple: socialSignIn('identityToken'),
    },
  },
}

/**
 * Signs a shopper in by a social network's token, and creates an account for a new token. No network can be
 * asked for the shopper's name here, so the token serves as the name.
 */
function socialSignIn(field: string): Handler<ReturnType<typeof createCustomerAnswer>> {
  return call => {
    const token = call.requiredText(field)
    const email = `${token.toLowerCase().replace(/\W+/g, '-')}@${call.text('provider')}.example`
    const customer = call.database.customers.find(customer => customer.email === email)
    return signInAs(call, customer ?? addCustomer(call, new Customer({ name: token, email })))
  }
}

function createAccountAndSignIn(call: BackendCall, { password }: { password?: string }) {
  const email = call.requiredText('email')
  if (!/^\S+@\S+\.\S+$/.test(email)) refuse('This is no e-mail address.')
  if (call.database.customers.some(customer => sameEmail(customer.email, email))) {
    refuse('There is an account with this e-mail address already.')
  }
  const customer = new Customer({
    email,
    name: call.requiredText('name'),
    phone: call.text('phone_number'),
    dateOfBirth: call.text('date_of_birth'),
    password,
  })
  return signInAs(call, addCustomer(call, customer))
}

function addCustomer(call: BackendCall, customer: Customer): Customer {
  call.database.customers.push(customer)
  return customer
}

function signInAs(call: BackendCall, customer: Customer) {
  call.session.customer = customer
  return createCustomerAnswer(customer)
}

function checkCode(call: BackendCall): void {
  if (call.text('token') === SMS_CODE) return
  throw new Refusal(API_ERROR.authenticationError, 'This code is wrong or too old.')
}

function refuse(description: string): never {
  throw new Refusal(API_ERROR.invalidParameter, description)
}

function sameEmail(a: string, b: string): boolean {
  return a.toLowerCase() === b.trim().toLowerCase()
}

/** Compares phone numbers in any notation: "(401) 555-0199" equals "+1 401 555 0199". */
function samePhone(a: string, b: string): boolean {
  const digits = (phone: string) => phone.replace(/\D/g, '').slice(-10)
  return digits(a) !== '' && digits(a) === digits(b)
}
